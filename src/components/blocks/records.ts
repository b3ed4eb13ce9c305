import type { GoodsSpu } from '@/api/records/goods'

/** Lengths of designed blocks: numbers or number texts, in design units of 375 to the width. */
export type Units = number | string

export interface Spacing {
  marginTopSpacing?: Units
  marginBottomSpacing?: Units
  marginLeftSpacing?: Units
  marginRightSpacing?: Units
  paddingTopSpacing?: Units
  paddingBottomSpacing?: Units
  paddingLeftSpacing?: Units
  paddingRightSpacing?: Units
}

export interface HeadValue {
  title?: string
  color?: string
  fontSize?: Units
  backgroundColor?: string
  bgImage?: string
  pageUrl?: string
}

export interface ImageListValue extends Spacing {
  imageUrls?: string[]
  /** The designer link of the picture at the same place. */
  pageUrls?: string[]
  /** A colour, or a colour class such as "bg-white". */
  background?: string
  /** 1: a long press offers to keep the picture. */
  canLongPress?: number
}

/** A titled row of goods; a shop that was found beside goods is one too. */
export interface GoodsRowValue extends Spacing {
  title?: string
  titleColor?: string
  /** Class of an icon before the title. */
  titleIcon?: string
  /** "1": the title shows. */
  titleShow?: string
  /** "1": a link to more beside the title; "2": a tile after the goods. */
  moreType?: string
  pageUrl?: string
  bannerImage?: string
  bgImage?: string
  /** A colour, or a colour class such as "bg-white". */
  background?: string
  goodsList?: GoodsSpu[]
  /** Of the shop. */
  id?: string | number
  name?: string
}
