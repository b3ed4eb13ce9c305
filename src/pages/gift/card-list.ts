import { shallowRef } from 'vue'
import { myGiftCardList, type GiftCardQuery } from '@/api/gift-cards'
import type { GiftCardSummary } from '@/api/records/gift-card'
import { unwrap } from '@/api/request'
import { useLatest } from '@/composables/latest'
import { scheduleLoad, startAnew } from '@/composables/load-on'
import { usePagedList } from '@/composables/paged-list'
import { listOf } from '@/utils/values'

/** The user's cards, and the totals that come with every page. It starts anew whenever the page shows. */
export function useCardList(filters: () => GiftCardQuery) {
  const summary = shallowRef<GiftCardSummary>()
  const begin = useLatest()

  const cards = usePagedList(
    async ({ current, size }) => {
      const isLatest = begin()
      const page = await unwrap(myGiftCardList({ ...filters(), pageNo: current, pageSize: size }))
      if (isLatest()) summary.value = page ?? {}
      return listOf(page?.cardList)
    },
    { loadOn: 'demand', restartOn: filters, keyOf: (card) => card.cardNo },
  )
  // A card that has just been spent or given away must not stay on screen meanwhile.
  scheduleLoad(startAnew(cards), { loadOn: 'show' })

  return { cards, summary }
}

export const cardCountText = (count?: GiftCardSummary['totCnt']) => `礼品卡数量：${count || 0}张`
