import type { OfflineCoupon } from '@/api/records/coupon'
import type { Area } from '../routes'
import { inDays } from '../state/basics'

/** The store coupons that members are told of, by the occasion on which they get them. */
const gifts: Record<string, OfflineCoupon> = {
  1: { couponNo: 'CN20260001', couponName: '满 200 减 30 餐饮券', status: '01' },
  2: { couponNo: 'CN20260002', couponName: '两小时免费停车券', status: '02' },
  3: {
    couponNo: 'CN20260003',
    couponName: '美妆馆新客礼券',
    status: '08',
    activeDesc: '请先到 1F 美妆馆服务台激活',
  },
}

const marketing: Area = ({ catalogue, members, prices, storeCoupons }) => {
  const validity = { effDate: inDays(-2), expDate: inDays(35) }
  storeCoupons.of(members.first).push(...Object.values(gifts).map((gift) => ({ ...gift, ...validity })))

  return {
    'GET /mallapi/scenefeed/pop': ({ user, query }) =>
      user && gifts[query.triggerType] && { ...gifts[query.triggerType], ...validity },

    /** Goods of the same shop come first. */
    'GET /mallapi/ar/getRecommendList': ({ query, user }) => {
      const about = catalogue.find(query.itemId)
      return catalogue
        .listed()
        .filter((goods) => goods !== about)
        .sort((a, b) => Number(b.shop === about?.shop) - Number(a.shop === about?.shop))
        .slice(0, Number(query.returnCount) || 20)
        .map((goods) => prices.priced(goods, user))
    },
  }
}

export default marketing
