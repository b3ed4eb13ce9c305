import type { Background, Spacing, Units } from '@/api/records/blocks'

export interface TitleTextValue extends Spacing, Background {
  title?: string
  /** A second, smaller line. */
  subTitle?: string
  color?: string
  fontSize?: Units
  /** "center", or anything else for the left. */
  textPosition?: string
  pageUrl?: string
}
