import type { PageBlock } from '@/api/records/design'
import type { ShopInfo } from '@/api/shops'
import { blocks, type Block } from '@/components/blocks/blocks'
import { shopBlocks } from '@/components/blocks/shop-blocks'

const LOST = '/pictures/nowhere.png'
const LONG = '一个长得在任何屏幕上都放不下的名字，还在继续往下写，还没有写完'
const LAYOUTS = [undefined, 'horizontalLine', 'oneLineOne', 'tabSwiper', 'tabAnchor', 'seckillHotZone']

const lost = {
  imageUrl: LOST,
  imgUrl: LOST,
  iconPath: LOST,
  navName: LONG,
  name: LONG,
  content: LONG,
  pageUrl: '/pages/nowhere',
}
const list = [
  null,
  { ...lost, hotZones: [null, { widthPer: '1', heightPer: '1', pageUrl: '/pages/nowhere' }] },
  {},
]

/** Sizes as texts, holes in lists, pictures that do not come, links that lead nowhere. */
const poor = {
  ...lost,
  title: LONG,
  subtitle: LONG,
  placeholder: LONG,
  titleShow: 1,
  showQrCode: 1,
  height: '60',
  fontSize: '13px',
  marginBottomSpacing: '8',
  rowNum: '0',
  background: null,
  imageUrls: [LOST],
  goodsList: 'none',
  texts: [null, { name: {} }, { name: LONG }],
  swiperList: list,
  navButtons: list,
  noticeList: list,
  shopInfoData: list,
}

const entry = (componentName: string, data: object | null): PageBlock => ({ id: 1, componentName, data })

/** Every type of block without a record, with an empty one and with a poor one. */
const everyBlock = (table: Record<string, Block>) =>
  Object.keys(table).flatMap((name) => [null, {}, poor].map((data) => entry(name, data)))

/** Says the end of a list. Both tables have its type. */
const end = entry('titleTextComponent', { title: '到底了' })

export const poorBlocks = [
  entry('futureComponent', poor),
  entry('constructor', poor),
  ...everyBlock(blocks),
  ...LAYOUTS.flatMap((advertType) =>
    [{}, poor].map((data) => entry('advertComponent', { ...data, advertType })),
  ),
  ...['0', '1'].map((isShow) =>
    entry('swiperComponent', { ...poor, swiperType: '3D-swiper', isShow, goodsFromType: 1 }),
  ),
  end,
]

export const poorShopBlocks = [...everyBlock(shopBlocks), end]

/** What a shop's home hands to its blocks. Without it, some render nothing. */
export const poorShop = {
  shopId: '301',
  shopInfo: { id: '301', name: LONG, imgUrl: LOST, address: LONG, cabinetGroup: '301' } satisfies ShopInfo,
}
