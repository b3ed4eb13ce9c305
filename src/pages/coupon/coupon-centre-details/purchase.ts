import type { Amount } from '@/api/records/result'
import { EventType, type CouponEvent } from '@/api/records/store-coupon'
import type { CouponCharge } from '@/api/store-coupons'
import { lesserOf } from '@/components/checkout/deductions'
import { isPriced, OPEN, typeOf } from '@/components/coupons/events'
import { plainAmount } from '@/components/coupons/face'
import { accMul, difference, exactYuan, toCents, type Money } from '@/utils/money'
import { numberOf, UNKNOWN } from '@/utils/values'

const NO_LIMIT = 1000

export const moneyText = (amount: number) => (amount ? amount.toFixed(2) : '0')

export function limitOf({ custRestNum, status }: CouponEvent) {
  const rest = Math.max(0, numberOf(custRestNum))
  return rest || (status === OPEN ? NO_LIMIT : 0)
}

/** The quantity after a load: between 1 and the limit, or 0 when nothing can be had. */
export const fitQuantity = (quantity: number, event: CouponEvent) =>
  Math.min(Math.max(1, quantity), limitOf(event))

/** The chosen gift-card amount after a load. The cards may have been used elsewhere since, so it may be too high. */
export const fitGiftPrice = (amount: Amount, { enableGiftCard, giftCardBalance }: CouponEvent) =>
  enableGiftCard === 'Y' ? lesserOf(amount, giftCardBalance) : 0

/** The filled share of the progress bar in per cent, and the text beside it. */
export function stockOf(event: CouponEvent) {
  const [grabbed, today, rest, total] = [
    event.grabbedNum,
    event.restNumDay,
    event.restNum,
    event.totalNum,
  ].map(numberOf)
  const whole = today ? today + grabbed : total
  const left = today || rest
  return {
    percent: whole ? (grabbed / whole) * 100 : grabbed && 10,
    text: left ? `剩余${left}` : `已领券${grabbed}`,
  }
}

export function unitPriceText(event: CouponEvent) {
  if (!isPriced(event)) return UNKNOWN
  const [cash, points] = [plainAmount(event.cash), plainAmount(event.points)]
  if (typeOf(event) === EventType.Points) return `${points}积分`
  return typeOf(event) === EventType.PointsAndCash
    ? `${exactYuan(cash, '￥')}+${points}积分`
    : exactYuan(cash, '￥')
}

export function dueText(event: CouponEvent, quantity: number) {
  const [cash, points] = [moneyText(accMul(event.cash, quantity)), accMul(event.points, quantity)]
  const texts: Record<number, string | undefined> = {
    [EventType.Cash]: `${cash}元`,
    [EventType.Points]: `${points}积分`,
    [EventType.PointsAndCash]: `${exactYuan(cash, '￥')}+${points}积分`,
  }
  return texts[typeOf(event)]
}

/** The figures of the submit request. `amount` is negative when the gift card would pay more than is due. */
export function chargeOf({ cash, points }: CouponEvent, num: number, giftPrice: Money): CouponCharge {
  const charge = { num, points: accMul(points, num), amount: accMul(cash, num) }
  const giftCardAmount = numberOf(giftPrice)
  if (giftCardAmount <= 0) return charge
  return { ...charge, giftCardAmount, amount: toCents(difference(charge.amount, giftCardAmount)) }
}
