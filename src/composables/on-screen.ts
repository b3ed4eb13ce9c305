import { computed, ref, watch, type Ref } from 'vue'
import { onHide, onShow } from '@/platform/pages'
import { watchOnScreen } from '@/platform/sight'

export type Target = Readonly<Ref<Element | null>>

/**
 * Whether the user can see an element: its page and the app are in front, and it is not scrolled away. The browser
 * reports this a moment after the element was rendered; until then the value is `atFirst`.
 */
export function useOnScreen(element: Target, { atFirst = false } = {}) {
  const isInView = ref(false)
  const isHidden = ref(false)

  watch(
    element,
    (target, _before, onCleanup) => {
      isInView.value = atFirst && Boolean(target)
      if (target) onCleanup(watchOnScreen(target, (seen) => (isInView.value = seen)))
    },
    { immediate: true, flush: 'post' },
  )
  onShow(() => (isHidden.value = false))
  onHide(() => (isHidden.value = true))

  return computed(() => isInView.value && !isHidden.value)
}
