import type { Advert, Placement } from '@/api/adverts'
import type { OfflineCoupon } from '@/api/records/coupon'
import { goods } from '../goods'
import type { Area } from '../store'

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
const VALID = { effDate: '2026-12-01 10:00:00', expDate: '2027-01-31 22:00:00' }

const adverts: Partial<Record<Placement, Advert>> = {
  WECHAT_MOMENTS: { imgUrl: '/pictures/banners/new-year.png' },
  /** Once a day. */
  OPEN_ADV: {
    imgUrl: '/pictures/dressing/open-screen.png',
    linkUrl: '/pages/micro-page/index?id=2009',
    bgColor: '#5b2c39',
    showMinutes: 2,
    intervalNumber: 1,
    intervalTime: 24,
  },
}

export const marketing: Area = () => ({
  'GET /mallapi/scenefeed/pop': ({ user, query }) =>
    user && gifts[query.triggerType] ? { ...gifts[query.triggerType], ...VALID } : null,

  'GET /mallapi/advertisementinfo/detail': ({ query }) => adverts[query.bigClass as Placement] ?? null,

  /** What its own shop has first. */
  'GET /mallapi/ar/getRecommendList': ({ query }) => {
    const about = goods.find(({ id }) => id === query.itemId)
    const others = goods.filter((item) => item !== about)
    const near = others.filter(({ shop }) => shop === about?.shop)
    return [...near, ...others.filter((item) => !near.includes(item))].slice(
      0,
      Number(query.returnCount) || 20,
    )
  },
})
