import { useElementSize } from '@vueuse/core'
import { computed, type Ref } from 'vue'
import { usePage } from '@/platform/pages'
import { rpx2px } from '@/utils/device'

/** An element's width in rpx, for components that are laid out by such a number. On a tablet a column is over 750. */
export function useRpxWidth(element: Readonly<Ref<HTMLElement | null>>, usual: number) {
  const page = usePage()
  const { width } = useElementSize(element)
  return computed(() => Math.round(width.value / rpx2px(1, page)) || usual)
}
