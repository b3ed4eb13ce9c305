import { pictured } from '../../design/entries'
import { SEASON } from '../../design/links'
import { describe, ENSURES } from '../../merchandise/description'
import { StoreResponse, type Area } from '../../routes'
import { yuan } from '../../state/basics'
import { appliesTo } from '../../state/coupons'
import { FavouriteType } from '../../state/favourites'
import { isForPoints, isGiftCard, type DemoGoods } from '../../state/goods'
import type { Member } from '../../state/members'

const REMINDER = '3'
const PAGE_ONLY_COUPONS = ['711', '712']
const RANKED_PLACES = 3
/** The part of a goods item's markdown that is shown as a reduction of its own. */
const OWN_REDUCTIONS: Record<string, number | undefined> = { 5001: 9.75 }

const detail: Area = ({ catalogue, coupons, favourites, footprints, members, prices }) => {
  /** The goods page's estimate starts from the list price. */
  function estimateOf(goods: DemoGoods, estimate: ReturnType<typeof prices.estimate>) {
    const discountPrice = OWN_REDUCTIONS[goods.id] ?? 0
    const promotionsDiscountPrice = yuan(Number(estimate.promotionsDiscountPrice) - discountPrice)
    return { ...estimate, price: estimate.originalPrice, promotionsDiscountPrice, discountPrice }
  }

  function offersFor(goods: DemoGoods, user?: Member) {
    if (isForPoints(goods) || isGiftCard(goods)) return []
    return [...PAGE_ONLY_COUPONS.map(coupons.offer), ...coupons.open()]
      .filter((offer) => appliesTo(offer, goods))
      .map((offer) => ({
        ...offer,
        isShow: '1',
        shopInfo: offer.shopId && catalogue.shop(offer.shopId),
        couponUser: user && coupons.copyOf(user, offer.id),
      }))
  }

  function rankOf(goods: DemoGoods) {
    const rivals = catalogue.listed().filter(({ categoryThird }) => categoryThird === goods.categoryThird)
    const rank = rivals.sort((a, b) => b.saleNum - a.saleNum).indexOf(goods) + 1
    return goods.categoryThird && rank <= RANKED_PLACES ? rank : 0
  }

  /** How many recommendations each viewer has got since opening a goods item. The request has no page number. */
  const recommended = new Map<string, number>()
  const visitOf = (goods: DemoGoods, user?: Member) => `${user?.id} ${goods.id}`

  return {
    'GET /mallapi/goodsspu/getGoodsById': ({ query, user }) => {
      const goods = catalogue.find(query.id)
      if (!goods) return new StoreResponse(500, { code: 1, msg: '商品不存在或已下架' })
      if (user) footprints.add(user, goods.id)
      recommended.set(visitOf(goods, user), 0)
      const priced = prices.priced(goods, user)
      return {
        ...describe(goods, catalogue.goods),
        ...priced,
        estimatedPriceVo: estimateOf(goods, priced.estimatedPriceVo),
        listCouponInfo: offersFor(goods, user),
        rankNum: rankOf(goods),
        collectId: favourites.find(user, FavouriteType.Goods, goods.id)?.id,
        registerCollectId: favourites.find(user, REMINDER, goods.id)?.id,
      }
    },

    'GET /mallapi/goodsspuspec/tree': ({ query }) => catalogue.get(query.spuId).specTree,

    'GET /mallapi/ensuregoods/listEnsureBySpuId': ({ query }) =>
      isGiftCard(catalogue.get(query.spuId)) ? [] : ENSURES,

    'GET /mallapi/goodsspu/recommendations': ({ query, user }) => {
      const about = catalogue.get(query.id)
      const others = catalogue.listed().filter((goods) => goods.shop === about.shop && goods !== about)
      return others.slice(0, 13).map((goods) => prices.priced(goods, user))
    },

    /** Goods of the same shop come first. A goods page's feed goes on where it stopped, and ends. */
    'GET /mallapi/ar/getRecommendList': ({ query, user }) => {
      const about = catalogue.find(query.itemId)
      const start = about && recommended.get(visitOf(about, user))
      const count = Number(query.returnCount) || 20
      if (about && start !== undefined) recommended.set(visitOf(about, user), start + count)
      return catalogue
        .listed()
        .filter((goods) => goods !== about)
        .sort((a, b) => Number(b.shop === about?.shop) - Number(a.shop === about?.shop))
        .slice(start)
        .slice(0, count)
        .map((goods) => prices.priced(goods, user))
    },

    /** The red packet covers the top of every goods page, so only one member gets it. */
    'GET /mallapi/advertisementinfo/actpop': ({ user }) =>
      user === members.second ? { imgUrl: pictured('marks/red-packet'), linkUrl: SEASON } : null,

    'POST /mallapi/ar/dataController': () => true,
  }
}

export default detail
