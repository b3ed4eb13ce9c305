import type { Id } from '@/api/records/result'

export const OrderStatus = { Paid: '1', Shipped: '2', Received: '3', Finished: '4', Closed: '5' } as const

/** All amounts but `salesPrice` are those of the whole line. */
export interface OrderItem {
  id: string
  orderId: string
  orderMainId: string
  shopId: string
  spuId: string
  skuId: string
  spuName: string
  specInfo: string
  picUrl: string
  quantity: number
  /** The price of one unit. */
  salesPrice: number
  paymentPromotionsPrice: number
  paymentCouponPrice: number
  /** The points spent, and the money that they stand for. */
  paymentPoints: number
  paymentPointsPrice: number
  /** The line's price after its reductions, however it is paid. */
  paymentPrice: number
  /** "0": no after-sale case. */
  status: string
  statusDesc?: string
  refundAmount?: number
  isDiy: number
  estimateExpressTime?: string
}

export interface OrderLogistics {
  id?: string
  userName?: string
  telNum?: string
  address?: string
  latitude?: number | string
  longitude?: number | string
  takeTime?: string
  deliveryTime?: string
  statusDesc?: string
  logisticsDesc?: string
  message?: string
}

/** What is bought from one shop. State texts, buttons and `outTime` are not stored: endpoints derive them. */
export interface Order {
  id: string
  orderNo: string
  /** Shared by the orders that were placed together. */
  orderMainId: string
  userId: string
  shopId: string
  /** Absent until it is paid or closed. */
  status?: (typeof OrderStatus)[keyof typeof OrderStatus]
  isPay: '0' | '1'
  appraisesStatus: string
  /** "0" ordinary, "1" bargain, "2" group, "3" flash sale, "4" points, "5" paid coupon, "6" relay. */
  orderType: string
  /** "1" express, "2" pick-up, "3" same-city, "4" automatic. These are not the codes of `distributionMode`. */
  deliveryWay: string
  /** "1" WeChat Pay, "2" Alipay, "4" bank transfer. */
  paymentType?: string
  appType: string
  productType?: string
  createTime: string
  paymentTime?: string
  /** When it is closed unless paid. */
  payDeadline: string
  listOrderItem: OrderItem[]
  orderLogistics?: OrderLogistics
  orderInvoice?: { id: string; status: number }
  guideOrder?: boolean
  guidePhone?: string
  shoppingGuideOrderId?: Id
  bargainId?: Id
  userMessage?: string
  oneselfTime?: string

  /** The sums of its items. */
  salesPrice: number
  paymentPromotionsPrice: number
  paymentCouponPrice: number
  paymentPointsPrice: number
  freightPrice: number
  additionalFee: number
  /** Points that paid the freight, and all points spent including those. */
  freightPoints: number
  paymentPoints: number
  /** Paid by wallet change and by gift card. */
  paymentPursePrice: number
  giftPrice: number
  /** What is left for the cashier. */
  paymentPrice: number
  /** Points that the payment earns. */
  givePoints: number
  /** The held coupons that went into it. */
  couponUserIds: string[]
}

/** A priced line. Only the SKU is needed: one unit at its present price is the default. */
export type PurchaseLine = Pick<OrderItem, 'skuId'> & Partial<OrderItem>

/** What a checkout hands over once it has priced the goods. */
export interface Purchase {
  lines: PurchaseLine[]
  /** Leave the cart. */
  cartLineIds?: string[]
  /** Ids of held coupons. Their reduction is in the lines' `paymentCouponPrice`. */
  couponUserIds?: string[]
  /** For the whole purchase; split over its orders. */
  paymentPursePrice?: number
  giftPrice?: number
  /** Fields of every order, and by shop id those of one order, such as `freightPrice` and `userMessage`. */
  fields?: Partial<Order>
  byShop?: Record<string, Partial<Order>>
}

export const isUnpaid = (order: Order) => order.isPay === '0' && !order.status
