import type { Background, Corners, Spacing, Units } from '@/api/records/blocks'
import type { Flag } from '@/api/records/design'
import type { Id } from '@/api/records/result'

/** A rectangle of a picture that takes taps; its measures are fractions of the picture's. */
export interface HotZone {
  leftPer?: number | string
  topPer?: number | string
  widthPer?: number | string
  heightPer?: number | string
  pageUrl?: string
  pageName?: string
}

export interface AdvertPicture {
  imageUrl?: string
  /** Without a width, the picture is as wide as the block. */
  width?: Units
  /** Zones may overlap; the later one is on top. */
  hotZones?: HotZone[]

  /* Under tabs */

  iconPath?: string
  selectedIconPath?: string
  /** Width of the tab. */
  itemWidth?: Units
  /** Replaces the record's height. */
  height?: Units
  /** "pop": a ranking stands in place of the picture, on `background`, rounded by `backgroundRadius` px. */
  contentType?: string
  rankingGoodsId?: { id: Id }[]
  background?: string
  backgroundRadius?: number | string
}

export interface AdvertValue extends Spacing, Background, Corners {
  /** Any other value is a rotating banner. */
  advertType?: 'horizontalLine' | 'oneLineOne' | 'tabSwiper' | 'tabAnchor' | 'seckillHotZone' | (string & {})
  swiperList?: AdvertPicture[]
  canLongPress?: Flag
  height?: Units
  /** Milliseconds between two slides of the banner; 0: it does not move. */
  interval?: number | string
  /** "card-swiper": a strip in the theme's colour stands above the pictures. */
  swiperType?: string
  /** "none" for no dots. */
  dotStyle?: string
  indicatorColor?: string
  indicatorActiveColor?: string
  /** The height that the pictures take in the page's bar. The rest of the bar is free space above them. */
  searchHeight?: number | string
  /** The space beside each tab. */
  itemSpace?: Units
}

/** The tracking attributes of a zone: id, name and content. */
export type ZoneNames = [id: string, name: string, content: string]
