import type { Area } from '../routes'
import { perMember } from '../state/basics'
import { dayEnd, dayStart, type HeldStoreCoupon } from '../state/store-coupons'

/** The store coupons that members are told of, by the occasion on which they get them. */
const gifts: Record<string, HeldStoreCoupon> = {
  1: {
    couponNo: 'CN20260001',
    couponName: '满 200 减 30 餐饮券',
    status: '01',
    amount: 30,
    condAmount: 200,
    marketCategory: '04',
  },
  2: {
    couponNo: 'CN20260002',
    couponName: '两小时免费停车券',
    status: '02',
    useType: '09',
    facevalue: 2,
    facemode: '3',
  },
  3: {
    couponNo: 'CN20260003',
    couponName: '美妆馆新客礼券',
    status: '08',
    amount: 50,
    marketCategory: '02',
    activeDesc: '请先到 1F 美妆馆服务台激活',
  },
}

const AFTER_PAYMENT = '2'
/** The result of a member's first purchases has a reward pop-up, which would cover the notice. */
const WITH_POP_UP = 2

const marketing: Area = ({ members, orders, storeCoupons }) => {
  const validity = { effDate: dayStart(-2), expDate: dayEnd(35) }
  for (const gift of Object.values(gifts)) storeCoupons.issue(members.first, { ...gift, ...validity })

  const purchases = perMember(() => new Set<string>())
  orders.onPaid((order, member) => void purchases(member).add(order.orderMainId))

  return {
    'GET /mallapi/scenefeed/pop': ({ user, query: { triggerType } }) => {
      if (!user || (triggerType === AFTER_PAYMENT && purchases(user).size <= WITH_POP_UP)) return undefined
      return gifts[triggerType] && { ...gifts[triggerType], ...validity }
    },
  }
}

export default marketing
