import type { GoodsSpu } from '@/api/records/goods'

/** Lengths and flags of designed blocks come as numbers or texts. */
type Designed = number | string

/** The styling of a price-cut activity's goods; missing fields have defaults. */
export interface PriceCutLook {
  /** The two ends of the badge's background. */
  reduceBgStart?: string
  reduceBgEnd?: string
  /** Picture over the corner of a row. */
  productCornerNotation?: string
  /** Picture under a goods item's name. */
  activityImage?: string
}

export interface Slide {
  id?: Designed
  name?: string
  description?: string
  imageUrl: string
  pageUrl?: string
}

/** Pictures that take the first place of a waterfall. */
export interface SwiperItem {
  type: 'swiper'
  goodsList?: Slide[]
  /** In design units of 375 to the width. */
  height?: Designed
  /** Milliseconds that each slide stays. */
  interval?: Designed
  /** "1": the slides have round corners. */
  borderRadius?: Designed
}

export type WaterfallEntry = GoodsSpu | SwiperItem

/** The designer's styling of a waterfall. */
export interface WaterfallLook {
  /** 1: the picture `imageUrls` at the left of every card; 2: the rank of the first ten. */
  leftShowMark?: Designed
  imageUrls?: string
  imgTop?: Designed
  imgLeft?: Designed
  /** Picture at the right of goods that are cheaper now. */
  rightImageUrls?: string
  /** Its distance from the top, and from the right edge. */
  rightImgTop?: Designed
  /** 1: says on it how much is saved. */
  ShowPrice?: Designed
  topPriceSize?: Designed
  PriceColor?: string
  /** 1 or nothing: the price tag over the picture; 2: a banner in place of the price; else a banner beside it. */
  bottomPriceStyle?: Designed
  bottomPriceStyleUrls?: string
  retailPriceColor?: string
  activityPriceColor?: string
  /** The colour of the line that is quoted from an article. */
  entryColor?: string
  entryBgColor?: string
}

/** A designed waterfall: its look, and the list that its block goes on filling. */
export interface WaterfallValue extends WaterfallLook {
  goodsList?: GoodsSpu[]
  /** True or 1: `swiperobj` takes the first place. */
  isSwiper?: boolean | Designed
  swiperobj?: SwiperItem
}
