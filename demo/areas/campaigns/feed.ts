import { readFileSync } from 'node:fs'
import type { ReturnVisit } from '@/api/adverts'
import type { MixedFeedItem } from '@/api/records/feed'
import { microPage, pictured } from '../../design/entries'
import { pageOf } from '../../paging'
import type { Area } from '../../routes'
import { shops, type ShopKey } from '../../shops'
import { isForPoints } from '../../state/goods'
import type { Member } from '../../state/members'

const VIDEO = 'campaign/season.mp4'
const FEED_GOODS = 42

const shopItem = (shop: ShopKey) => ({
  id: shops[shop].id,
  name: shops[shop].name,
  shopLogo: pictured(`fronts/${shop}`),
})

const liveItem = (shop: ShopKey): MixedFeedItem => ({
  type: 2,
  shopLogo: pictured(`fronts/${shop}`),
  liveInfo: {
    roomid: shops[shop].id,
    name: `${shops[shop].name}直播间`,
    coverImg: pictured(`campaign/room/${shop}-0`),
  },
})

/** The mixed feed, the recommendations for a user, and the page for one who returns. */
const feed: Area = ({ catalogue, coupons, points, prices, uploads }) => {
  uploads.set(VIDEO, { type: 'video/mp4', data: readFileSync('demo/areas/campaigns/season.mp4') })
  const welcomeBack = [
    coupons.addOffer({ id: '753', name: '老朋友回归券', reduceAmount: 20, premiseAmount: 199, isShow: '0' }),
    coupons.addOffer({ id: '754', name: '回归专享折扣券', discount: 8.5, premiseAmount: 399, isShow: '0' }),
  ]

  /** Goods in stock, sorted by name, which mixes the shops. */
  const suggested = (user?: Member) =>
    catalogue
      .listed()
      .filter(({ inventoryState }) => !inventoryState)
      .sort((a, b) => a.name.localeCompare(b.name))
      .map((goods) => prices.priced(goods, user))
  const goodsItems = (user?: Member) =>
    suggested(user).map((goodsInfo): MixedFeedItem => ({ type: 1, goodsInfo }))

  function otherItems(): MixedFeedItem[] {
    const goodsCategories = catalogue.categories
      .filter(({ parentId }) => parentId === '0')
      .slice(0, 3)
      .map(({ id, name, picUrl }) => ({ id, name, levelName: name, picUrl, hierarchy: '1' }))
    return [
      liveItem('beauty'),
      { type: 4, goodsCategories },
      { type: 3, ...shopItem('women'), url: pictured('posters/women') },
      {
        type: 5,
        ...shopItem('beauty'),
        url: `/pictures/${VIDEO}`,
        videoWidth: 360,
        videoHeight: 540,
        videoTime: 2,
        likeNum: 326,
      },
      { type: 6, url: pictured('posters/food'), linkUrl: microPage(2005) },
      liveItem('sport'),
      { type: 3, ...shopItem('home'), url: pictured('posters/home') },
    ]
  }

  return {
    'GET /mallapi/product/page': ({ query, user }) => {
      const items = goodsItems(user).slice(0, FEED_GOODS)
      otherItems().forEach((item, index) => items.splice(2 + 5 * index, 0, item))
      return pageOf(items, query)
    },

    'GET /mallapi/recommendspu/getRecSpuCodeByUserId': ({ query, user }) =>
      suggested(user).slice(0, Number(query.count)),

    'GET /mallapi/backflow': ({ user }): ReturnVisit => ({
      couponStyle: [pictured('campaign/welcome-back'), '#c2372b'],
      couponInfos: welcomeBack,
      productSuggestVos: goodsItems(user).slice(-2),
      pointBalance: user ? points.balance(user) : 0,
      pointGoodsSpu: catalogue.goods.filter(isForPoints),
    }),
  }
}

export default feed
