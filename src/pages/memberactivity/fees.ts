import type { ActivityOrder } from '@/api/member-activities'
import type { Amount } from '@/api/records/result'
import { accMul, exactly, hasAmount, withCents } from '@/utils/money'
import { numberOf } from '@/utils/values'
import { isCode, isFree, OrderStatus } from './labels'

/** Missing, empty and 0 all mean that nothing is asked for. */
export const isAsked = (amount: Amount | null | undefined): amount is Amount => Number(amount) > 0

/** With two decimals, or none for whole yuan. */
const withoutZeroCents = (amount: number) => amount.toFixed(2).replace(/\.00$/, '')

/** The price for so many people; a missing price stays as it came. */
export const totalPrice = (single: Amount | null | undefined, people: number) =>
  isAsked(single) ? withoutZeroCents(accMul(single, people)) : single

export const totalPoints = (single: Amount | null | undefined, people: number) =>
  isAsked(single) ? accMul(single, people) : single

/** The points and the money of a sign-up, as they are read: "200积分", "49元". */
export const feeTexts = (points: Amount | null | undefined, price: Amount | null | undefined) => [
  ...(isAsked(points) ? [`${exactly(points)}积分`] : []),
  ...(isAsked(price) ? [`${withCents(price)}元`] : []),
]

/** What a sign-up has cost; for a refunded one, what came back. */
export function orderFees(order: ActivityOrder) {
  const isRefunded = isCode(order.status, OrderStatus.Refunded)
  const shown = (refunded: Amount | null | undefined, paid: Amount | null | undefined) =>
    isRefunded && isAsked(refunded) ? refunded : paid
  return [
    ...feeTexts(
      shown(order.hasRefundPoints, order.paymentPoints),
      shown(order.hasRefundPrice, order.paymentPrice),
    ),
    ...(isFree(order.memberActivityInfo?.registrationMethod) ? ['免费报名'] : []),
  ]
}

/** The tickets that are still good. An order may leave their number out; what came back then tells how many were returned. */
export function usableTickets({ usableNum, peopleNum, status, ...fees }: ActivityOrder) {
  if (hasAmount(usableNum)) return Number(usableNum)
  if (!isCode(status, OrderStatus.SignedUp, OrderStatus.Ended)) return 0
  const returned = Math.max(
    isAsked(fees.paymentPrice) ? numberOf(fees.hasRefundPrice) / Number(fees.paymentPrice) : 0,
    isAsked(fees.paymentPoints) ? numberOf(fees.hasRefundPoints) / Number(fees.paymentPoints) : 0,
  )
  return Math.round(numberOf(peopleNum) * (1 - returned))
}

/** What returning some tickets of an order gives back: their share of what all its people paid. */
export function refundShare({ peopleNum, paymentPoints, paymentPrice }: ActivityOrder, quantity: number) {
  const share = (paid: Amount | null | undefined) =>
    isAsked(paid) && Number(peopleNum) > 0 ? (Number(paid) * quantity) / Number(peopleNum) : 0
  return {
    points: Number(share(paymentPoints).toFixed(2)),
    price: withoutZeroCents(share(paymentPrice)),
  }
}
