import { EventType, type CouponOrder } from '@/api/records/store-coupon'
import { isCouponOrderDue } from '@/app/payments/standings'
import { CONFIRMING } from '@/app/steps/unconfirmed'
import { typeOf } from '@/components/coupons/events'
import { plainAmount } from '@/components/coupons/face'
import { stepState } from '@/store/steps'
import { targets } from '@/store/targets'

const STATES: Record<string, string | undefined> = {
  N: '未支付',
  P: '待支付',
  Y: '已完成',
  C: '已取消',
  A: '已取消',
  AA: '已取消',
  R: '退款中',
  T: '退款中',
  E: '已部分退款',
  F: '已退款',
}

const isBeingPaid = (order: CouponOrder) => stepState(targets.couponOrder(order.id)) === 'confirming'

export const isUnpaid = (order: CouponOrder) => isCouponOrderDue(order) && !isBeingPaid(order)
export const stateText = (order: CouponOrder) =>
  isBeingPaid(order) ? CONFIRMING : STATES[order.orderStatus ?? '']
export const isCompleted = ({ orderStatus }: CouponOrder) => orderStatus === 'Y'

export const costsCash = (order: Pick<CouponOrder, 'eventTypeCode'>) =>
  typeOf(order) === EventType.Cash || typeOf(order) === EventType.PointsAndCash

export const isRefundable = (order: CouponOrder) =>
  isCompleted(order) && typeOf(order) !== EventType.Free && order.canRefund === 'Y'

function ownPrice(order: CouponOrder) {
  const [cash, points] = [`${plainAmount(order.amount)}元`, `${plainAmount(order.points)}积分`]
  const prices: Record<number, string | undefined> = {
    [EventType.Cash]: cash,
    [EventType.Free]: '0元',
    [EventType.Points]: points,
    [EventType.PointsAndCash]: `${cash} + ${points}`,
  }
  return prices[typeOf(order)] ?? ''
}

const giftCardPart = ({ giftCardAmount }: CouponOrder) =>
  plainAmount(giftCardAmount) > 0 ? `${plainAmount(giftCardAmount)}元礼品卡` : ''

/** The detail's total. */
export const totalText = (order: CouponOrder) =>
  [giftCardPart(order), ownPrice(order)].filter(Boolean).join(' + ')

/** The price in the list. */
export const priceText = (order: CouponOrder) =>
  typeOf(order) === EventType.Free ? '免费' : ownPrice(order) && totalText(order)
