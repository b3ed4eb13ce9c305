import type { Background, Spacing } from '@/api/records/blocks'
import type { Flag } from '@/api/records/design'
import type { Id } from '@/api/records/result'

export interface ShopValue extends Spacing, Background {
  shopInfoData?: { id: Id; imgUrl?: string; name?: string }[]
  titleShow?: Flag
  title?: string
  /** Class of an icon before the title. */
  titleIcon?: string
  titleColor?: string
}
