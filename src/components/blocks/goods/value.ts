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

  /** Of the nine-grid: whether the tag price shows, the price's size, and its offset from the bottom and the left. */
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
