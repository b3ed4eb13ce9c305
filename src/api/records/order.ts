import type { Amount, Id } from './result'

/** The server writes its codes as texts or as numbers. */
export type Code = string | number | null

export interface OrderItem {
  id: Id
  /** The items of an order need not say it. */
  orderId?: Id
  /** Shared by all orders that were placed together. */
  orderMainId?: Id
  spuId: Id
  skuId: Id
  spuName: string
  specInfo?: string
  picUrl?: string
  quantity: number
  /** The price of one unit. The other amounts are those of the whole line. */
  salesPrice: Amount
  paymentPrice: Amount
  paymentPoints?: Amount
  paymentCouponPrice?: Amount
  paymentPointsPrice?: Amount
  shopId?: Id
  /** "0": no after-sale case. In "1" and "2" the refund can still be withdrawn. */
  status?: Code
  statusDesc?: string
  refundAmount?: Amount
  /** 0: ordinary goods. Otherwise the type of a designed gift card: 1 physical, 2 electronic. */
  isDiy?: Code
  estimateExpressTime?: string
  goodsScore?: Amount
  serviceScore?: Amount
  logisticsScore?: Amount
}

/** An express parcel, a same-city delivery, a pick-up, or the parcel of a return. */
export interface OrderLogistics {
  id: Id
  logisticsNo?: string
  statusDesc?: string
  logisticsDesc?: string
  message?: string
  /** The receiver; for a pick-up, the phone and address of the pick-up point. */
  userName?: string
  telNum?: string
  address?: string
  latitude?: Amount
  longitude?: Amount
  takeTime?: string
  deliveryTime?: string
}

export interface LogisticsRoute {
  logisticsStatusDesc?: string
  logisticsNo?: string
  fullTraceDetails?: { routeInfo?: string; routeDate?: string }[] | null
}

export interface OrderShop {
  id: Id
  name?: string
  address?: string
  phone?: string
  imgUrl?: string
  wxCustomerUrl?: string
}

export interface OrderInfo {
  id: Id
  /** One line that describes the order. */
  name?: string
  orderNo?: string
  orderMainId?: Id
  /** See `Status`. Absent until it is paid or closed. */
  status?: Code
  /** "1": paid. */
  isPay?: Code
  /** The state in words, for the detail and for the card. */
  statusDesc?: string
  orderStatusDesc?: string
  /** Seconds left to pay, or until a shipped order counts as received. */
  outTime?: Amount | null
  /** "0": not appraised yet. */
  appraisesStatus?: Code
  deliveryWay?: Code
  paymentType?: Code
  appType?: Code
  orderType?: Code
  /** "2": an e-card, which is not delivered. */
  productType?: Code
  salesPrice: Amount
  paymentPrice: Amount
  paymentPromotionsPrice?: Amount
  /** The fee for making a card. */
  additionalFee?: Amount
  freightPrice?: Amount
  paymentPursePrice?: Amount
  paymentCouponPrice?: Amount
  paymentPointsPrice?: Amount
  createTime?: string
  paymentTime?: string
  /** The pick-up time chosen at checkout. */
  oneselfTime?: string
  guideOrder?: boolean | Code
  guidePhone?: string
  userMessage?: string
  /** Who is looking at the order, and who bought it. */
  visitId?: Id
  userId?: Id
  bargainId?: Id
  logisticsTrackDesc?: string
  refundDesc?: string
  /** The actions that the server allows now, in display order. */
  actionButtonList?: string[] | null
  listOrderItem: OrderItem[]
  orderLogistics?: OrderLogistics | null
  shopInfo?: OrderShop | null
  orderInvoice?: { id: Id; status?: Code } | null
}

export const Status = { Paid: '1', Shipped: '2', Received: '3', Finished: '4', Closed: '5' } as const

/** It may have been paid before, and refunded. */
export const isClosed = ({ status }: Pick<OrderInfo, 'status'>) => String(status) === Status.Closed

/** What a submitted order hands to payment. */
export interface SubmittedOrder {
  listOrderInfo: OrderInfo[]
  paymentPrice: Amount
  paymentType?: string
}

/** What the server keeps of one refund application. */
export interface OrderRefund {
  id: Id
  /** "21": the seller has agreed and waits for the goods. */
  status?: Code
  statusDesc?: string
  createTime?: string
  refundAmount?: Amount
  refundReson?: string | null
  refuseRefundReson?: string | null
  /** The parcel that goes back to the seller. */
  orderLogistics?: OrderLogistics | null
  orderInfo?: Partial<OrderInfo> | null
}

/** An order item as the refund pages get it. */
export interface RefundItem extends OrderItem {
  orderNo?: string
  createTime?: string
  /** What can still be refunded, and what has been. */
  marginPrice?: Amount
  marginQuantity?: Amount
  refundPrice?: Amount
  refundQuantity?: Amount
  freightPrice?: Amount
  /** "1": the money has arrived, "0": not yet. */
  isRefund?: Code
  refundReson?: string | null
  refuseRefundReson?: string | null
  /** The first is the current refund. */
  listOrderRefunds?: OrderRefund[] | null
  logisticsTrackDesc?: string
  orderLogistics?: OrderLogistics | null
}

/** A refund in the after-sale list. Its `orderLogistics` is the order's pick-up point. */
export interface RefundRow extends OrderRefund {
  orderId: Id
  refundStatusDesc?: string
  refundDesc?: string
  actionButtonList?: string[] | null
  orderItem?: RefundItem | null
  shopInfo?: OrderShop | null
  oneselfTime?: string
}
