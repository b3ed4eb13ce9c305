import { onBeforeUnmount, onMounted, onUpdated, type Ref } from 'vue'
import { beforeNextFrame, watchSight, whenIdle, type Sight } from '@/platform/sight'

/** Heights of the screen, below it, that are drawn ahead. */
const AHEAD = 1

type Box = Readonly<Ref<HTMLElement | null>>

/**
 * Asks for one more block whenever the end of those in `box` is near: at once while it would be seen, else as the
 * page is scrolled or finds the time. `rest` stands right below the box.
 */
export function useDrawingAhead(box: Box, rest: Box, drawNext: () => void) {
  let sight: { look: () => Sight; stop: () => void } | undefined

  function drawWithin(screens: number) {
    // A hidden page has no measures, and all its blocks would seem to fit.
    if (!sight || !box.value?.getClientRects().length) return
    const { top, height } = sight.look()
    if (box.value.offsetHeight < top + (1 + screens) * height) drawNext()
  }

  const drawNear = () => drawWithin(AHEAD)

  function drawSeen() {
    drawWithin(0)
    whenIdle(drawNear)
  }

  onMounted(() => {
    sight = watchSight(box.value!, [rest.value!], () => beforeNextFrame(drawNear))
    drawSeen()
  })
  onUpdated(drawSeen)
  onBeforeUnmount(() => sight?.stop())

  return { isScrolled: () => (sight?.look().top ?? 0) > 0 }
}
