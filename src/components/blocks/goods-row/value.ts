import type { Background, Spacing } from '@/api/records/blocks'
import type { Flag } from '@/api/records/design'
import type { GoodsSpu } from '@/api/records/goods'

/** A titled row of goods; a shop that was found beside goods is one too. */
export interface GoodsRowValue extends Spacing, Background {
  title?: string
  titleColor?: string
  /** Class of an icon before the title. */
  titleIcon?: string
  /** "1": the title shows. */
  titleShow?: Flag
  /** "1": a link to more beside the title; "2": a tile after the goods. */
  moreType?: number | string
  pageUrl?: string
  bannerImage?: string
  goodsList?: GoodsSpu[]
  /** The id of the shop. */
  id?: string | number
  name?: string
}
