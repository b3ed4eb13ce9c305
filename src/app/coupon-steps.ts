import { couponUserSave, getCouponInfo } from '@/api/coupons'
import { unlessRefused } from '@/api/errors'
import type { CouponUser } from '@/api/records/coupon'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'

/* Shared by all steps that take a coupon. */

/** Receives a coupon of the mall, of which a user holds one copy at a time. */
export const receiveCopy = async (couponId: Id, options?: { quiet: boolean }) =>
  ({ couponId, status: '0', ...(await unwrap(couponUserSave({ couponId }, options))) }) as CouponUser

/** The copy that the user holds, if any; undefined too if the coupon no longer exists. */
export const findCopy = async (couponId: Id, options?: { quiet: boolean }) =>
  (await unlessRefused(unwrap(getCouponInfo(couponId, { ...options, track: false }))))?.couponUser ??
  undefined

/** The user's store coupons. */
export const STORE_COUPONS = '/pages/coupon/coupon-user-list/index?navTabCur=1'

/** For the option `look` of a step: the server can't tell whether a store coupon was taken or activated. */
export const lookForStoreCoupon = (done: '领取' | '激活') => ({
  content: `优惠券可能已${done}，请先到“我的优惠券”查看`,
  url: STORE_COUPONS,
})
