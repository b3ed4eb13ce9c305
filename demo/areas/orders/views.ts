import type { LogisticsRoute } from '@/api/records/order'
import type { StoreTime } from '../../../src/utils/store-time'
import type { State } from '../../state'
import { storeTime, timeText } from '../../state/basics'
import type { Member } from '../../state/members'
import { isUnpaid, OrderStatus, type Order, type OrderItem } from '../../state/order-records'

const DAYS_TO_RECEIVE = 10

const STATE_TEXTS = { 1: '待发货', 2: '待收货', 3: '已完成', 4: '已完成', 5: '交易关闭' }

export const awaitsPickUp = (order: Order) => order.deliveryWay === '2' && order.status === OrderStatus.Paid
export const awaitsAppraisal = (order: Order) =>
  order.status === OrderStatus.Received && order.appraisesStatus === '0'
const hasParcel = ({ deliveryWay, status }: Order) =>
  deliveryWay === '1' && ['2', '3', '4'].includes(status ?? '')

export const logisticsId = (order: Order) => order.orderLogistics?.id ?? `7${order.id}`
export const waybillOf = (order: Order) => (hasParcel(order) ? `QH${order.orderNo}` : undefined)

/** The trace of a parcel that has left the store, newest entry first. */
export function routeOf(order: Order): LogisticsRoute {
  const isDelivered = order.status !== OrderStatus.Shipped
  const steps = [
    '商家已发货，等待快递员揽收',
    '快件已由青禾百货总店揽收',
    '快件已到达杭州转运中心，正发往柳浪街营业点',
    '派送中，快递员周师傅（13900139000）预计今天 18:00 前送达',
    ...(isDelivered ? ['快件已签收，感谢您在青禾百货购物'] : []),
  ]
  const timeOf = (step: number) => timeText(storeTime(order.paymentTime).add(197 * (step + 1), 'minute'))
  return {
    logisticsNo: waybillOf(order),
    logisticsStatusDesc: isDelivered ? '已签收' : '派送中',
    fullTraceDetails: steps.map((routeInfo, step) => ({ routeInfo, routeDate: timeOf(step) })).reverse(),
  }
}

export function logisticsOf(order: Order) {
  if (!order.orderLogistics) return undefined
  const route = hasParcel(order) ? routeOf(order) : undefined
  return {
    ...order.orderLogistics,
    id: logisticsId(order),
    logisticsNo: route?.logisticsNo,
    statusDesc: route?.logisticsStatusDesc,
    logisticsDesc: route && '青禾快递',
    message: route?.fullTraceDetails?.[0].routeInfo,
  }
}

/** Once the refund of its freight, or of a part of it, is through, another one can be applied for. */
const isRefundable = ({ status, refundAmount = 0, paymentPrice }: OrderItem) =>
  status === '0' || (status === '3' && refundAmount < paymentPrice)

function actionsOf(order: Order) {
  const { status, productType, paymentType } = order
  if (isUnpaid(order)) return paymentType === '4' ? ['needPay'] : ['cancelOrder', 'needPay']
  const isCard = productType === '2'
  // The cart sells at the ordinary price, and neither for points nor gift cards.
  const isOrdinary = order.orderType === '0' && !isCard
  if (status === OrderStatus.Closed) return ['deleteOrder', ...(isOrdinary ? ['buyAgain'] : [])]

  const isOver = status === OrderStatus.Received || status === OrderStatus.Finished
  const allowed = {
    takeQrCode: awaitsPickUp(order),
    remindShipping: status === OrderStatus.Paid && !awaitsPickUp(order) && !isCard,
    sendCard: isCard,
    toEvaluate: awaitsAppraisal(order),
    viewLogistics: hasParcel(order),
    takeGoods: status === OrderStatus.Shipped,
    buyAgain: isOver && isOrdinary,
    refundOrder: !isOver && paymentType !== '4' && order.listOrderItem.every(isRefundable),
    isInvoice: order.orderInvoice,
    contactCustomerService: !isOver,
    deleteOrder: isOver,
  }
  return Object.entries(allowed).flatMap(([key, isAllowed]) => (isAllowed ? [key] : []))
}

function outTimeOf(order: Order) {
  const secondsUntil = (time: StoreTime) => Math.max(0, Math.ceil(time.diff(storeTime()) / 1000))
  if (isUnpaid(order)) return secondsUntil(storeTime(order.payDeadline))
  if (order.status === OrderStatus.Shipped)
    return secondsUntil(storeTime(order.paymentTime).add(DAYS_TO_RECEIVE, 'day'))
  return undefined
}

const OPTIONAL_AMOUNTS = [
  'additionalFee',
  'freightPrice',
  'paymentPursePrice',
  'paymentCouponPrice',
  'paymentPointsPrice',
]

/** The backend leaves out the amounts that do not apply. */
const withoutZeros = <Priced extends Order | OrderItem>(record: Priced) =>
  Object.fromEntries(
    Object.entries(record).filter(([field, value]) => value !== 0 || !OPTIONAL_AMOUNTS.includes(field)),
  ) as Priced

function stateText(order: Order) {
  if (awaitsPickUp(order)) return '待自提'
  return order.status ? STATE_TEXTS[order.status] : '待付款'
}

/** An order as the app gets it: texts, buttons and the time left all follow from its state. */
export function orderView({ catalogue }: State, order: Order, viewer: Member) {
  const orderLogistics = logisticsOf(order)
  const inAfterSale = order.listOrderItem.filter((item) => item.status !== '0').length
  return {
    ...withoutZeros(order),
    listOrderItem: order.listOrderItem.map((item) => ({
      ...withoutZeros(item),
      // Only the refund endpoints name an item's order.
      orderId: undefined,
      estimateExpressTime: order.status === OrderStatus.Paid ? item.estimateExpressTime : undefined,
    })),
    visitId: viewer.id,
    shopInfo: catalogue.shop(order.shopId),
    statusDesc: stateText(order),
    orderStatusDesc: stateText(order),
    outTime: outTimeOf(order),
    actionButtonList: viewer.id === order.userId ? actionsOf(order) : [],
    orderLogistics,
    logisticsTrackDesc: order.status === OrderStatus.Shipped ? orderLogistics?.message : undefined,
    refundDesc: inAfterSale ? `${inAfterSale} 件商品有售后记录` : undefined,
  }
}
