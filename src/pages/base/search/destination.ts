import { encodeAgain } from '@/platform/pages/encoded'
import { pageUrl } from '@/platform/pages/url'

export interface Search {
  keyword: string
  /** How the keyword was chosen. */
  searchType: string
  shopId: string
  /** The shopper is looking for shops, not for goods. */
  forShops: boolean
}

const RESULTS = '/pages/goods/goods-list/index'

/** The page that shows a search's results, and the search's name in analytics. */
export function destinationOf({ keyword, searchType, shopId, forShops }: Search) {
  if (forShops) {
    return {
      url: pageUrl('/pages/shop/shop-list/index', { name: encodeAgain(keyword), searchType }),
      reported: `搜索内容:${keyword}`,
    }
  }
  const reported = `店铺id:${shopId};搜索内容:${keyword}`
  return shopId
    ? {
        url: pageUrl(RESULTS, { title: keyword, shopId, searchKeyword: keyword, searchType }),
        reported: `${reported};`,
      }
    : { url: pageUrl(RESULTS, { name: keyword, shopId, searchType }), reported }
}
