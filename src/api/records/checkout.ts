import type { ShopTakeAddress } from './address'
import type { CouponInfo } from './coupon'
import type { Amount, Id } from './result'

/** One goods line that is bought without the cart. */
export interface SingleSpu {
  spuId: Id
  skuId: Id
  quantity: number
  /** The names of the chosen specification values, joined by ";". */
  specInfo: string
  /** 7 for gift cards. */
  orderType?: number
}

export interface PricedLine {
  spuId: Id
  shopId?: Id
  spuName?: string
  logo?: string
  specInfo?: string
  originalPrice?: Amount
  quantity: Amount
  /** 1: a free gift. */
  giveaway?: Amount
  promotionsPrice?: Amount
  availableDeductionPoint?: Amount
}

export interface PricedShop {
  shopId: Id
  shopName?: string
  logo?: string
  freight?: Amount
  totalPrice?: Amount
  availableDeductionPoint?: Amount
  /** "1": an order that is not picked up in time is cancelled and refunded. */
  isAutoRefund?: Amount
  shopTakeAddressList?: ShopTakeAddress[] | null
  spuList?: PricedLine[] | null
}

export interface OrderCoupon extends CouponInfo {
  couponId: Id
}

/** The customer's address on an order that a shopping guide has prepared. */
export interface GuideAddress {
  id?: Id
  province?: string
  city?: string
  county?: string
  addr?: string
  nickName?: string
  phone?: string
  latitude?: Amount
  longitude?: Amount
}

/** The server's pricing of an order that is not placed yet. */
export interface PreOrder {
  /** Names this pricing; the submit places exactly what was priced under it. */
  orderKey: string
  /** What is left to pay. */
  totalPrice: Amount
  originalPrice?: Amount
  subtotalPrice?: Amount
  promotionsPrice?: Amount
  /** All reductions together. */
  reductionPrice?: Amount
  /** The reduction of the selected coupons. */
  discountPrice?: Amount
  promotionsInfoMap?: Record<string, { discount?: Amount | null } | undefined> | null
  spuCoupons?: OrderCoupon[] | null
  availableSelectCoupons?: Id[] | null

  /** The points that can be deducted; for points goods, the points that they cost. */
  availableDeductionPoint?: Amount
  availableExchangePrice?: Amount
  givePoints?: Amount
  freightPoints?: Amount
  /** "0": the freight can't be paid with points. */
  freightPointsSwitch?: Amount

  selectDistributionMode?: Amount
  /** Empty for goods that are not delivered. */
  availableDistributionModes?: Amount[] | null
  spuVosCache?: { spuType?: Amount; quantity?: Amount }[] | null
  shopList?: PricedShop[] | null
  /** Goods that the selected mode can't deliver. */
  unableListSpuList?: { spuId: Id; logo?: string }[] | null
  giveGoodsSpu?: { id: Id; spuName: string }[] | null
  userInfo?: GuideAddress | null
  groupHallVo?: { pickupTime?: string; deliveryPlace?: string; pointsDeductSwitch?: unknown } | null

  /** 1: wallet change is offered; 2: gift cards are. */
  payMode?: Amount[] | null
  /** The gift-card balance, and the most that this order can take of it. */
  giftCardPrice?: Amount
  giftDeductPrice?: Amount
  /** The balance of wallet change, the most that this order can take of it, and the amount that this pricing applied. */
  pursePrice?: Amount
  purseDeductPrice?: Amount
  paymentPursePrice?: Amount
  /** "1": the phone must be verified first; "2": usable. */
  purseStatus?: Amount

  /** "1": the buyer must pass real-name authentication first. */
  needUserCertified?: Amount
  userCertifiedPrompt?: string
}

/** A coupon or some points that were given for a paid order. */
export interface PayReward {
  name?: string
  /** 1 mall coupon, 2 store coupon, 3 points. */
  couponType?: Amount
  /** 5 on a store coupon: `reduceAmount` is a rate. */
  type?: Amount
  couponId?: Id
  couponTypeCode?: string
  reduceAmount?: Amount
  premiseAmount?: Amount
  /** JSON text of the pop-up's settings. */
  extraInfo?: string | null
}
