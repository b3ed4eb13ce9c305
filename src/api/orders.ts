import { dataAddSharerUserCode } from '@/store/sharer'
import type { CardOrderSubmit } from './card-faces'
import { segment, withClickId } from './parts'
import type { OrderRequest, OrderSubmit, PayReward, PreOrder } from './records/checkout'
import type {
  Code,
  LogisticsRoute,
  OrderInfo,
  OrderLogistics,
  RefundItem,
  RefundRow,
  SubmittedOrder,
} from './records/order'
import type { Amount, Id, PageQuery, Records } from './records/result'
import { request, requestApi, type RequestOptions } from './request'

/* Ordering and paying */

/** Prices an order before it is placed. */
export const getOrderGenerate = (order: OrderRequest) =>
  request<PreOrder | null>('/mallapi/orderinfo/orderGenerate', 'post', dataAddSharerUserCode(order))

/** Places the order. */
export const orderSub = (order: OrderSubmit | CardOrderSubmit) =>
  requestApi<SubmittedOrder>(
    '/mallapi/orderinfo/orderSubGeneral',
    'post',
    withClickId(dataAddSharerUserCode(order)),
  )

export interface Payment {
  listOrderInfo?: unknown
  /** Left out when several orders are paid at once. */
  paymentPrice?: Amount
  paymentType: number | string
  paymentWay?: string
  payBankAccountId?: Id
  [field: string]: unknown
}

const PAY = '/mallapi/orderinfo/payOrder-zt'

export interface PaymentResponse {
  /** What the payment sheet takes; for a transfer the JSON text of the account to pay to. */
  payData: string
  paymentPrice?: Amount
}

/** Asks for the data that the payment sheet takes. */
export const payOrder = (payment: Payment, signal?: AbortSignal) =>
  requestApi<PaymentResponse>(PAY, 'post', { ...payment }, { signal })

export interface ProgramPayment {
  timeStamp: string
  nonceStr: string
  package1: string
  signType: string
  paySign: string
}

/** As `payOrder`, for an order of coupons that is paid by its link. The data has the form that WeChat needs. */
export const paywct = (payment: Payment) => requestApi<{ barCodePay: ProgramPayment }>(PAY, 'post', payment)

/* The user's orders */

export interface OrderFilters {
  name?: string
  beginTime?: string
  endTime?: string
  orderSource?: string
}

export const orderPage = (
  query: PageQuery & OrderFilters & { status?: string; orderType?: Amount; scene?: string },
  options?: Pick<RequestOptions, 'quiet'>,
) => request<Records<OrderInfo>>('/mallapi/orderinfo/page', 'get', query, options)

export const orderGet = (id: Id, options?: Pick<RequestOptions, 'quiet'>) =>
  request<OrderInfo>(`/mallapi/orderinfo/${segment(id)}`, 'get', undefined, options)

/** Five counts: to pay, to ship, to receive, to appraise, and in after-sale. */
export const orderCountAll = () => request<number[]>('/mallapi/orderinfo/countAll', 'get')

export const orderCancel = (id: Id) => requestApi(`/mallapi/orderinfo/cancel/${segment(id)}`, 'put')

/** Confirms that the goods have arrived. */
export const orderReceive = (id: Id) => requestApi(`/mallapi/orderinfo/receive/${segment(id)}`, 'put')

export const orderDel = (id: Id) => request(`/mallapi/orderinfo/${segment(id)}`, 'delete')

/** The gifts of a paid order; `extraInfo` is a JSON text whose isPopup "Y" marks one to show at once. */
export const giveUserRecord = (orderMainId: Id) =>
  request<PayReward[] | null>(`/mallapi/giveUserRecord/${segment(orderMainId)}`, 'get')

export const orderItemGet = (id: Id) => request<RefundItem>(`/mallapi/orderitem/${segment(id)}`, 'get')

/** `ids` joins the items' ids by ",". */
export const orderItemListGet = (query: { ids: string }) =>
  request<RefundItem[]>('/mallapi/orderitem/listByIds', 'get', query)

/* Logistics */

export const orderLogisticsGet = (logisticsId: Id) =>
  request<OrderLogistics>(`/mallapi/orderinfo/orderlogistics/${segment(logisticsId)}`, 'get')

export const getLogisticsRouteBy = (query: { logisticsNo: string }) =>
  requestApi<LogisticsRoute | null>('/mallapi/yddsend/logisticsRoute', 'get', query)

/** Kept for the carrier's own page of a parcel, which opens by this token. */
export const getWayBillTokenByOrderId = (orderInfoId: Id) =>
  request('/mallapi/orderlogistics/getWayBillTokenByOrderId', 'get', { orderInfoId })

/** The waybill number of a parcel that the user sends back. */
export const LogisticsorderNo = (data: { id: Id; logisticsNo: string }) =>
  requestApi('/mallapi/orderlogistics', 'put', data)

export const remindShipment = (data: { id?: Id }) =>
  requestApi('/mallapi/orderlogistics/remindShipping', 'put', data)

/* Refunds and appraisals */

/** Applies for a refund. */
export const orderRefundsSave = (refund: { orderItemId: Id; status: string; refundReson: string }) =>
  requestApi('/mallapi/orderrefunds', 'post', refund)

export const orderRefundsList = (query: PageQuery) =>
  requestApi<Records<RefundRow>>('/mallapi/orderrefunds/page', 'get', query)

export const orderRefundsGet = (id: Id) => request<RefundRow>(`/mallapi/orderrefunds/${segment(id)}`, 'get')

export const orderRefundsDel = (id: Id) => request(`/mallapi/orderrefunds/${segment(id)}`, 'delete')

/** Takes a refund application back. */
export const tkorder = (refund: { id?: Id; orderItemId?: Id; status?: Code }) =>
  request('/mallapi/orderrefunds/cancelrefund', 'post', refund)

export interface Appraisal {
  orderId: Id
  orderItemId: Id
  spuId: Id
  skuId: Id
  specInfo?: string
  goodsScore: number
  serviceScore: number
  logisticsScore: number
  content?: string
  picUrls?: string[]
  /** The appraisal that this one follows up. */
  parentId?: Id
}

export const goodsAppraisesAdd = (appraisals: Appraisal[]) =>
  requestApi('/mallapi/goodsappraises', 'post', appraisals)
