import type { Advert } from '@/api/adverts'
import type { RecommendedCoupon } from '@/api/coupons'
import { block, head, microPage, page, paragraphs, pictured } from '../../design/entries'
import type { Area } from '../../routes'
import { priceText } from '../../state/basics'

const banner = (name: string, linkUrl: string): Advert => ({
  type: 1,
  imgUrl: pictured(`user/adverts/${name}`),
  linkUrl,
})

const PROFILE = banner('profile', '/pages/perfect/user-info/index')
const POINTS_MALL = banner('points-mall', '/pages/user/user-integral-shop/index')
const SEASON = banner('season', microPage(2009))

const rights = page(2401, '会员权益', [
  head('会员权益', '#3b2d22'),
  block('imageComponent', { imageUrl: pictured('user/adverts/rights'), height: 98 }),
  ...paragraphs(
    ['购物积分', '线上线下同积分，每消费 1 元得 1 分', '/pages/user/user-points-record/index'],
    ['积分兑礼', '好物与优惠券每月上新', '/pages/user/user-integral-shop/index'],
    ['免费停车', '金卡及以上会员每天免费停车一小时'],
    ['完善资料', '补全资料最高可得 600 积分', '/pages/perfect/user-info/index'],
  ),
])

const signRules = page(2402, '签到规则', [
  head('签到规则', '#3b2d22'),
  ...paragraphs(
    ['每天一次', '每个自然日可签到一次，积分即时到账'],
    ['连续签到', '连续签到奖励递增，中断后从第一天重新开始'],
    ['积分有效期', '当年获得的积分于次年 12 月 31 日清零'],
    ['我的签到记录', '查看每一天获得的积分', '/pages/signrecord/signrecord-list/index'],
  ),
])

/** What the personal tab asks besides the counts of other areas, and the adverts and designed pages of the user centre. */
const area: Area = ({ bargains, catalogue, content, coupons, flashSales, members }) => {
  content.pages.push(rights, signRules)
  content.addAdverts('USER_CENTER', PROFILE, POINTS_MALL, SEASON)
  content.addAdverts('USER_SCORE', POINTS_MALL, PROFILE)
  content.addAdverts('USER_POINT', { ...POINTS_MALL, imgUrl: pictured('user/tall-adverts/points-mall') })
  content.addAdverts('INTEGRAL_SHOP', banner('exchange', ''))
  for (const [placement, name, linkUrl] of [
    ['SHARE_USER_CENTER', '来青禾悦选，做我们的会员', '/pages/home/index'],
    ['SHARE_SIGNRECORD_INFO', '每天签到，积分兑好礼', '/pages/signrecord/signrecord-info/index'],
  ]) {
    content.addAdverts(placement, { name, linkUrl, imgUrl: pictured('banners/new-year') })
  }

  const pictureOf = (skuId: string) => catalogue.sku(skuId).goods.picUrls[0]
  const flashSale = (): Advert => ({
    type: 2,
    imgUrl: pictured('user/backgrounds/flash-sale'),
    seckillInfos: flashSales.items.slice(3, 9).map(({ id, skuId, price }) => ({
      id,
      picUrl: pictureOf(skuId),
      originalPrice: catalogue.sku(skuId).sku.salesPrice,
      seckillPrice: priceText(price),
    })),
  })
  const bargain = (): Advert => ({
    type: 3,
    imgUrl: pictured('user/backgrounds/bargain'),
    bargainInfos: bargains.items.slice(0, 6).map(({ id, skuId, needPeopleNum }) => ({
      id,
      picUrl: pictureOf(skuId),
      needPeopleNum,
    })),
  })

  return {
    // A campaign hides the pictures, so each kind goes to other viewers: new members get the bargains.
    'GET /mallapi/advertisementinfo/list?bigClass=USER_CENTER': ({ user }) => {
      const pictures = content.advertsAt('USER_CENTER')
      if (!user || user === members.first) return pictures
      return [...pictures, user === members.second ? flashSale() : bargain()]
    },

    'GET /mallapi/pushnotificationconfig/getWxTemplateIdsByType': () => [],

    'GET /mallapi/userinfo/ma/erpOpenIdBind': ({ member }) => member() && null,

    'GET /mallapi/couponuser/recommended-coupons': ({ member }): RecommendedCoupon | undefined => {
      const coupon = coupons.usable(member()).find(({ reduceAmount }) => reduceAmount)
      return (
        coupon && {
          type: 1,
          couponId: coupon.couponId,
          couponName: coupon.couponName,
          usageDesc: coupon.premiseAmount ? `满${coupon.premiseAmount}元可用` : '无门槛',
          discount: coupon.reduceAmount,
        }
      )
    },
  }
}

export default area
