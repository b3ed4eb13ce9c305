import type { ShopTakeAddress } from './address'
import type { CouponInfo } from './coupon'
import type { Amount, Id } from './result'

/** How an order reaches the buyer. */
export interface DeliveryRequest {
  /** A `Mode`. "-1" for an electronic card, and in a pricing for a mode that the server chooses. */
  distributionMode?: Amount
  userAddressId?: Id
  /** The pick-up points, each under the id of its own shop, which may be a service desk's. */
  shopTakeAddressIdMap?: Record<Id, Id | undefined>
  /** When the buyer picks the goods up. */
  takeTime?: string
  /** When the shop's own rider brings them. */
  deliveryTime?: string
}

/**
 * An order as it is sent to be priced. A function that fills in a part of it names this type as its result: only there does
 * the compiler find a misspelt field.
 */
export interface OrderRequest extends DeliveryRequest {
  /** A `Source`: where the purchase comes from. */
  orderType?: number

  /* The goods, in the way of that source */
  shoppingCarItemIds?: Id[]
  singleSpu?: SingleSpu
  seckillId?: Id
  bargainId?: Id
  bargainHallId?: Id
  groupPurchaseHallId?: Id
  groupPurchaseIds?: Id[]
  shoppingGuideOrderId?: Id
  marketPrizeUserId?: Id
  /** An offer for new customers, and the goods in it. */
  customerId?: Id
  customerGoodsId?: Id

  /* What the buyer takes off the price */
  couponIds?: Id[]
  /** 1: with as many points as the goods allow. */
  isOpenPoint?: number
  /** 1: the freight is paid with points; 2: it is not. */
  freightPointsSwitch?: number
  /** Wallet change. In a pricing, "-1" asks for the most. */
  paymentPursePrice?: Amount
  /** The gift cards' share. */
  giftPrice?: Amount

  /* What doesn't change the price */
  /** The remarks, by shop. */
  buyerMessage?: Record<Id, string | undefined>
  invoiceRemark?: ''
  /** A way to pay. Empty in a pricing. */
  paymentType?: number | ''
  /** What the order is credited to: a flash sale, a bargain or a prize. */
  relationId?: Id
}

/** An order as it is placed: what was priced, and what the buyer has agreed to pay for it. */
export interface OrderSubmit extends OrderRequest {
  /** That of the pricing. */
  orderKey: string
  orderTotalPrice: Amount
  paymentType: number
  /** The payment password, which gift cards may need. */
  giftPwd?: string
}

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
