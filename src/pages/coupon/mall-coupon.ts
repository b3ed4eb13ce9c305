import type { CouponInfo } from '@/api/records/coupon'
import { plainAmount } from '@/components/coupons/face'
import { scopeOf } from '@/components/coupons/mall-coupon'

/* What the wallet's card and the detail page say about a mall coupon. */

export const conditionLines = (coupon: CouponInfo) =>
  [`订单满${plainAmount(coupon.premiseAmount)}元可使用`, scopeOf(coupon)].filter(Boolean)

const SPENT: Record<string, string | undefined> = { 1: '已使用', 2: '已过期' }

/** Nothing while the copy can still be used. */
export const spentText = (status: string | number = '') => SPENT[status]
