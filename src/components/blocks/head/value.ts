import type { Units } from '@/api/records/blocks'

export interface HeadValue {
  title?: string
  color?: string
  fontSize?: Units
  backgroundColor?: string
  bgImage?: string
  /** Followed by the band; the bar has no link. */
  pageUrl?: string
}
