import { onBeforeUnmount, onMounted, onUpdated, type Ref } from 'vue'
import { afterFirstPictures, firstPicturesIn } from '@/platform/first-pictures'
import { onShow } from '@/platform/pages'
import {
  afterNextFrame,
  beforeNextFrame,
  canMeasure,
  watchSight,
  whenIdle,
  type Sight,
} from '@/platform/sight'

/** Heights of the screen, below it, that are rendered ahead. */
const AHEAD = 1

type Box = Readonly<Ref<HTMLElement | null>>

/**
 * Renders one more block whenever the end of `box` is near: every frame while the end is visible, otherwise on
 * scroll or in idle time. `rest` is the spacer below the box.
 */
export function useRenderAhead(box: Box, rest: Box, renderNext: () => void) {
  let sight: { look: () => Sight; stop: () => void } | undefined
  let isFilling = false

  /** Returns whether the end was that near. */
  function renderWithin(screens: number) {
    // A hidden page has no height, so all its blocks would seem to be near.
    if (!sight || !box.value || !canMeasure(box.value)) return false
    const { top, height } = sight.look()
    const isNear = box.value.offsetHeight < top + (1 + screens) * height
    if (isNear) renderNext()
    return isNear
  }

  const isScrolled = () => (sight?.look().top ?? 0) > 0
  const renderNear = () => renderWithin(AHEAD)

  let isDue = false
  function renderOn() {
    if (isDue) return
    isDue = true
    afterFirstPictures(() =>
      afterNextFrame(() => {
        isDue = false
        if (!renderWithin(0)) whenIdle(renderNear)
      }),
    )
  }

  const moved = () => (isScrolled() ? renderNear() : renderOn())

  onMounted(() => {
    sight = watchSight(box.value!, [rest.value!], () => beforeNextFrame(moved))
    renderOn()
    void firstPicturesIn(box.value!)
  })
  // When the page shows again, rendering continues.
  onShow(renderOn)
  onUpdated(() => {
    isFilling &&= renderWithin(0)
    if (!isFilling) renderOn()
  })
  onBeforeUnmount(() => sight?.stop())

  return {
    isScrolled,
    /** For a swap: fills the screen before the next paint. */
    fillAtOnce: () => void (isFilling = true),
  }
}
