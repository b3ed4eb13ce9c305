import type { TrackedGoods } from '@/analytics/track'
import type { Id } from '@/api/records/result'

/* A poster as the pages describe it, in its own pixels. What has a higher `zIndex` lies above. */

interface Placed {
  x: number
  y: number
  zIndex?: number
}

export interface PosterBlock extends Placed {
  width: number
  height: number
  borderRadius?: number
  backgroundColor?: string
  borderWidth?: number
  borderColor?: string
  opacity?: number
}

interface TextLook {
  fontSize?: number
  color?: string
  fontWeight?: string | number
  /** The text wraps at this width, and is cut after `lineNum` lines. */
  width?: number
  lineNum?: number
}

export interface TextRun extends TextLook {
  text: string
  marginLeft?: number
}

export interface PosterText extends Placed, TextLook {
  /** A text, or runs that follow one another on a line. */
  text?: string | number | null | TextRun[]
  fontFamily?: string
  /** Which part of the text `y` refers to. */
  baseLine?: 'top' | 'middle'
  lineHeight?: number
  textDecoration?: string
}

export interface PosterImage extends Placed {
  width: number
  height: number
  url?: string
  borderRadius?: number
  /** Set on the picture whose place the QR code takes. */
  qrCodeName?: string
}

export interface PosterLine {
  startX: number
  startY: number
  endX: number
  endY: number
  width: number
  color: string
  zIndex?: number
}

export interface PosterConfig {
  width: number
  height: number
  backgroundColor?: string
  debug?: boolean
  blocks?: PosterBlock[]
  texts?: PosterText[]
  images?: PosterImage[]
  lines?: PosterLine[]
}

/** What a page hands to the share sheet. */
export interface ShareParams {
  title: string
  desc?: string
  imgUrl?: string
  /** Id of what is shared: the page opens with it. */
  scene?: Id
  page?: string
  /** The page's path with its query, or its whole URL, in place of both. */
  url?: string
  /** A page of the shop's WeChat mini program, for what the web can't do, such as a payment. */
  programPath?: string
  posterConfig?: PosterConfig
  /** The price without the discount. */
  posterConfig2?: PosterConfig
  /** The event that `trackType` names, with its properties. */
  trackParams?: { trackType?: string; goodsSpu?: TrackedGoods; [property: string]: unknown }
}
