import { computed, ref } from 'vue'
import { CARD_LIST } from '@/api/cart'
import { shoppingCartCount as countLines } from '@/api/cart-count'
import { attempt } from '@/api/errors'
import { unwrap } from '@/api/request'
import { shoppingCartCount } from '@/app/cart-badge'
import { useLatest } from '@/composables/latest'
import { onShow } from '@/platform/pages'
import { globalData } from '@/store/global-data'

/** The number on the cart's badge. Gift cards have a list of their own, whose count must not reach the tab bar. */
export function useCartCount(isCardList: () => boolean) {
  const cardCount = ref(0)
  const begin = useLatest()

  async function refresh() {
    if (!isCardList()) return shoppingCartCount()
    const isLatest = begin()
    const count = await attempt(unwrap(countLines({ type: CARD_LIST })))
    if (isLatest()) cardCount.value = count ?? cardCount.value
  }

  onShow(() => isCardList() && refresh())

  return { count: computed(() => (isCardList() ? cardCount.value : globalData.shoppingCartCount)), refresh }
}
