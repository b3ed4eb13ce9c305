import { promotionTypes, senGoods } from '@/analytics/track'
import type { GoodsSpu } from '@/api/records/goods'
import { getCurrentPages, navigateTo, redirectTo } from '@/platform/pages'

const GOODS_DETAIL = '/pages/goods/goods-detail/index'

/** The address with one more pair, its value encoded. */
export const withPair = (address: string, key: string, value: string) =>
  `${address}${address.includes('?') ? '&' : '?'}${key}=${encodeURIComponent(value)}`

/** Goods pages report the block from which they were opened. */
export const withSourceModule = (address: string, sourceModule?: string) =>
  sourceModule && address.startsWith(GOODS_DETAIL)
    ? withPair(address, 'source_module', sourceModule)
    : address

/** At these depths a page replaces the current one, so that the stack keeps room for what follows. */
const REPLACING_DEPTHS = [8, 10]

/**
 * How pages and components open an address that they hold. Lists of search results say by `searchType` what kind
 * of search made them; a goods tap in one is then reported.
 */
export function navigateUtil(searchType: () => string | undefined = () => undefined) {
  function toPage(
    page: string,
    type?: 'goodDetail',
    data?: GoodsSpu,
    index?: number,
    search_keyword?: string,
    search_type?: string,
    source_module?: string,
  ) {
    const address = withSourceModule(page, source_module)
    const open = REPLACING_DEPTHS.includes(getCurrentPages().length) ? redirectTo : navigateTo
    open(address)
    if (type === 'goodDetail' && data && searchType()) {
      reportSearchClick(data, { search_keyword, keyword_type: search_type, goods_rank: index })
    }
  }
  return { toPage }
}

/** The estimate where there is one, else the goods' own price. */
const priceOf = (estimate: unknown, own: unknown) => (Number(estimate) > 0 ? Number(estimate) : Number(own))

function reportSearchClick(goods: GoodsSpu, search: object) {
  const price = goods.estimatedPriceVo
  senGoods(
    'SearchResultClick',
    {
      ...search,
      goods_crossed_price: priceOf(price?.originalPrice, goods.priceUp),
      goods_strike_price: priceOf(price?.estimatedPrice, goods.priceDown),
      business_format: goods.formatType,
      is_flash_sale: false,
      promotion_type_list: promotionTypes(price),
    },
    goods,
  )
}
