import { ref } from 'vue'

/** How far the list rises: over the whole map. */
export const RISE = 250

/** The list under the map: a drag on its handle follows the finger, and any drag its way flips it on release. */
export function useSheet() {
  const marginTop = ref(0)
  const dragging = ref(false)
  /** 1 while it lies over the map. */
  let diffs = 0
  const rest = () => (diffs ? -RISE : 0)
  let pageY = 0

  function touchstart(y: number) {
    pageY = y
    dragging.value = true
  }

  function touchmove(y: number) {
    marginTop.value = Math.min(0, Math.max(-RISE, rest() + y - pageY))
  }

  function touchend() {
    dragging.value = false
    if (marginTop.value !== rest()) diffs = 1 - diffs
    marginTop.value = rest()
  }

  return { marginTop, dragging, touchstart, touchmove, touchend }
}
