import type { Route } from './config/routes'

/** The request that a page sends first. */
export type FirstRequest = 'tab design' | 'design' | 'goods'

interface EarlyPage {
  /** Bundled with the app's start, as nearly everybody begins there. The others have files of their own. */
  isInStart?: boolean
  /** Sent while the page's file is still loading. */
  firstRequest?: FirstRequest
  /** Many taps lead to this page, so its file is loaded in advance, once the first page has settled. */
  isPrefetched?: boolean
  /** Name of the file for the code that the page shares with other pages. Without it, that code comes in many files. */
  sharedFile?: string
}

/**
 * The pages that most people open, or that shared links lead to. When a link opens one of them, its files load at the
 * same time as the app's start. The build reads this table too, so it may import only types.
 */
export const earlyPages: Partial<Record<Route, EarlyPage>> = {
  '/pages/home/index': { isInStart: true, firstRequest: 'tab design' },
  '/pages/goods/goods-detail/index': { firstRequest: 'goods', isPrefetched: true, sharedFile: 'goods' },
  '/pages/micro-page/index': { firstRequest: 'design', isPrefetched: true },
  '/pages/order/order-confirm/index': { isPrefetched: true, sharedFile: 'till' },
  '/pages/shop/shop-detail/index': {},
}
