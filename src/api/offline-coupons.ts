import { submitting } from './store-coupons'

/* Store coupons that are taken straight from a link or an activation block, without a coupon page before. */

export { activeAccntNo, getActiveDetails } from './store-coupons'

export const submitInfo = submitting(false)
