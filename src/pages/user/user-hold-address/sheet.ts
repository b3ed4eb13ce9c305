import { ref } from 'vue'

/** How far the list rises: over the whole map. */
export const RISE = 250

/** The list under the map: a drag on its handle follows the finger, and any drag its way flips it on release. */
export function useSheet() {
  /** 0 under the map, -250 over it. */
  const marginTop = ref(0)
  /** 1 while it lies over the map. */
  const diffs = ref<0 | 1>(0)
  const dragging = ref(false)
  let pageY = 0

  function touchstart(y: number) {
    pageY = y
    dragging.value = true
  }

  function touchmove(y: number) {
    const up = pageY - y
    const from = diffs.value ? -RISE : 0
    marginTop.value = Math.min(0, Math.max(-RISE, from - up))
  }

  function touchend() {
    dragging.value = false
    if (marginTop.value === (diffs.value ? -RISE : 0)) return
    diffs.value = diffs.value ? 0 : 1
    marginTop.value = diffs.value ? -RISE : 0
  }

  return { marginTop, dragging, touchstart, touchmove, touchend }
}
