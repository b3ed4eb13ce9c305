import type { Background, Spacing, Units } from '@/api/records/blocks'
import type { Flag } from '@/api/records/design'
import type { GoodsSpu } from '@/api/records/goods'
import type { FeedLook } from '@/components/feed/cards'
import type { GroupingList } from './groups'

/** How a list of goods is laid out: the record of a goods block, or of one tab of a goods groups block. */
export interface GoodsLayout extends Spacing, Background, FeedLook {
  /** "row", "card", "three", "nine", "waterfall", or "tradeState" for the mixed feed. */
  showType?: string
  /** See `Source`. */
  goodsFromType?: number | string
  /** The hand-picked goods. */
  goodsList?: GoodsSpu[]
  groupingList?: GroupingList
  /** 2: the block never pages, and asks its groups for `goodsPuantity` goods. */
  goodsStyle?: number | string
  goodsPuantity?: number | string
  businessType?: string

  titleShow?: Flag | boolean
  title?: string
  titleColor?: string
  titleIcon?: string

  goodsSpace?: Units
  borderRadiusLeftTop?: Units
  borderRadiusRightTop?: Units
  /** The load-more button of a tab, and its link. */
  buttonImg?: string
  pageUrl?: string

  /** For the nine-grid: whether the tag price shows, the price's size, and its offset from the bottom and the left. */
  ShowTagPrice?: Flag
  priceSize?: Units
  priceBottom?: Units
  priceRight?: Units
}

export const MIXED_FEED = 'tradeState'

export enum Source {
  Picked = 1,
  Recommended,
  ShopNewest,
  ShopBestSellers,
  ForUser,
  Followed,
  Groups,
}

/** The layout that the goods get. A block of goods groups has no nine-grid. */
export function layoutOf({ showType, goodsFromType }: GoodsLayout, actType?: number | string) {
  if (Number(actType) === 2) return 'row'
  return showType === 'nine' && Number(goodsFromType) === Source.Groups ? undefined : showType
}

/** The ninth place of the grid stays free for the block's background picture. */
export const NINE_GRID_GOODS = 8

const LISTS = ['row', 'card', 'three', 'waterfall', MIXED_FEED]

/** How many goods the layout has room for. With that many, no further page is requested. */
export function capacityOf(value: GoodsLayout, actType?: number | string) {
  const layout = layoutOf(value, actType) ?? ''
  if (layout === 'nine') return NINE_GRID_GOODS
  return LISTS.includes(layout) ? Infinity : 0
}
