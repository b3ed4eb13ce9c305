import { getPrize as claimPrize, type UserPrize } from '@/api/prizes'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { openBlindBoxApi } from '@/api/water-tree'
import { openLink } from '@/app/goto-page'
import { toPage } from '@/app/navigate'
import { useStep } from '@/composables/step'
import { showToast } from '@/platform/dialogs'
import { onShow, pageUrl } from '@/platform/pages'
import { mayHaveChanged } from '@/store/steps'
import { targets } from '@/store/targets'
import { isOn } from '@/utils/values'
import { isClaimed, noteClaimed, PrizeType, prizeUrl } from './prizes'

/* What the user can do with the prizes they have won, wherever they are listed. */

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
  isType(prize, PrizeType.StoreCoupon) && isClaimed(prize) && isOn(prize.writeOffStatus)

/** Goods are claimed by their order. A lottery may have noted a claim of its own, which only led the winner here. */
const isReceived = (prize: UserPrize) =>
  isType(prize, PrizeType.Goods) ? isOn(prize.status) : isClaimed(prize)

/** What a prize's button says; a claimed prize of an unknown kind has none. */
export function prizeLabel(prize: UserPrize) {
  if (!isReceived(prize)) return '去领取'
  if (!isType(prize, PrizeType.StoreCoupon)) return CLAIMED_LABELS[Number(prize.prizeType)]
  if (isWrittenOff(prize)) return '已核销'
  return prize.jumpLink ? '去使用' : '去核销'
}

function openClaimed(prize: UserPrize) {
  if (isType(prize, PrizeType.Goods)) toPage(pageUrl('/pages/order/order-detail/index', { id: prize.id }))
  else if (isType(prize, PrizeType.GiftCard)) toPage('/pages/gift/gift-card/index')
  else if (isType(prize, PrizeType.StoreCoupon) && prize.jumpLink) openLink(prize.jumpLink)
  else {
    const url = prizeUrl(prize)
    if (url) toPage(url)
  }
}

/**
 * Returns what a prize's button does. The list that shows the prizes is `about: targets.prize.all`. `openLottery` opens
 * the one in which a won draw is used.
 */
export function usePrizeActions(openLottery: (id: Id) => void) {
  let isOrdering = false

  // Ordering the goods claims the prize, so the list is loaded again afterwards.
  onShow(() => {
    if (isOrdering) void mayHaveChanged(targets.prize.all)
    isOrdering = false
  })

  const { submit: claim } = useStep({
    on: ({ id }) => targets.prize(id),
    send: ({ id }: UserPrize) => unwrap(claimPrize(id)).then(() => noteClaimed(id)),
    said: '奖品已领取',
    done: () => showToast('领取成功', { icon: 'success', duration: 3000 }),
  })

  const { submit: openBlindBox } = useStep({
    on: ({ id }) => targets.prize(id),
    send: ({ actId, waterPrizeId }: UserPrize) => unwrap(openBlindBoxApi({ actId, prizeId: waterPrizeId })),
    said: '盲盒已打开，请到“我的奖品”查看',
  })

  function useChance(prize: UserPrize) {
    if (prize.relatedActivityId) openLottery(prize.relatedActivityId)
    else if (!prize.blindBox) void openBlindBox(prize)
  }

  function order({ id }: UserPrize) {
    isOrdering = true
    toPage(pageUrl('/pages/order/order-confirm/index', { prizeId: id }))
  }

  return function act(prize: UserPrize) {
    if (isWrittenOff(prize)) return
    if (isType(prize, PrizeType.Chance)) useChance(prize)
    else if (isReceived(prize)) openClaimed(prize)
    else if (isType(prize, PrizeType.Goods)) order(prize)
    else void claim(prize)
  }
}
