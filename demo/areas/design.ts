import type { GoodsSpu } from '@/api/records/goods'
import type { DesignedPage, PageBlock } from '@/api/records/design'
import type { GoodsRowValue, HeadValue, ImageListValue } from '@/components/blocks/records'
import { goods, type ShopKey } from '../goods'
import type { Area } from '../store'

type Entry = Omit<PageBlock, 'id'>

const head = (title: string, backgroundColor = '#e53c43'): Entry => ({
  componentName: 'headdivComponent',
  data: { title, backgroundColor, color: '#ffffff', fontSize: 17 } satisfies HeadValue as PageBlock['data'],
})

/** Pictures of the image host with the links that they follow. */
const images = (...pictures: [name: string, link?: string][]): Entry => ({
  componentName: 'imageListComponent',
  data: {
    imageUrls: pictures.map(([name]) => `/pictures/${name}.png`),
    pageUrls: pictures.map(([, link = '']) => link),
    canLongPress: 0,
  } satisfies ImageListValue as PageBlock['data'],
})

/** Goods in a row, under a title with a link to more. */
const goodsRow = (title: string, titleIcon: string, pageUrl: string, goodsList: GoodsSpu[]): Entry => ({
  componentName: 'goodsRowComponent',
  data: {
    title,
    titleIcon,
    titleColor: '#1c1c1f',
    titleShow: '1',
    moreType: '1',
    pageUrl,
    background: '#ffffff',
    marginTopSpacing: 8,
    marginBottomSpacing: 8,
    marginLeftSpacing: 12,
    marginRightSpacing: 12,
    goodsList,
  } satisfies GoodsRowValue as PageBlock['data'],
})

const bestSellers = goods.toSorted((a, b) => Number(b.saleNum) - Number(a.saleNum)).slice(0, 8)

const microPage = (id: number) => `/pages/micro-page/index?id=${id}`
const goodsCards = (shop: ShopKey) =>
  images(
    ...goods
      .filter((item) => item.shop === shop)
      .map((item): [string, string] => [
        `shelves/card-${item.id}`,
        `/pages/goods/goods-detail/index?id=${item.id}`,
      ]),
  )

const page = (id: number, pageName: string, ...entries: Entry[]): DesignedPage => ({
  id: String(id),
  pageName,
  pageComponent: {
    componentsList: entries.map((entry, index) => ({ id: id * 100 + index, ...entry })),
    pageAdvertDialog: { shareShow: 1, shareTitle: `${pageName} | 青禾百货` },
  },
})

const pages = [
  page(
    1001,
    '青禾美妆',
    head('青禾百货'),
    images(['banners/new-year', microPage(2001)]),
    goodsRow('本周热卖', 'cuIcon-hot', microPage(2005), bestSellers),
    images(
      ['shelves/beauty', microPage(2001)],
      ['shelves/women', microPage(2002)],
      ['banners/sport', microPage(2003)],
      ['shelves/sport', microPage(2003)],
      ['shelves/food', microPage(2005)],
      ['shelves/home', microPage(2004)],
      ['shelves/tech', microPage(2006)],
      ['shelves/kids', microPage(2007)],
    ),
  ),
  page(
    1002,
    '青禾好物',
    head('青禾好物'),
    images(['banners/food', microPage(2005)]),
    images(['shelves/food', microPage(2005)], ['shelves/home', microPage(2004)]),
    goodsCards('food'),
  ),
  page(
    1003,
    '逛逛',
    head('逛逛'),
    images(
      ['banners/journal', '/pages/article/article-list/index'],
      ['banners/home', microPage(2004)],
      ['banners/beauty', microPage(2001)],
      ['banners/sport', microPage(2003)],
    ),
    images(['shelves/kids', microPage(2007)], ['shelves/tech', microPage(2006)]),
  ),
  page(2001, '冬日润泽', head('冬日润泽', '#8d3a47'), images(['banners/beauty']), goodsCards('beauty')),
  page(2002, '当季新装', head('当季新装', '#a07a56'), goodsCards('women')),
  page(2003, '开年动起来', head('开年动起来', '#2d5f8d'), images(['banners/sport']), goodsCards('sport')),
  page(2004, '把家过成诗', head('把家过成诗', '#56765f'), images(['banners/home']), goodsCards('home')),
  page(2005, '年货先备起来', head('年货先备起来', '#b8742c'), images(['banners/food']), goodsCards('food')),
  page(2006, '数码潮品', head('数码潮品', '#5b4b8a'), goodsCards('tech')),
  page(2007, '母婴童趣', head('母婴童趣', '#d8912e'), goodsCards('kids')),
]

export const design: Area = () => ({
  'GET /mallapi/pagedevise/detail': ({ query }) => pages.find(({ id }) => id === query.id) ?? null,
})
