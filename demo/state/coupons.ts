import { refuse } from '../protocol'
import { idsAfter, inDays, perMember, timeText, yuan } from './basics'
import type { DemoGoods } from './goods'
import type { Member } from './members'

/** A mall coupon on offer. */
export interface CouponOffer {
  id: string
  name: string
  /** "1" takes `reduceAmount` off; "2" charges `discount` tenths of the price. */
  type: '1' | '2'
  reduceAmount?: number
  discount?: number
  premiseAmount: number
  /** "1" all goods, "2" and "4" only `spuIds`, "3" all but those. */
  suitType: '1' | '2' | '3' | '4'
  spuIds: string[]
  /** "1" valid in all shops, otherwise only in `shopId`. */
  rangeType: string
  shopId?: string
  /** "1" valid for `validDays` after it is taken, "2" between the two times. */
  expireType: '1' | '2'
  validDays?: number
  validBeginTime?: string
  validEndTime?: string
  /** "1" a sum off, "2" a gift. */
  giveType: '1' | '2'
  /** 1: for the online shop only. */
  couponType: number
  /** "1": shown to shoppers. Other offers reach a member only as a gift. */
  isShow: '0' | '1'
  stock: number
}

export const CouponStatus = { Usable: '0', Used: '1', Expired: '2' } as const

/** A member's copy of an offer, under its own `id`. */
export interface HeldCoupon extends CouponOffer {
  couponId: string
  couponName: string
  status: (typeof CouponStatus)[keyof typeof CouponStatus]
  createTime: string
  validEndTime: string
  usedTime?: string
}

export function appliesTo({ rangeType, shopId, suitType, spuIds }: CouponOffer, goods: DemoGoods) {
  if (rangeType !== '1' && shopId !== goods.shopId) return false
  return suitType === '1' || spuIds.includes(goods.id) === (suitType !== '3')
}

/** What a coupon takes off the amount of the goods it applies to; zero below its threshold. */
export function reductionOf(
  { type, premiseAmount, reduceAmount = 0, discount = 10 }: CouponOffer,
  amount: number,
) {
  if (amount < premiseAmount) return 0
  return type === '1' ? Math.min(reduceAmount, amount) : yuan((amount * (10 - discount)) / 10)
}

export const hasEnded = ({ validEndTime }: CouponOffer) => !!validEndTime && validEndTime < timeText()

/** The mall's coupons: what is on offer, and what each member holds. */
export function createCoupons() {
  const offers: CouponOffer[] = []
  const held = perMember<HeldCoupon[]>(() => [])
  const nextId = idsAfter(1901000000000000000n)

  const offer = (id: unknown) => offers.find((each) => each.id === String(id)) ?? refuse('优惠券不存在')

  /** All that the member holds, newest first, with the expired ones marked. */
  function of(member: Member) {
    for (const coupon of held(member)) {
      if (coupon.status === CouponStatus.Usable && hasEnded(coupon)) coupon.status = CouponStatus.Expired
    }
    return held(member)
  }

  const usable = (member: Member) => of(member).filter(({ status }) => status === CouponStatus.Usable)

  /** The member's usable copy of an offer. */
  const copyOf = (member: Member, couponId: unknown) =>
    usable(member).find((coupon) => coupon.couponId === String(couponId))

  const getUsable = (member: Member, id: string) =>
    usable(member).find((coupon) => coupon.id === id) ?? refuse('优惠券已使用或已过期')

  /** Hands a copy out without any check, as a prize or a seed. */
  function grant(member: Member, couponId: unknown, fields: Partial<HeldCoupon> = {}) {
    const source = offer(couponId)
    const coupon: HeldCoupon = {
      ...source,
      id: nextId(),
      couponId: source.id,
      couponName: source.name,
      status: CouponStatus.Usable,
      createTime: timeText(),
      validBeginTime: source.validBeginTime ?? timeText(),
      validEndTime: source.validEndTime ?? inDays(source.validDays ?? 0),
      ...fields,
    }
    held(member).unshift(coupon)
    return coupon
  }

  return {
    offers,
    offer,
    of,
    usable,
    copyOf,
    getUsable,
    grant,

    /** The offers that can be taken now. */
    open: () => offers.filter((each) => each.isShow === '1' && each.stock > 0 && !hasEnded(each)),

    /** By default a cash coupon for all goods of all shops, valid for 30 days. */
    addOffer(fields: Pick<CouponOffer, 'id' | 'name'> & Partial<CouponOffer>) {
      if (offers.some(({ id }) => id === fields.id)) throw new Error(`Two coupons have the id ${fields.id}`)
      const added: CouponOffer = {
        type: fields.discount ? '2' : '1',
        premiseAmount: 0,
        suitType: fields.spuIds ? '2' : '1',
        spuIds: [],
        rangeType: fields.shopId ? '2' : '1',
        expireType: fields.validEndTime ? '2' : '1',
        validDays: 30,
        giveType: '1',
        couponType: 1,
        isShow: '1',
        stock: 1000,
        ...fields,
      }
      offers.push(added)
      return added
    },

    /** A member holds one usable copy of an offer at a time. */
    take(member: Member, couponId: unknown) {
      const source = offer(couponId)
      if (hasEnded(source)) refuse('优惠券已过期')
      if (copyOf(member, couponId)) refuse('您已领取过该优惠券')
      if (source.stock < 1) refuse('优惠券已领完')
      source.stock--
      return grant(member, couponId)
    },

    use(member: Member, id: string) {
      Object.assign(getUsable(member, id), { status: CouponStatus.Used, usedTime: timeText() })
    },

    giveBack(member: Member, id: string) {
      const coupon = held(member).find((each) => each.id === id)
      if (coupon) Object.assign(coupon, { status: CouponStatus.Usable, usedTime: undefined })
    },
  }
}

export type Coupons = ReturnType<typeof createCoupons>
