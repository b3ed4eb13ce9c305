import { computed, onBeforeUnmount, onMounted, ref, type Ref } from 'vue'
import { onHide, onShow } from '@/platform/pages'
import { watchOnScreen } from '@/platform/sight'

/** Whether the user can see an element: its page is in front, and it is not scrolled away. */
export function useOnScreen(element: Readonly<Ref<Element | null>>) {
  const isInView = ref(false)
  const isHidden = ref(false)
  let stop = () => {}

  onMounted(() => (stop = watchOnScreen(element.value!, (seen) => (isInView.value = seen))))
  onBeforeUnmount(() => stop())
  onShow(() => (isHidden.value = false))
  onHide(() => (isHidden.value = true))

  return computed(() => isInView.value && !isHidden.value)
}
