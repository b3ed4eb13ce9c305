import type { Background, Spacing, Units } from '@/api/records/blocks'
import type { Flag } from '@/api/records/design'

export interface ImageValue extends Spacing, Pick<Background, 'background'> {
  /** A picture or a video. */
  imageUrl?: string
  pageUrl?: string
  height?: Units
  canLongPress?: Flag
  /** 0: a video starts with its sound. */
  isMute?: Flag
}

/** Its paddings are in px. */
export interface ImageListValue extends Spacing, Pick<Background, 'background'> {
  imageUrls?: string[]
  /** The designer link of the picture at the same index. */
  pageUrls?: string[]
  canLongPress?: Flag
}
