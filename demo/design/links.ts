import { microPage } from './entries'

export const GUIDE = microPage(2008)
export const SEASON = microPage(2009)
export const JOURNAL = '/pages/article/article-list/index'
export const GOOD_THINGS = '/pages/second-tab/index'
export const CAMPAIGNS = microPage(2500)
export const SALE = microPage(2503)
/** Ways into the wallet's pages that no control opens. */
export const WALLET = microPage(2814)
export const LOCKERS = microPage(2835)
/** Ways into the affiliate pages that no control opens. */
export const AFFILIATES = microPage(2836)
export const INVOICES = microPage(2845)
export const EVENTS = microPage(2840)
export const POWER_BANKS = microPage(2855)
