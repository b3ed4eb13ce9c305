import { ref, type Ref } from 'vue'
import { isAnnounced } from '@/components/goods/sale'
import { askWhileLate } from '@/composables/ask-while-late'
import type { Loader } from '@/composables/loader'
import { useNavigation } from '@/composables/navigation'
import { whenDue } from '@/composables/when-due'
import { onShow } from '@/platform/pages'
import { readDate } from '@/utils/date'
import type { GoodsView } from './goods-view'

/**
 * Loads announced goods again when their pre-sale begins, until the store sells them. Also while the selector is open:
 * whoever has chosen in time waits there, before a button that is still dead.
 */
export function useSaleStart(loader: Loader<GoodsView>, isSwitching: Ref<boolean>) {
  const { isOnTop } = useNavigation()

  /** In ms. */
  function saleBegins() {
    const goods = loader.data?.goods
    return goods && isAnnounced(goods) ? readDate(goods.goodsSpuInfoVo?.presaleStartTime)?.time : undefined
  }
  const isLate = () => Number(saleBegins()) < Date.now()

  /** Counts the reloads that have failed. Each change makes `askWhileLate` ask again. */
  const failures = ref(0)
  async function readSale() {
    // A reload now would cut off a switch to other goods.
    if (isOnTop() && (isSwitching.value || !(await loader.reload()))) failures.value++
  }

  whenDue(saleBegins, readSale)
  // The phone's clock may be ahead of the store's, or the store busy.
  askWhileLate(() => [loader.data, failures.value], isLate, readSale)
  onShow(() => isLate() && readSale())
}
