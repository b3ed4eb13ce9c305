import type { CouponInfo } from '@/api/records/coupon'
import { dateText } from '@/utils/date'
import { isOn } from '@/utils/values'
import { plainAmount, type CouponFace } from './face'

/* The texts on a coupon of the online mall. */

type Described = Partial<CouponInfo>

const KINDS: Record<string, string | undefined> = { 1: '代金券', 2: '折扣券' }

const SCOPES: Record<string, string | undefined> = {
  1: '全部商品可用',
  2: '指定商品可用',
  3: '指定商品不可用',
  4: '指定商品可用',
}

export const kindOf = ({ type }: Described) => KINDS[String(type)]
export const scopeOf = ({ suitType }: Described) => SCOPES[String(suitType)]
/** What an order must come to. */
export const thresholdOf = ({ premiseAmount }: Pick<Described, 'premiseAmount'>) =>
  plainAmount(premiseAmount) > 0 ? `订单满${plainAmount(premiseAmount)}元可使用` : '无门槛'
export const isGift = ({ giveType }: Described) => Number(giveType) === 2
export const isDiscount = ({ type }: Described) => Number(type) === 2

export function mallCouponFace(coupon: Described): CouponFace {
  const rate = plainAmount(coupon.discount)
  // A gift may come without a rate, and 0折 would be free.
  if (isDiscount(coupon) && (rate || !isGift(coupon))) return { figure: rate, unit: '折' }
  return isGift(coupon)
    ? { figure: '满赠', isText: true }
    : { figure: plainAmount(coupon.reduceAmount), unit: '元' }
}

export function validityOf({ expireType, validDays, validBeginTime, validEndTime }: Described) {
  if (isOn(expireType)) return `领取后${validDays ?? 0}天有效`
  const end = dateText(validEndTime)
  return end && `${dateText(validBeginTime)}至${end}`
}
