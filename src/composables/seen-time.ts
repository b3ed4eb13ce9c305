import { useIntervalFn } from '@vueuse/core'
import { ref, watch } from 'vue'
import { useOnScreen, type Target } from './on-screen'

/** The time in ms, second by second while the user can see the element. */
export function useSeenTime(element: Target) {
  const now = ref(Date.now())
  const clock = useIntervalFn(() => (now.value = Date.now()), 1000, {
    immediate: false,
    immediateCallback: true,
  })
  watch(useOnScreen(element, { atFirst: true }), (isSeen) => (isSeen ? clock.resume() : clock.pause()))
  return now
}
