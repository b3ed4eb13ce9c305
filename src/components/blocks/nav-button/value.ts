import type { Background, Corners, Spacing, Units } from '@/api/records/blocks'

export interface NavButton {
  imageUrl?: string
  navName?: string
  pageUrl?: string
}

/** Tablets render its lengths smaller; its paddings are in px. */
export interface NavButtonValue extends Spacing, Background, Corners {
  navButtons?: NavButton[]
  /** Icons in a row, and rows on a page, on phones. */
  rowNum?: number | string
  swipeRowNum?: number | string
  textColor?: string
  fontSize?: Units
  /** Between an icon and its name. */
  imgFontSpacing?: Units
  /** Half the gap between two rows. */
  lineSpacing?: Units
  /** How much shows of the next page. */
  nextMargin?: Units
  indicatorColor?: string
  indicatorActiveColor?: string
}
