import type { Amount } from '@/api/records/result'
import { UseType, type CouponEvent, type OfflineCoupon } from '@/api/records/store-coupon'
import { accMul, exactly } from '@/utils/money'
import { numberOf } from '@/utils/values'

/** A coupon's value as it is printed: "￥" 50, 8.5 "折", 2 "小时". */
export interface CouponFace {
  sign?: string
  figure: Amount
  unit?: string
  /** The value is words, not a number. */
  isText?: boolean
}

export const faceText = ({ sign = '', figure, unit = '' }: CouponFace) => `${sign}${figure}${unit}`

/** Without trailing zeros: "50.00" is 50. */
export const plainAmount = (amount: Amount | null | undefined) => numberOf(exactly(amount))

const rateFace = (rate?: Amount): CouponFace => ({ figure: accMul(rate, 10), unit: '折' })

/** A gift coupon may name its gift instead of a value. */
export const namesGift = ({ useType, showValue }: Pick<OfflineCoupon, 'useType' | 'showValue'>) =>
  useType === UseType.Gift && showValue === 'N'

const PARKING_UNITS: Record<string, string> = { 2: '元', 3: '小时' }

/** The value of a store coupon that a member holds; nothing when it has none. */
export function storeCouponFace(coupon: OfflineCoupon): CouponFace | undefined {
  const { useType, facemode = '' } = coupon
  if (namesGift(coupon)) return { figure: coupon.typeDesc ?? '', isText: true }

  const [amount, facevalue] = [plainAmount(coupon.amount), plainAmount(coupon.facevalue)]
  const figure = amount || facevalue
  if (!figure) return undefined
  if (useType === UseType.Parking) return { figure: facevalue || amount, unit: PARKING_UNITS[facemode] }
  if (useType === UseType.Discount) return rateFace(figure)
  return { figure, unit: useType === UseType.Points ? '积分' : '元' }
}

/** The same amount of money with its sign in front: "￥" 50 for 50 "元". */
export const withSign = (face: CouponFace | undefined): CouponFace | undefined =>
  face?.unit === '元' ? { sign: '￥', figure: face.figure } : face

/** The value of the coupon that an activity or an order hands out. */
export const offerFace = ({ useType, faceValue }: Pick<CouponEvent, 'useType' | 'faceValue'>): CouponFace =>
  useType === UseType.Discount ? rateFace(faceValue) : { sign: '￥', figure: plainAmount(faceValue) }

/** Parking hours, packages and gifts may have no value in yuan. They are not worth ￥0. */
export const hasValue = ({ figure, isText }: CouponFace) => Boolean(isText || Number(figure))

/** As `offerFace`, but a gift coupon that hides its value names the gift. */
export const offerOrGiftFace = (event: CouponEvent): CouponFace =>
  namesGift(event) ? { figure: event.typeDesc ?? '', isText: true } : offerFace(event)
