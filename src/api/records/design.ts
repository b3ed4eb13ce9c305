import type { Id } from './result'

/** 1 for yes, as number or text. */
export type Flag = number | string

/** One block of a designed page; its type names the component that renders `data`. */
export interface PageBlock {
  /** Unique only within its own page. */
  id: Id
  componentName: string
  data?: object | null
}

/** A picture that is fixed over a designed page. Lengths are in design units. */
export interface FloatingButton {
  show?: Flag
  imageUrl?: string
  pageUrl?: string
  width?: number | string
  height?: number | string
  rightSpacing?: number | string
  topSpacing?: number | string
  bottomSpacing?: number | string
}

/** What holds for a designed page as a whole: how it is shared, and what pops up over it. */
export interface PageSettings {
  /** 0: the page is shared under its own name, without a picture. */
  shareShow?: Flag
  shareTitle?: string
  shareImageUrl?: string
  /** 2: the page can't be shared. */
  canShare?: number | string
  showAdvertDialog?: Flag
  /** How often the advert dialog may show: so many times in so many hours. */
  intervalNumber?: number | string
  intervalTime?: number | string
  newcustomerinfo?: { isShow?: Flag; newcustomerId?: Id }
  lottery?: { isShow?: Flag; lotteryId?: Id }

  /** The advert dialog's slides: pictures or videos, their size, and how many ms a move takes. */
  swiperList?: { imageUrl?: string; pageUrl?: string }[]
  width?: number | string
  height?: number | string
  interval?: number | string
  indicatorColor?: string
  indicatorActiveColor?: string

  /** Whether `navButtons` show. */
  showPop?: Flag
  navButtons?: FloatingButton[]
  cusService?: FloatingButton
  redpackage?: FloatingButton
}

/** A page as the store's operators composed it. */
export interface DesignedPage {
  id: Id
  pageName: string
  pageComponent?: {
    componentsList?: PageBlock[]
    pageAdvertDialog?: PageSettings
    /** The page's background, `height` in design units of 375 to the width. */
    togetherComponent?: { bgImage?: string; height?: number | string }
  }
}
