import type { EstimatedCoupon, EstimatedPrice, GoodsSku, GoodsSpu } from './goods'
import type { Amount, Id } from './result'

/** A line as it is added or changed. */
export interface CartRow {
  id: Id
  spuId: Id
  skuId: Id
  quantity: number
  addPrice?: Amount
  shopId?: Id
  spuName?: string
  specInfo?: string
  picUrl?: string
  /** 2 for the group relay, 3 for gift cards. */
  type?: number
  /** The relay's hall. */
  marketHallId?: Id
}

export interface CartLine {
  id: Id
  spuId: Id
  skuId: Id
  shopId?: Id
  quantity: Amount
  spuName?: string
  specInfo?: string
  specs?: GoodsSku['specs'] | null
  picUrl?: string
  picUrls?: string[] | null
  /** The price when the line was added, and the price now. */
  addPrice?: Amount
  salesPrice?: Amount
  /** How often the user bought it before, and the lowest price paid. */
  buyNum?: Amount
  minBuyPrice?: Amount
  goodsSpu?: GoodsSpu | null
  /** In a relay's cart: how many are left at its price. */
  surplusNum?: Amount | null
  /** Missing when the SKU no longer exists. */
  goodsSku?: GoodsSku | null
}

export interface CartShop {
  shopId: Id
  shopName?: string
  imgUrl?: string
  apiCouponNameIdVO?: EstimatedCoupon | null
  shoppingCartData?: CartLine[] | null
}

export interface Cart {
  effectiveData?: CartShop[] | null
  invalidData?: CartShop[] | null
  /** The filters that the server offers for this cart. */
  shoppingCartSelectVO?: {
    apiCouponNameIdVOList?: EstimatedCoupon[] | null
    showReducePrice?: unknown
    showOftenBuy?: unknown
  } | null
}

export interface CartFilter {
  showFullCouponId?: Id
  showReducePrice?: '1'
  showOftenBuy?: '1'
}

export interface CartEstimate {
  totalEstimatedPriceVo?: EstimatedPrice | null
  cartList?: { id: Id; goodsSku?: { estimatedPriceVo?: EstimatedPrice | null } | null }[] | null
}
