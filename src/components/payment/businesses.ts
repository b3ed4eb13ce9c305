import { payOrder, type PaymentResponse } from '@/api/orders'
import { payActivityOrder, payPowerbank } from '@/api/payments'
import type { Amount, ApiResult, Id } from '@/api/records/result'
import { pageUrl } from '@/platform/pages'
import { type Target, targets } from '@/store/targets'
import { listOf } from '@/utils/values'

/** What a host hands over to be paid; its further fields are the business's own. */
export interface PayParams {
  /** The orders to pay, or their items. */
  listOrderInfo?: { id?: Id; orderMainId?: Id; [field: string]: unknown }[]
  /** The ids of the orders, if `listOrderInfo` contains items that may lack them. They are not sent. */
  orderIds?: Id[]
  paymentPrice?: Amount
  [field: string]: unknown
}

/**
 * "memberactivity", "powerBank", "locker", "PARK" or "EastGatePark"; anything else is an order of the mall. With "friend",
 * somebody else pays the buyer's order.
 */
export type BusinessType = string | number | null | undefined

/* What differs between the businesses: how they are paid, and where the user goes on. */

/** Asks the backend for the data of a payment. Orders that are paid again go without their price. */
export function askPayment(
  order: PayParams,
  paymentWay: string,
  dropPrice: boolean,
  business: BusinessType,
  signal: AbortSignal,
): Promise<ApiResult<PaymentResponse>> {
  const way = { paymentType: 1, paymentWay }
  const { paymentPrice, ...unpriced } = order
  if (business === 'memberactivity')
    return payActivityOrder({ paymentPrice, ...way, activityOrder: order }, signal)
  if (business === 'powerBank') return payPowerbank({ paymentPrice, ...way, powerbankOrder: order }, signal)
  return payOrder({ ...(dropPrice ? unpriced : order), orderIds: undefined, ...way }, signal)
}

/** What is paid, as the steps on it name it. */
export function targetsOf(order: PayParams, business: BusinessType): Target[] {
  if (business === 'memberactivity') return [targets.activityOrder(order.id as Id)]
  if (business === 'powerBank') return [targets.rental(order.orderNo as Id)]
  if (business === 'locker') return [targets.lockerOrder(order.orderId as Id)]
  if (business === 'PARK') return [targets.parkingOrder(first(order, 'id'))]
  const ids = orderIdsOf(order)
  if (business === 'friend')
    return ids.map((id) => targets.friendsOrder(`${first(order, 'orderMainId')}:${id}`))
  // Orders of coupons are paid like those of the mall, but bring a business of their own.
  return ids.map((id) => (order.businessType ? targets.couponOrder(id) : targets.order(id)))
}

/** The orders of the mall that are paid. */
export const orderIdsOf = ({ orderIds, listOrderInfo }: PayParams) =>
  orderIds?.map(String) ?? listOf(listOrderInfo).flatMap(({ id }) => (id ? String(id) : []))

const first = (order: PayParams, id: 'id' | 'orderMainId') => order.listOrderInfo![0][id] ?? ''

/** The result page after a successful payment. */
export function paidPage(order: PayParams, business: BusinessType, paymentType?: number) {
  if (business === 'PARK')
    return pageUrl('/pages/parkinglot/fee-success/fee-success', { id: first(order, 'id') })
  if (business === 'EastGatePark') {
    return pageUrl('/pages/parkinglot/eastgate/pay-success', { paymentPrice: order.paymentPrice ?? '' })
  }
  return pageUrl('/pages/order/order-pay-result/index', {
    paymentPrice: order.paymentPrice ?? '',
    orderMainId: first(order, 'orderMainId'),
    paymentType,
  })
}

export const unpaidOrders = (orderType: BusinessType) =>
  pageUrl('/pages/order/order-list/index', { status: 0, orderType: orderType ?? '' })

/** The page where an unpaid order can be paid later; undefined when that is the current page. */
export function unpaidPage(business: BusinessType) {
  if (business === 'PARK') return '/pages/parkinglot/fast-fee/fast-fee'
  return business === 'EastGatePark' ? undefined : unpaidOrders(business)
}
