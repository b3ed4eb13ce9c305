import { submitting } from './store-coupons'

/* Store coupons taken from a link or an activation block: no page showed them first. */

export { activeAccntNo, getActiveDetails } from './store-coupons'

export const submitInfo = submitting(false)
