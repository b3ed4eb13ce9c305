import type { EstimatedPrice, GoodsSpu } from './goods'
import type { Amount, Id } from './result'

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
  /** 3 for gift cards. */
  type?: number
  goodsSpu?: GoodsSpu
}

/** What can be bought of the cart, by shop. */
export interface Cart {
  effectiveData: { shopId: Id; shopName?: string; shoppingCartData: CartRow[] }[]
}

export interface CartEstimate {
  totalEstimatedPriceVo: EstimatedPrice
  cartList: CartRow[]
}

export interface OrderItem {
  id: Id
  orderId: Id
  /** Of the orders that were placed together. */
  orderMainId?: Id
  spuId: Id
  skuId: Id
  spuName: string
  specInfo?: string
  picUrl?: string
  quantity: number
  salesPrice: Amount
  paymentPrice: Amount
  paymentPoints?: Amount
  shopId?: Id
}

export interface OrderInfo {
  id: Id
  orderNo?: string
  orderMainId?: Id
  status?: string
  /** "1": paid. */
  isPay?: string
  orderType?: string
  createTime?: string
  salesPrice: Amount
  paymentPrice: Amount
  listOrderItem: OrderItem[]
}

/** What a submitted order hands to payment. */
export interface SubmittedOrder {
  listOrderInfo: OrderInfo[]
  paymentPrice: Amount
  paymentType?: string
}

export interface OrderRefund {
  id: Id
  orderItemId: Id
  status: string
  refundReson?: string
}
