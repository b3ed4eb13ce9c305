import { useTimeoutFn } from '@vueuse/core'
import { ref, type Ref } from 'vue'

/** A section is highlighted this many px before it reaches the bar. */
const LEAD = 5
/** Milliseconds for which a scroll that was started by a chip doesn't change the highlight. */
const GLIDE = 1000

/** Tracks which section of a pane is under its sticky chip bar, and scrolls to another. */
export function useScrollSpy(scroller: Readonly<Ref<HTMLElement | null>>) {
  const current = ref(0)
  const { isPending: isGliding, start: glide } = useTimeoutFn(() => {}, GLIDE, { immediate: false })

  /** Measured on demand, so that late pictures and a turned screen can't make the numbers stale. */
  function spans() {
    const barHeight = scroller.value!.querySelector<HTMLElement>('[data-chip-bar]')?.offsetHeight ?? 0
    return [...scroller.value!.querySelectorAll('section')].map(({ offsetTop, offsetHeight }) => ({
      top: offsetTop - barHeight,
      bottom: offsetTop - barHeight + offsetHeight,
    }))
  }

  function follow() {
    if (isGliding.value) return
    const position = scroller.value!.scrollTop + LEAD
    const index = spans().findIndex(({ top, bottom }) => top <= position && position < bottom)
    if (index >= 0) current.value = index
  }

  function scrollTo(index: number) {
    current.value = index
    glide()
    scroller.value!.scrollTo({ top: spans()[index].top, behavior: 'smooth' })
  }

  return { current, follow, scrollTo }
}
