import type { UserPrize } from '@/api/prizes'
import { pageUrl } from '@/platform/pages'

const ACTIVITY = 2
const MALL_COUPON = 3
const POINTS = 4
const STORE_COUPON = 6

/** The page on which a prize is used, if there is one. */
export function prizeUrl({ prizeType, prizeValue, couponNo }: UserPrize) {
  const type = Number(prizeType)
  if (type === MALL_COUPON) return pageUrl('/pages/goods/goods-list/index', { couponId: prizeValue })
  if (type === POINTS) return pageUrl('/pages/signrecord/signrecord-info/index')
  return type === STORE_COUPON
    ? pageUrl('/pages/coupon/coupon-offline-detail-plus/index', { id: couponNo })
    : undefined
}

/** The id under which analytics knows a prize. */
export function trackedPrizeId(prize: UserPrize) {
  const idsByType = {
    [ACTIVITY]: prize.relatedActivityId,
    [MALL_COUPON]: prize.prizeValue,
    [STORE_COUPON]: prize.couponNo,
  }
  const type = Number(prize.prizeType)
  return (type in idsByType ? idsByType[type as keyof typeof idsByType] : prize.id || prize.prizeId) ?? ''
}
