import type { Background, Corners, Spacing, Units } from '@/api/records/blocks'
import type { Flag } from '@/api/records/design'
import type { GoodsSpu } from '@/api/records/goods'
import type { Id } from '@/api/records/result'

export interface SwiperValue extends Spacing, Background, Corners {
  /** "3D-swiper" shows its neighbours, "card-swiper" keeps off the edges; any other fills the width. */
  swiperType?: string
  swiperList?: { imageUrl?: string; pageUrl?: string }[]
  height?: Units
  /** Milliseconds between two slides, and that a slide of goods takes. */
  interval?: number | string
  duration?: number | string
  /** "square-dot" or "round-dot"; a 3D swiper without one has no dots. */
  dotStyle?: string

  /* For a 3D swiper */

  /** On: it shows pictures; else goods. */
  isShow?: Flag
  /** Rpx by which the neighbours show less. */
  leftRightpadding?: number | string
  /** Per cent of a slide in which its picture is centred. */
  mainWidth?: number | string
  /** 0: the neighbours are not shaded. */
  shadow?: Flag

  /* For a 3D swiper of goods */

  /** 1: those of `goodsList`; 7: those of the groups in `groupingList`. */
  goodsFromType?: number | string
  goodsList?: GoodsSpu[]
  groupingList?: { id: Id }[]
  /** 2: exactly `goodsPuantity` goods. */
  goodsStyle?: number | string
  goodsPuantity?: number | string
  isSwiper?: boolean | number
  /** The badge on a card, its index, whether it says the discount, and how large. */
  imageUrls?: string
  imgTop?: Units
  imgLeft?: Units
  ShowPrice?: Flag
  topPriceSize?: Units
}
