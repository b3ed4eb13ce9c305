import type { CouponInfo } from '@/api/records/coupon'
import { plainAmount, type CouponFace } from '@/components/coupons/face'

/* What the wallet's card and the detail page say about a mall coupon. */

export const isCash = ({ type }: CouponInfo) => String(type) === '1'
export const isDiscount = ({ type }: CouponInfo) => String(type) === '2'
export const isGift = ({ giveType }: CouponInfo) => String(giveType) === '2'

export function mallFace(coupon: CouponInfo): CouponFace {
  if (isDiscount(coupon)) return { figure: plainAmount(coupon.discount), unit: '折' }
  return isGift(coupon) ? { figure: '满赠', isText: true } : { figure: plainAmount(coupon.reduceAmount), unit: '元' }
}

const SCOPES: Record<string, string | undefined> = {
  1: '全部商品可用',
  2: '指定商品可用',
  3: '指定商品不可用',
  4: '指定商品可用',
}

export const conditionLines = ({ premiseAmount, suitType = '' }: CouponInfo) =>
  [`订单满${plainAmount(premiseAmount)}元可使用`, SCOPES[suitType]].filter(Boolean)

const SPENT: Record<string, string | undefined> = { 1: '已使用', 2: '已过期' }

/** Nothing while the copy can still be used. */
export const spentText = (status: string | number = '') => SPENT[status]

export function validityText({ expireType, validDays, validBeginTime, validEndTime }: CouponInfo) {
  if (String(expireType) === '1') return `领取后${validDays ?? 0}天有效`
  return String(expireType) === '2' ? `${validBeginTime ?? ''}至${validEndTime ?? ''}` : ''
}
