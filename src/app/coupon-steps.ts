import { couponUserSave, getCouponInfo } from '@/api/coupons'
import type { CouponUser } from '@/api/records/coupon'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import type { Target } from '@/store/steps'

/* What all steps that take a coupon have in common. */

/** The kinds of what they are done to, as the functions below name it. */
export const COUPON_SOURCES = ['coupon', 'coupon-event', 'coupon-purchase', 'coupon-activation', 'voucher']

/** A coupon of the mall. */
export const couponTarget = (couponId: Id): Target => `coupon ${couponId}`

/** Receives a coupon of the mall, of which a user holds one copy at a time. */
export const receiveCopy = async (couponId: Id, options?: { quiet: boolean }) =>
  ({ couponId, status: '0', ...(await unwrap(couponUserSave({ couponId }, options))) }) as CouponUser

/** The user's copy of it, if there is one. */
export const findCopy = async (couponId: Id, options?: { quiet: boolean }) =>
  (await unwrap(getCouponInfo(couponId, { ...options, track: false }))).couponUser ?? undefined

/** An activity that gives store coupons. */
export const couponEventTarget = (eventId: Id): Target => `coupon-event ${eventId}`

/** Buying from it, for money or points. */
export const couponPurchaseTarget = (eventId: Id): Target => `coupon-purchase ${eventId}`

/** A printed coupon number. */
export const activationTarget = (number: string): Target => `coupon-activation ${number}`

/** A voucher of the short-video platform. */
export const voucherTarget = (code: string): Target => `voucher ${code}`

/** For `look`: the server can't be asked whether a store coupon was taken or activated. */
export const lookForStoreCoupon = (done: '领取' | '激活') => ({
  content: `优惠券可能已${done}，请先到“我的优惠券”查看`,
  url: '/pages/coupon/coupon-user-list/index?navTabCur=1',
})
