import { shallowReactive } from 'vue'
import type { UserPrize } from '@/api/prizes'
import type { Id } from '@/api/records/result'
import { pageUrl, type PageUrl } from '@/platform/pages'
import { isOff, isOn } from '@/utils/values'

/** Kinds of prizes. All games share coupons and points; some give the other numbers another meaning. */
export const PrizeType = {
  Goods: 1,
  Chance: 2,
  MallCoupon: 3,
  Points: 4,
  StoreCoupon: 6,
  GiftCard: 7,
} as const

/** Prizes that were claimed just now. The server's list may still show them as unclaimed for a moment. */
const claimed = shallowReactive(new Set<string>())
export const noteClaimed = (id: Id) => void claimed.add(String(id))
export const isClaimed = ({ id, status }: { id?: Id; status?: number | string }) =>
  isOn(status) || claimed.has(String(id))

interface Usable {
  type?: number | string
  /** The id of a mall coupon. */
  value?: Id
  /** The number of a store coupon. */
  couponNo?: string
}

const USED_AT: Record<number, (prize: Usable) => PageUrl> = {
  [PrizeType.MallCoupon]: ({ value }) => pageUrl('/pages/goods/goods-list/index', { couponId: value }),
  [PrizeType.Points]: () => pageUrl('/pages/signrecord/signrecord-info/index'),
  [PrizeType.StoreCoupon]: ({ couponNo }) =>
    couponNo
      ? pageUrl('/pages/coupon/coupon-offline-detail-plus/index', { id: couponNo })
      : pageUrl('/pages/coupon/coupon-user-list/index', { navTabCur: 1 }),
}

/** The page on which a coupon or points are used; undefined for other prizes. */
export const usedAt = (prize: Usable): PageUrl | undefined => USED_AT[Number(prize.type)]?.(prize)

/** As `usedAt`, for a prize as the server lists it. */
export const prizeUrl = ({ prizeType, prizeValue, couponNo }: UserPrize) =>
  usedAt({ type: prizeType, value: prizeValue, couponNo })

/** As `prizeUrl`, for a prize that was just won: undefined also while it has to be claimed. */
export const wonPrizeUrl = (prize: UserPrize) =>
  isOff(prize.status) && !isClaimed(prize) ? undefined : prizeUrl(prize)

/** The id under which analytics knows a prize. */
export function trackedPrizeId(prize: UserPrize) {
  const idsByType: Record<number, Id | undefined> = {
    [PrizeType.Chance]: prize.relatedActivityId,
    [PrizeType.MallCoupon]: prize.prizeValue,
    [PrizeType.StoreCoupon]: prize.couponNo,
  }
  const type = Number(prize.prizeType)
  return (type in idsByType ? idsByType[type] : prize.id || prize.prizeId) ?? ''
}
