import type { ShopDynamic, ShopInfo } from '@/api/shops'
import { BOUTIQUE, brandIdOf, brandOfShop, brandPicture, CLOSED, STATIONER } from '../../brands'
import { pictured } from '../../design/entries'
import { SEASON } from '../../design/links'
import { shopDesigns } from '../../design/shop-homes'
import { pageOf } from '../../paging'
import type { Area } from '../../routes'
import { shops } from '../../shops'
import { inDays } from '../../state/basics'
import { FavouriteType } from '../../state/favourites'

const { beauty, sport } = shops

const COUNTER_COUPONS: [shopId: string, amount: number, threshold: number][] = [
  [beauty.id, 10, 0],
  [beauty.id, 30, 299],
  [beauty.id, 150, 999],
  [BOUTIQUE, 20, 0],
  [BOUTIQUE, 50, 300],
  [sport.id, 80, 500],
]

const POSTS = [
  ['上新', '本周新品已经到柜，欢迎来试。'],
  ['活动', '周六下午两点，专柜老师的小课堂开讲，会员可以带一位朋友。'],
  ['好物', '这几件是店员自己回购最多的，放心入手。'],
  ['公告', '节日期间营业到 22:30，线上订单照常发货。'],
]
const PICTURE_COUNTS = [3, 1, 4, 0, 2]
const POST_COUNT = 13

/** A shop's record, design and posts, the coupons of its counter, and the buttons that float over all shops. */
const homes: Area = ({ catalogue, content, favourites, giftCards, members, storeCoupons }) => {
  const floating = { width: 46, height: 46, rightSpacing: 10 }
  content.themeStyles.shopSetting = {
    showPop: 1,
    navButtons: [{ ...floating, bottomSpacing: 156, imageUrl: pictured('brands/season'), pageUrl: SEASON }],
    cusService: { ...floating, bottomSpacing: 100, imageUrl: pictured('brands/service'), show: 1 },
  }

  COUNTER_COUPONS.forEach(([tenantCode, amount, condAmount], index) => {
    const couponName = `${brandOfShop(tenantCode)!.name} 品牌券`
    storeCoupons.addEvent({
      eventId: String(5801 + index),
      positions: ['04'],
      gives: [{ couponName, amount, condAmount, tenantCode }],
    })
  })

  for (const faceValue of [300, 88]) {
    giftCards.issue(members.first, faceValue, {
      cdtName: '兰山居茶礼卡',
      cabinetGroup: BOUTIQUE,
      imgUrl: brandPicture('card', BOUTIQUE),
    })
  }

  function postsOf(shopId: string): ShopDynamic[] {
    const pictures = catalogue.goods
      .filter((goods) => goods.shopId === shopId)
      .flatMap(({ picUrls }) => picUrls[0])
    const count = [beauty.id, STATIONER].includes(shopId) ? POST_COUNT : Math.min(pictures.length, 3)
    return Array.from({ length: count }, (_, index) => {
      const [dyLabel, dyExplain] = POSTS[index % POSTS.length]
      const picUrlsList = [...pictures, ...pictures]
        .slice(index % pictures.length)
        .slice(0, PICTURE_COUNTS[index % PICTURE_COUNTS.length])
      return { id: `${shopId}${index}`, createTime: inDays(-1 - 4 * index), dyLabel, dyExplain, picUrlsList }
    })
  }

  return {
    'GET /mallapi/shopinfo/:id': ({ params: { id }, user }): ShopInfo | null => {
      const shop = catalogue.shops.find((each) => each.id === id)
      if (!shop) return null
      const collectId = favourites.find(user, FavouriteType.Shop, id)?.id
      const followers = members.all.filter((member) => favourites.find(member, FavouriteType.Shop, id))
      return {
        ...shop,
        ...(id === beauty.id && { wxworkQrcode: pictured('marks/fans-code') }),
        imgUrl: brandPicture('logo', id),
        headImg: brandPicture('head', id),
        brand: shop.name.split(' ')[0],
        brandId: brandIdOf(id),
        cabinetGroup: id,
        selfSupport: Number(id) % 2,
        enable: id === CLOSED ? '0' : '1',
        collectId,
        collectCount: (id === beauty.id ? 1286 : (Number(id) * 37) % 330) + followers.length,
      }
    },

    'GET /mallapi/pagedevise?pageType=2': ({ query }) => shopDesigns[query.shopId] ?? null,

    'GET /mallapi/shopdynamic/getShopDynamic': ({ query }) => pageOf(postsOf(query.shopId), query).records,
  }
}

export default homes
