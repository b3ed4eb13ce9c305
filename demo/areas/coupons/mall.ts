import { pageOf } from '../../paging'
import type { Area } from '../../routes'
import { shops } from '../../shops'
import { inDays } from '../../state/basics'
import { appliesTo, hasEnded, type CouponOffer, type HeldCoupon } from '../../state/coupons'
import type { Member } from '../../state/members'

/** A coupon counts as new for three days. */
const isNew = ({ status, createTime }: HeldCoupon) => status === '0' && createTime > inDays(-3)

/** High thresholds keep these out of the prices of the goods that other areas show. */
const OFFERS: (Pick<CouponOffer, 'id' | 'name'> & Partial<CouponOffer>)[] = [
  { id: '761', name: '冬日焕新 全场通用券', reduceAmount: 300, premiseAmount: 5999, couponType: 2 },
  { id: '762', name: '山房家居 整屋焕新券', reduceAmount: 200, premiseAmount: 2999, shopId: shops.home.id },
  { id: '763', name: '素织女装 衣橱折扣券', discount: 8.8, premiseAmount: 2999, shopId: shops.women.id },
  { id: '764', name: '声场数码 影音券', reduceAmount: 400, premiseAmount: 6999, shopId: shops.tech.id },
  { id: '765', name: '小满母婴 囤货券', reduceAmount: 150, premiseAmount: 1999, shopId: shops.kids.id },
  {
    id: '766',
    name: '晨光食集 年货折扣券',
    discount: 9,
    premiseAmount: 1599,
    shopId: shops.food.id,
    couponType: 2,
  },
  { id: '767', name: '美妆馆 满额赠旅行装', giveType: '2', premiseAmount: 1999, shopId: shops.beauty.id },
  { id: '768', name: '北岸运动 装备券', reduceAmount: 260, premiseAmount: 3599, shopId: shops.sport.id },
  { id: '769', name: '会员日 全场折扣券', discount: 9.5, premiseAmount: 8999 },
  { id: '770', name: '内部员工券', reduceAmount: 500, premiseAmount: 9999, isShow: '0' },
  {
    id: '771',
    name: '金秋大促券',
    reduceAmount: 80,
    premiseAmount: 999,
    validBeginTime: inDays(-60),
    validEndTime: inDays(-20),
  },
]

const mallCoupons: Area = ({ catalogue, coupons, members }) => {
  for (const offer of OFFERS) coupons.addOffer(offer)
  coupons.grant(members.first, '771', { createTime: inDays(-50) })
  coupons.grant(members.first, '765', { createTime: inDays(-12), status: '1', usedTime: inDays(-9) })
  coupons.grant(members.first, '769', { createTime: inDays(-6) })

  const offered = (offer: CouponOffer, user?: Member) => ({
    ...offer,
    enable: hasEnded(offer) ? '0' : '1',
    remarks: '仅限线上商城使用，每笔订单限用一张，不可抵扣运费。',
    shopInfo: offer.shopId && catalogue.shop(offer.shopId),
    couponUser: (user && coupons.copyOf(user, offer.id)) ?? null,
  })

  return {
    'GET /mallapi/couponinfo/page': ({ query, user }) =>
      pageOf(
        coupons.offers
          .filter(({ shopId }) => !query.shopId || shopId === query.shopId)
          .filter(
            (offer) =>
              !query.spuId ||
              (offer.isShow !== '0' && !hasEnded(offer) && appliesTo(offer, catalogue.get(query.spuId))),
          )
          .map((offer) => offered(offer, user)),
        query,
      ),

    'GET /mallapi/couponinfo/:id': ({ params, user }) => offered(coupons.offer(params.id), user),

    'POST /mallapi/couponuser': ({ member, body }) => coupons.take(member(), body.couponId),

    'GET /mallapi/couponuser/page': ({ member, query }) => {
      const matches = (coupon: HeldCoupon) =>
        query.status === '-1' ? isNew(coupon) : !query.status || coupon.status === query.status
      return pageOf(coupons.of(member()).filter(matches), { ...query, searchCount: 'true' })
    },
  }
}

export default mallCoupons
