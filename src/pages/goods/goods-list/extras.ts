import type { SearchResult } from '@/api/records/search'
import type { GoodsRowValue } from '@/components/blocks/goods-row/value'
import { listOf } from '@/utils/values'

/** What a search shows in addition to its goods. */
export type Extras = Omit<SearchResult, 'items' | 'recommendItems'>

interface Load {
  isFirstPage: boolean
  /** Whether there is no response to this keyword yet. */
  isNewKeyword: boolean
}

/** The extras after a response. A new keyword updates the shop, a first page the tips, every response the chips. */
export function withResponse(
  shown: Extras,
  result: SearchResult,
  { isFirstPage, isNewKeyword }: Load,
): Extras {
  const { tip, resultTip, needFeedback, options, shopInfoList, shopAdvertsList, searchNavigationList } =
    result
  return {
    ...shown,
    ...(isNewKeyword && { shopInfoList, shopAdvertsList }),
    ...(isFirstPage && { tip, resultTip, needFeedback, options }),
    ...((isFirstPage || listOf(searchNavigationList).length > 0) && { searchNavigationList }),
    ...(result.brandCategoryShopList && { brandCategoryShopList: result.brandCategoryShopList }),
    ...(listOf(result.otherShopInfos).length > 0 && { otherShopInfos: result.otherShopInfos }),
  }
}

const SHOP_ROW: GoodsRowValue = {
  marginBottomSpacing: '0',
  marginLeftSpacing: '0',
  marginTopSpacing: '0',
  moreType: '',
  paddingLeftSpacing: '10',
  paddingTopSpacing: '6',
  titleColor: 'red',
  titleIcon: 'cuIcon-message',
  titleShow: '0',
  background: '#fff',
}

/** The goods of other shops, converted to the blocks that the result cards render. */
export const shopRowsOf = ({ otherShopInfos }: Extras) =>
  listOf(otherShopInfos).map((shop) => ({ ...shop, ...SHOP_ROW, pageSpacing: 0 }))
