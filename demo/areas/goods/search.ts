import { randomUUID } from 'node:crypto'
import type { SearchResult } from '@/api/records/search'
import { floorOf, pictured } from '../../design/entries'
import { SEASON } from '../../design/links'
import { brandOf } from '../../merchandise/brands'
import { kindOf, kindsOf } from '../../merchandise/kinds'
import { pageOf } from '../../paging'
import { looks } from '../../pictures/looks'
import { refuse } from '../../protocol'
import type { Area, Asked } from '../../routes'
import { shops, type ShopKey } from '../../shops'
import { appliesTo } from '../../state/coupons'
import { sortGoods, type DemoGoods } from '../../state/goods'

type Query = Asked['query']

const HINTS = ['赣南脐橙', '羊绒围巾', '轻量跑鞋', '挂耳咖啡', '降噪耳机']
const HOT_WORDS = ['礼盒', '口红', '青禾美妆馆', '羊毛大衣', ...HINTS]
const REASONS = ['搜不到想要的商品', '结果与关键词无关', '排序不合理', '商品信息有误', '其他']

const NAVIGATION = [
  { words: '青禾手记', art: 'open-book', url: 'pages/article/article-list/index' },
  { words: '青禾客服', art: 'headphone', url: 'CustomerService' },
  { words: '青禾美妆馆专柜导览', art: 'department-store', url: floorOf('beauty').slice(1) },
]
const PAGES = [
  { id: '2008', pageName: '青禾百货楼层导览' },
  { id: '2009', pageName: '新年礼遇季' },
]

/** Every letter of the word occurs in the goods' name or kind, or the word names its category or shop. */
function matches(goods: DemoGoods, word = '') {
  const letters = [...word.replaceAll(' ', '').toLowerCase()]
  const text = (goods.name + kindOf(goods)).toLowerCase()
  return (
    letters.every((letter) => text.includes(letter)) ||
    `${goods.categoryName} ${goods.shopName}`.includes(word)
  )
}

function sorted(goods: DemoGoods[], query: Query) {
  const column = query['sortList[0].columns']
  const isAscending = column ? query['sortList[0].sortType'] === '1' : Boolean(query.ascs)
  return sortGoods(goods, column || query.ascs || query.descs, isAscending)
}

const search: Area = ({ catalogue, coupons, prices }) => {
  const feedback: unknown[] = []

  function find(query: Query) {
    const found = catalogue.listed().filter((goods) => {
      const fields = {
        shopId: goods.shopId,
        categoryFirst: goods.categoryFirst,
        categorySecond: goods.categorySecond,
        categoryThird: goods.categoryThird,
        categoryFourth: goods.art,
        brandCategoryShopFirst: goods.categoryThird,
        goodsCategoryParameterOptionId: goods.art,
        shopBrandId: brandOf(goods, catalogue.goods).id,
        inventoryState: String(goods.inventoryState),
      }
      return (
        Object.entries(fields).every(([key, value]) => !query[key] || query[key] === value) &&
        matches(goods, query.keyWord)
      )
    })
    return sorted(found, query)
  }

  /** What a search for a shop's name returns beside its goods. */
  function shopExtras(key: ShopKey, { user }: Asked): SearchResult {
    const shop = catalogue.shop(shops[key].id)
    const own = catalogue.listed().filter(({ shopId }) => shopId === shop.id)
    const other = key === 'women' ? 'beauty' : 'women'
    const neighbours = catalogue.listed().filter((goods) => goods.shop === other)
    return {
      shopInfoList: [{ collectCount: 1286, selfSupport: 1, ...shop, shopId: shop.id }],
      shopAdvertsList: [
        { id: '1', name: looks[key].title, imgUrl: pictured(`strips/${key}`), linkUrl: floorOf(key) },
        { id: '2', name: '新年礼遇季', imgUrl: pictured('strips/new-year'), linkUrl: SEASON },
      ],
      brandCategoryShopList: catalogue.categories.flatMap(({ id, name }) => {
        const first = own.find(({ categoryThird }) => categoryThird === id)
        return first ? { id, name, picUrl: first.picUrls[0], level: '1' } : []
      }),
      options: kindsOf(own),
      otherShopInfos: [
        { ...shops[other], goodsList: neighbours.slice(0, 6).map((goods) => prices.priced(goods, user)) },
      ],
    }
  }

  const words = (list: string[], { hit }: Query) => ({
    request_id: randomUUID(),
    result: list.slice(0, Number(hit)).map((name) => ({ name })),
  })

  return {
    'GET /mallapi/os/getHitSearchList': ({ query }) => words(HINTS, query),
    'GET /mallapi/os/getHotSearchList': ({ query }) => words(HOT_WORDS, query),

    'GET /mallapi/os/getSuggestList': ({ query: { query: typed, hit } }) => {
      const phrases = catalogue.goods.flatMap((goods) => [kindOf(goods), goods.name.split(' ')[0]])
      return {
        request_id: randomUUID(),
        suggestions: [...new Set([...HOT_WORDS, ...phrases])]
          .filter((phrase) => phrase.includes(typed))
          .slice(0, Number(hit))
          .map((suggestion) => ({ suggestion })),
        shopList: Object.values(shops).filter(({ name }) => name.includes(typed)),
        searchNavigationList: NAVIGATION.filter((entry) => entry.words.includes(typed)),
        pageDeviseList: PAGES.filter(({ pageName }) => pageName.includes(typed)),
      }
    },

    'GET /mallapi/os/getSearchList': (asked) => {
      const { query, user } = asked
      const { keyWord = '' } = query
      const entries = (list: DemoGoods[]) =>
        list
          .slice(Number(query.start))
          .slice(0, Number(query.hit))
          .map((goods) => ({ goodsInfo: prices.priced(goods, user) }))
      const found = find(query)
      const shop = (Object.keys(shops) as ShopKey[]).find((key) => shops[key].name === keyWord)
      const cards = keyWord ? NAVIGATION.filter((entry) => entry.words.includes(keyWord)) : []

      const result: SearchResult = {
        ...(shop && shopExtras(shop, asked)),
        items: entries(found),
        searchNavigationList: cards.map(({ words: name, art, url }) => ({
          name,
          url,
          imageUrl: pictured(`goods/beauty/${art}/1`),
        })),
        ...(found.length === 0 && {
          resultTip: '没有找到相关商品，为你推荐',
          needFeedback: 1,
          recommendItems: entries(sorted(catalogue.listed(), { descs: 'sale_num' }).slice(0, 16)),
        }),
      }
      return { result }
    },

    'GET /mallapi/couponinfo/getGoodsInfoByCouponId': ({ query, user }) => {
      const offer = coupons.offer(query.couponId)
      const usable = find(query).filter((goods) => appliesTo(offer, goods))
      return pageOf(
        usable.map((goods) => prices.priced(goods, user)),
        query,
      )
    },

    'GET /mallapi/searchfeedback/get': () => REASONS,
    'POST /mallapi/searchfeedback': ({ body }) =>
      body.content ? feedback.push(body) : refuse('请选择反馈原因'),
  }
}

export default search
