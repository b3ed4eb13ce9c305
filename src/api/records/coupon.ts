import type { Amount, Id } from './result'

/** A coupon that the online mall offers, or that a user has received. */
export interface CouponInfo {
  id: Id
  name: string
  /** "1" all goods, "2" and "4" only the named ones, "3" all but those. */
  suitType?: string | number
  validBeginTime?: string
  validEndTime?: string
  /** The order amount from which it counts. */
  premiseAmount?: Amount
  reduceAmount?: Amount
  /** Set on a coupon that takes off a share of the price, not an amount. */
  discount?: Amount
  /** "1" takes `reduceAmount` off, "2" gives a `discount`. */
  type?: string | number
  /** Only "1" is shown. */
  isShow?: string | number
  /** "1" an amount off, "2" a gift. */
  giveType?: string | number
  /** "1" valid in all shops, otherwise only in `shopInfo`. */
  rangeType?: string | number
  shopInfo?: { id?: Id; name?: string } | null
  /** "1" valid for `validDays` after it is received, "2" between the two times. */
  expireType?: string | number
  validDays?: number | string
  /** 1: for the online shop only. */
  couponType?: number | string
  /** "0": it can no longer be received. */
  enable?: string | number
  remarks?: string
  /** The viewer's own copy, once received. */
  couponUser?: CouponUser | null
}

/** A user's copy of a mall coupon, under its own `id`. */
export interface CouponUser extends CouponInfo {
  couponId: Id
  couponName?: string
  /** How many of this kind the user holds. */
  couponNum?: Amount
  /** "0" usable, "1" used, "2" expired. */
  status?: string | number
}

export type { CouponEvent, OfflineCoupon } from './store-coupon'

/** A payment that is due, as the payment component takes it. */
export type PayRequest = {
  businessCode?: string
  businessType?: string
  expireSeconds?: number
  listOrderInfo?: { id?: Id; orderMainId?: Id }[]
  paymentPrice?: Amount
}
