import { Status, type Code, type OrderInfo, type OrderItem } from '@/api/records/order'
import type { Id } from '@/api/records/result'
import { isDue } from '@/app/payments/standings'
import { stepState } from '@/store/steps'
import { targets } from '@/store/targets'
import { hasAmount } from '@/utils/money'
import { isOn, listOf } from '@/utils/values'

export const Delivery = { Express: '1', PickUp: '2', SameCity: '3' } as const

const TRANSFER = '4'
const SECOND = 1000

/** Whether a code is one of the given ones, whether it came as a number or as a text. */
export const is = (code: Code | undefined, ...codes: string[]) => codes.includes(String(code))

export const itemsOf = (order: Pick<OrderInfo, 'listOrderItem'>) => listOf(order.listOrderItem)

export const isPaid = (order: OrderInfo) => isOn(order.isPay)
/** Whether the provider has reported the payment, but the store doesn't know of it yet. */
export const isBeingPaid = (order: OrderInfo) => stepState(targets.order(order.id)) === 'confirming'
/** Whether a step on one of these orders is running. Until it has ended, none of them can be changed or paid. */
export const isAnyChanging = (orders: OrderInfo[] = []) =>
  orders.some((order) => stepState(targets.order(order.id)) === 'pending')
export const awaitsPayment = (order: OrderInfo) => isDue(order) && !isBeingPaid(order)
export const isByTransfer = (order: OrderInfo) => is(order.paymentType, TRANSFER)
export const isSeenByBuyer = ({ visitId, userId }: OrderInfo) =>
  String(visitId ?? '') === String(userId ?? '')

export const hasParcel = ({ deliveryWay, status }: OrderInfo) =>
  is(deliveryWay, Delivery.Express) && is(status, Status.Shipped, Status.Received, Status.Finished)

export const awaitsPickUp = ({ deliveryWay, status }: OrderInfo) =>
  is(deliveryWay, Delivery.PickUp) && is(status, Status.Paid)

export const hasAfterSale = ({ status }: OrderItem) => Boolean(status) && !is(status, '0')

/** The page that the staff's app opens when it scans the code. */
export const pickUpCode = (orderId: Id) => `/pages/mall/order/detail?id=${orderId}`

/** The order types that have a label: as a tag before the goods name, and before the final amount. */
const CAMPAIGNS: Record<string, { tag: string; priceLabel: string } | undefined> = {
  1: { tag: '砍价', priceLabel: '砍价后' },
  2: { tag: '拼团', priceLabel: '拼团价' },
  3: { tag: '秒杀', priceLabel: '秒杀价' },
}

export const campaignOf = (orderType: Code | undefined) => CAMPAIGNS[String(orderType)]

/** Points orders and paid coupons show points in place of prices. */
export const isInPoints = (orderType: Code | undefined) => is(orderType, '4', '5')
export const pointsText = ({ paymentPoints }: OrderItem) => `${Number(paymentPoints) || '暂无'}积分`

export interface TimedOrder extends OrderInfo {
  /** The moment at which `outTime` runs out, by the phone's clock. */
  deadline?: number
}

/** Call it when the response arrives: `outTime` counts from then, however late the order is rendered. */
export const withDeadline = (order: OrderInfo): TimedOrder => ({
  ...order,
  deadline: hasAmount(order.outTime) ? Date.now() + Number(order.outTime) * SECOND : undefined,
})
