import { ref, watch } from 'vue'
import type { ServerTabItem } from '@/api/content'
import type { Id } from '@/api/records/result'
import { shoppingCartCount } from '@/app/cart-badge'
import { $onLaunched } from '@/app/launched'
import { setGlobalStyle, storedTabItem, themeState } from '@/app/theme'
import { onPullDownRefresh, onShow } from '@/platform/pages'
import { useDesignedPage } from '../page'

/** What the designed tabs have in common: each finds its page in the theme. */
export function useDesignedTab(index: number, idOf: (item?: ServerTabItem) => Id | undefined) {
  /** Undefined while the theme is loading, 0 when it names no page. */
  const microId = ref<Id>()
  /** The theme failed to load, and none is stored from an earlier run. */
  const lost = ref(false)

  function find() {
    const id = idOf(storedTabItem(index))
    if (Number(id) > 0) microId.value = id
    else if (themeState.value === 'arrived') microId.value = 0
    lost.value = microId.value === undefined
  }

  async function retry() {
    lost.value = false
    await setGlobalStyle()
    find()
  }

  onShow(() => void shoppingCartCount())
  useDesignedPage()
  onPullDownRefresh(() => void (lost.value && retry()))
  void $onLaunched.then(find)
  // A theme that arrives late is picked up automatically.
  watch(themeState, (state) => state === 'arrived' && lost.value && find())

  return { microId, lost, find, retry }
}
