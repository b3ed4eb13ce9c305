import { getPrize as claimPrize, type UserPrize } from '@/api/prizes'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { openBlindBoxApi } from '@/api/water-tree'
import { gotoPage } from '@/app/goto-page'
import { toPage } from '@/app/navigate'
import { useNavigation } from '@/composables/navigation'
import { useSubmit } from '@/composables/submit'
import { showToast } from '@/platform/dialogs'
import { onShow, pageUrl } from '@/platform/pages'
import { isOn } from '@/utils/values'
import { PrizeType, prizeUrl } from './prizes'

/* What the user can do with the prizes that he has won, wherever they are listed. */

const CLAIMED_LABELS: Record<number, string | undefined> = {
  [PrizeType.Goods]: '去查看',
  [PrizeType.Chance]: '去使用',
  [PrizeType.MallCoupon]: '去使用',
  [PrizeType.Points]: '去使用',
  [PrizeType.GiftCard]: '去查看',
}

const isType = (prize: UserPrize, type: number) => Number(prize.prizeType) === type

/** A store coupon that has been used at its counter. */
export const isWrittenOff = (prize: UserPrize) =>
  isType(prize, PrizeType.StoreCoupon) && isOn(prize.status) && isOn(prize.writeOffStatus)

/** What a prize's button says; a claimed prize of an unknown kind has none. */
export function prizeLabel(prize: UserPrize) {
  if (!isOn(prize.status)) return '去领取'
  if (!isType(prize, PrizeType.StoreCoupon)) return CLAIMED_LABELS[Number(prize.prizeType)]
  if (isWrittenOff(prize)) return '已核销'
  return prize.jumpLink ? '去使用' : '去核销'
}

function openClaimed(prize: UserPrize) {
  if (isType(prize, PrizeType.Goods)) toPage(pageUrl('/pages/order/order-detail/index', { id: prize.id }))
  else if (isType(prize, PrizeType.GiftCard)) toPage('/pages/gift/gift-card/index')
  else if (isType(prize, PrizeType.StoreCoupon) && prize.jumpLink) gotoPage(prize.jumpLink)
  else {
    const url = prizeUrl(prize)
    if (url) toPage(url)
  }
}

interface PrizeList {
  /** Fetches the list again. */
  reload: () => unknown
  /** Opens the lottery in which a won draw is used. */
  openLottery: (id: Id) => void
}

/** Returns what a prize's button does. */
export function usePrizeActions({ reload, openLottery }: PrizeList) {
  const { isOnTop } = useNavigation()
  let isOrdering = false

  // The order claims the prize, and the list must not offer it again.
  onShow(() => {
    if (isOrdering) void reload()
    isOrdering = false
  })

  async function useChance({ relatedActivityId, blindBox, actId, waterPrizeId }: UserPrize) {
    if (relatedActivityId) return openLottery(relatedActivityId)
    if (blindBox) return
    await unwrap(openBlindBoxApi({ actId, prizeId: waterPrizeId }))
    await reload()
  }

  async function claim({ id }: UserPrize) {
    await unwrap(claimPrize(id))
    if (isOnTop()) void showToast('领取成功', { icon: 'success', duration: 3000 })
    await reload()
  }

  const { submit: act } = useSubmit(
    async (prize: UserPrize) => {
      if (isWrittenOff(prize)) return
      if (isType(prize, PrizeType.Chance)) return useChance(prize)
      if (isOn(prize.status)) return openClaimed(prize)
      if (!isType(prize, PrizeType.Goods)) return claim(prize)
      isOrdering = true
      toPage(pageUrl('/pages/order/order-confirm/index', { prizeId: prize.id }))
    },
    { onFailed: reload, inTurn: true },
  )

  return act
}
