import { onBeforeUnmount, onMounted, onUpdated, type Ref } from 'vue'
import { afterNextFrame, beforeNextFrame, watchSight, whenIdle, type Sight } from '@/platform/sight'

/** Heights of the screen, below it, that are drawn ahead. */
const AHEAD = 1

type Box = Readonly<Ref<HTMLElement | null>>

/**
 * Asks for one more block whenever the end of those in `box` is near: frame by frame while it is seen, else as the
 * page is scrolled or finds the time. `rest` stands right below the box.
 */
export function useDrawingAhead(box: Box, rest: Box, drawNext: () => void) {
  let sight: { look: () => Sight; stop: () => void } | undefined
  let isFilling = false

  /** Answers whether the end was that near. */
  function drawWithin(screens: number) {
    // A hidden page has no measures, and all its blocks would seem to fit.
    if (!sight || !box.value?.getClientRects().length) return false
    const { top, height } = sight.look()
    const isNear = box.value.offsetHeight < top + (1 + screens) * height
    if (isNear) drawNext()
    return isNear
  }

  const isScrolled = () => (sight?.look().top ?? 0) > 0
  const drawNear = () => drawWithin(AHEAD)

  let isDue = false
  function drawOn() {
    if (isDue) return
    isDue = true
    afterNextFrame(() => {
      isDue = false
      if (!drawWithin(0)) whenIdle(drawNear)
    })
  }

  const moved = () => (isScrolled() ? drawNear() : drawOn())

  onMounted(() => {
    sight = watchSight(box.value!, [rest.value!], () => beforeNextFrame(moved))
    drawOn()
  })
  onUpdated(() => {
    isFilling &&= drawWithin(0)
    if (!isFilling) drawOn()
  })
  onBeforeUnmount(() => sight?.stop())

  return {
    isScrolled,
    /** For blocks that take the place of others: the screen is full again before it shows any of them. */
    fillAtOnce: () => void (isFilling = true),
  }
}
