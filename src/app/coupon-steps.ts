import type { Id } from '@/api/records/result'
import type { Target } from '@/store/steps'

/* What all steps that take a coupon have in common. */

/** A coupon of the mall. */
export const couponTarget = (couponId: Id): Target => `coupon ${couponId}`

/** An activity that gives store coupons. */
export const couponEventTarget = (eventId: Id): Target => `coupon-event ${eventId}`

const content = '优惠券可能已领取，请先查看我的优惠券'

/** For `look`: the server can't be asked whether a coupon was taken. */
export const LOOK_FOR_COUPON = { content, url: '/pages/coupon/coupon-user-list/index' }
export const LOOK_FOR_STORE_COUPON = { content, url: '/pages/coupon/coupon-user-list/index?navTabCur=1' }
