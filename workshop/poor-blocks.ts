import type { PageBlock } from '@/api/records/design'
import { blocks } from '@/components/blocks/blocks'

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
  titleShow: 1,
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

/** Every type of block without a record, with an empty one and with a poor one; then a band that says the end. */
export const poorBlocks = [
  entry('futureComponent', poor),
  entry('constructor', poor),
  ...Object.keys(blocks).flatMap((name) => [null, {}, poor].map((data) => entry(name, data))),
  ...LAYOUTS.flatMap((advertType) =>
    [{}, poor].map((data) => entry('advertComponent', { ...data, advertType })),
  ),
  ...['0', '1'].map((isShow) =>
    entry('swiperComponent', { ...poor, swiperType: '3D-swiper', isShow, goodsFromType: 1 }),
  ),
  entry('headdivComponent', { title: '到底了' }),
]
