import type { Route } from './config/routes'

/** What a page asks for before all else. */
export type FirstRequest = 'tab design' | 'design' | 'goods'

interface EarlyPage {
  /** It is part of the start, as nearly everybody begins there. The others have files of their own. */
  isInStart?: boolean
  /** It goes out while the page's file is still loading. */
  firstRequest?: FirstRequest
  /** Most taps lead there: its file loads once the first page has settled. */
  isPrefetched?: boolean
  /** It comes in few files: one of this name takes what it shares with other pages. */
  sharedFile?: string
}

/**
 * The pages that most people open, or that shared links lead to. Their files load beside the start when a link opens
 * them. The build reads this table too, so it may import only types.
 */
export const earlyPages: Partial<Record<Route, EarlyPage>> = {
  '/pages/home/index': { isInStart: true, firstRequest: 'tab design' },
  '/pages/goods/goods-detail/index': { firstRequest: 'goods', isPrefetched: true, sharedFile: 'goods' },
  '/pages/micro-page/index': { firstRequest: 'design', isPrefetched: true },
  '/pages/order/order-confirm/index': { isPrefetched: true, sharedFile: 'till' },
  '/pages/shop/shop-detail/index': {},
}
