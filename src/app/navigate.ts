import { promotionTypes, senGoods } from '@/analytics/track'
import type { GoodsSpu } from '@/api/records/goods'
import { manifest } from '@/config/manifest'
import {
  getCurrentPages,
  navigateBack,
  navigateTo,
  redirectTo,
  switchTab,
  topMustStay,
  withQuery,
  type PageUrl,
  type QueryValues,
} from '@/platform/pages'

export const GOODS_DETAIL = '/pages/goods/goods-detail/index'

/** Goods pages report the block from which they were opened. */
export const withSourceModule = (url: string, sourceModule?: string) =>
  sourceModule && url.startsWith(GOODS_DETAIL) ? withQuery(url, { source_module: sourceModule }) : url

/** At these depths a page replaces the current one, so that the stack keeps room for what follows. */
const REPLACING_DEPTHS = [8, 10]

interface SearchClick {
  goods: GoodsSpu
  index?: number
  keyword?: string
  /** The kind of search that made the list. Without one the list is no search result, and nothing is reported. */
  searchType?: string
}

interface ToPageOptions {
  query?: QueryValues
  sourceModule?: string
  /** The goods that was tapped in a list of search results. */
  searchClick?: SearchClick
}

/** Opens one of the app's pages. Links that come from the server go through `gotoPage` instead. */
export function toPage(url: PageUrl, { query, sourceModule, searchClick }: ToPageOptions = {}) {
  const target = withSourceModule(withQuery(url, query), sourceModule)
  const replaces = REPLACING_DEPTHS.includes(getCurrentPages().length) && !topMustStay()
  const openPage = replaces ? redirectTo : navigateTo
  openPage(target)
  if (searchClick?.searchType) reportSearchClick(searchClick)
}

/** Goes back to a page that is open already, past those in between; opens it where there is none. */
export function backTo(url: PageUrl) {
  const pages = getCurrentPages()
  const index = pages.findLastIndex(({ route }) => `/${route}` === url)
  if (index < 0) toPage(url)
  else navigateBack(pages.length - 1 - index)
}

/** For the user's own tap on a home button: the drafts of the open pages are given up. */
export const goHome = () => void switchTab(`/${manifest.entryPage}`, { isGivenUp: true })

/** For a page that has nothing to show, and leads on by itself. */
export const leadHome = () => void switchTab(`/${manifest.entryPage}`)

/** The estimate where there is one, else the goods' own price. */
const priceOf = (estimate: unknown, own: unknown) => (Number(estimate) > 0 ? Number(estimate) : Number(own))

function reportSearchClick({ goods, index, keyword, searchType }: SearchClick) {
  const price = goods.estimatedPriceVo
  senGoods(
    'SearchResultClick',
    {
      search_keyword: keyword,
      keyword_type: searchType,
      goods_rank: index,
      goods_crossed_price: priceOf(price?.originalPrice, goods.priceUp),
      goods_strike_price: priceOf(price?.estimatedPrice, goods.priceDown),
      business_format: goods.formatType,
      is_flash_sale: false,
      promotion_type_list: promotionTypes(price),
    },
    goods,
  )
}
