import type { Area } from '../routes'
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

const marketing: Area = ({ members, storeCoupons }) => {
  const validity = { effDate: dayStart(-2), expDate: dayEnd(35) }
  for (const gift of Object.values(gifts)) storeCoupons.issue(members.first, { ...gift, ...validity })

  return {
    'GET /mallapi/scenefeed/pop': ({ user, query: { triggerType } }) =>
      user && gifts[triggerType] && { ...gifts[triggerType], ...validity },
  }
}

export default marketing
