import type { Corners } from '@/api/records/blocks'
import type { DesignedPage, PageBlock, PageSettings } from '@/api/records/design'
import type { GoodsSpu } from '@/api/records/goods'
import type { AdvertPicture, HotZone } from '@/components/blocks/advert/value'
import type { BlockName, BlockValue } from '@/components/blocks/blocks'
import { goods } from '../goods'
import type { Rectangle, Size } from '../pictures/shapes'
import { SHELF } from '../pictures/shelves'
import { shops, type ShopKey } from '../shops'

/* Functions for the parts that the demo store's designed pages consist of. */

export type Entry = Omit<PageBlock, 'id'>

export const block = <Name extends BlockName>(componentName: Name, data: BlockValue<Name>): Entry => ({
  componentName,
  data,
})

interface Extras {
  settings?: PageSettings
  /** A picture behind the top of the page, and its height. */
  background?: [name: string, height: number]
}

export const page = (id: number, pageName: string, entries: Entry[], extras: Extras = {}): DesignedPage => ({
  id: String(id),
  pageName,
  pageComponent: {
    componentsList: entries.map((entry, index) => ({ id: index + 1, ...entry })),
    pageAdvertDialog: { shareShow: 1, shareTitle: `${pageName} | 青禾百货`, ...extras.settings },
    togetherComponent: extras.background && {
      bgImage: pictured(extras.background[0]),
      height: extras.background[1],
    },
  },
})

export const pictured = (name: string) => `/pictures/${name}.png`
export const microPage = (id: number) => `/pages/micro-page/index?id=${id}`
const goodsPage = (id: string) => `/pages/goods/goods-detail/index?id=${id}`

/** The micro-page of each shop. */
export const FLOORS: Record<ShopKey, number> = {
  beauty: 2001,
  women: 2002,
  sport: 2003,
  home: 2004,
  food: 2005,
  tech: 2006,
  kids: 2007,
}
export const floorOf = (shop: ShopKey) => microPage(FLOORS[shop])
export const goodsOf = (...keys: ShopKey[]) => goods.filter(({ shop }) => keys.includes(shop))

export const rounded = (radius: number): Corners => ({
  borderRadius: 1,
  radiusLeftTop: radius,
  radiusRightTop: radius,
  radiusLeftBottom: radius,
  radiusRightBottom: radius,
})

/** A rectangle of a picture, measured in the picture's own points. */
export const zone = (
  [across, down]: Size,
  [x, y, width, height]: Rectangle,
  pageUrl: string,
  pageName: string,
): HotZone => ({
  leftPer: x / across,
  topPer: y / down,
  widthPer: width / across,
  heightPer: height / down,
  pageUrl,
  pageName,
})

/** A picture that is one link. */
export const linked = (name: string, pageUrl: string, pageName: string): AdvertPicture => ({
  imageUrl: pictured(name),
  hotZones: [zone([1, 1], [0, 0, 1, 1], pageUrl, pageName)],
})

export const tabbed = (label: string, picture: AdvertPicture): AdvertPicture => ({
  iconPath: pictured(`tabs/${label}`),
  selectedIconPath: pictured(`tabs/${label}-on`),
  itemWidth: 87,
  ...picture,
})

/** Three of a shop's goods, each with its link, under a heading that leads to the shop's page. */
export const shelf = (shop: ShopKey): AdvertPicture => ({
  imageUrl: pictured(`shelves/${shop}`),
  height: SHELF.size[1] / 2,
  hotZones: [
    zone(SHELF.size, SHELF.heading, floorOf(shop), shops[shop].name),
    ...SHELF.places.map((place, index) => {
      const { id, name } = goodsOf(shop)[index]
      return zone(SHELF.size, place, goodsPage(id), name)
    }),
  ],
})

export const head = (title: string, backgroundColor: string) =>
  block('headdivComponent', { title, backgroundColor, color: '#ffffff', fontSize: 17 })

/** A heading between blocks that the tabs draw too. */
export const band = (title: string, pageUrl = '') =>
  block('headdivComponent', { title: `—  ${title}  —`, color: '#1c1c1f', fontSize: 15, pageUrl })

export const pictures = (...swiperList: AdvertPicture[]) =>
  block('advertComponent', { advertType: 'oneLineOne', swiperList })

export const paragraphs = (...texts: [title: string, subTitle: string, pageUrl?: string][]) =>
  texts.map(([title, subTitle, pageUrl]) => block('titleTextComponent', { title, subTitle, pageUrl }))

/** One of the `navButtons`, with a drawing of the Noto emoji set. */
export const icon = (navName: string, art: string, pageUrl: string) => ({
  navName,
  pageUrl,
  imageUrl: pictured(`icons/${art}`),
})

/** The doors to some shops, side by side. */
export const doors = (...keys: ShopKey[]) =>
  block('advertComponent', {
    advertType: 'horizontalLine',
    paddingLeftSpacing: 8,
    paddingRightSpacing: 8,
    swiperList: keys.map((shop) => linked(`doors/${shop}`, floorOf(shop), shops[shop].name)),
  })

export const goodsCards = (shop: ShopKey) =>
  block('imageListComponent', {
    imageUrls: goodsOf(shop).map(({ id }) => pictured(`shelves/card-${id}`)),
    pageUrls: goodsOf(shop).map(({ id }) => goodsPage(id)),
  })

/** Goods in a row, under a title with a link to more. */
export const goodsRow = (title: string, titleIcon: string, pageUrl: string, goodsList: GoodsSpu[]) =>
  block('goodsRowComponent', {
    title,
    titleIcon,
    titleColor: '#1c1c1f',
    titleShow: '1',
    moreType: '1',
    pageUrl,
    background: '#ffffff',
    marginTopSpacing: 4,
    marginBottomSpacing: 8,
    marginLeftSpacing: 12,
    marginRightSpacing: 12,
    goodsList,
  })

export const notices = (...noticeList: NonNullable<BlockValue<'noticeComponent'>['noticeList']>) =>
  block('noticeComponent', {
    noticeList,
    interval: 4000,
    height: 36,
    titleIcon: 'cuIcon-notification',
    iconSize: 14,
    textColor: '#8a5a1c',
    fontSize: 12,
  })

export const articles = () =>
  block('articleListComponent', { marginLeftSpacing: 8, marginRightSpacing: 8, liveSpace: 4 })
