import type { Background, Units } from '@/api/records/blocks'

export interface Notice {
  /** A word in a red badge. */
  tag?: string
  content?: string
  pageUrl?: string
}

export interface PlainNoticeValue {
  noticeList?: Notice[]
  /** How long each notice shows, in milliseconds. */
  interval?: number | string
  /** Room below the bar; in px under the plain one. */
  pageSpacing?: Units
}

export interface NoticeValue extends PlainNoticeValue, Background {
  height?: Units
  /** Class of an icon before the notices. */
  titleIcon?: string
  iconSize?: Units
  textColor?: string
  fontSize?: Units
}
