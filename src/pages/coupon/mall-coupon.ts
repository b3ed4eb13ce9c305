import type { CouponInfo } from '@/api/records/coupon'
import { scopeOf, thresholdOf } from '@/components/coupons/mall-coupon'

/* What the wallet's card and the detail page say about a mall coupon. */

export const conditionLines = (coupon: CouponInfo) => [thresholdOf(coupon), scopeOf(coupon)].filter(Boolean)

const SPENT: Record<string, string | undefined> = { 1: '已使用', 2: '已过期' }

/** Undefined while the copy can still be used. */
export const spentText = (status: string | number = '') => SPENT[status]
