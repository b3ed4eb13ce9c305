import { beforeEach, expect, test, vi } from 'vitest'
import * as track from '@/analytics/track'
import { getCurrentPages, type PageUrl } from '@/platform/pages'
import { standAllPages, standAtDepth } from '../../tests/pages'
import { toPage } from './navigate'

const GOODS = '/pages/goods/goods-detail/index'

const depth = () => getCurrentPages().length
const topPath = () => getCurrentPages().at(-1)!.fullPath

beforeEach(() => {
  standAllPages()
  standAtDepth(1)
})

test.each([
  [`${GOODS}?id=5`, '商品行', `${GOODS}?id=5&source_module=${encodeURIComponent('商品行')}`],
  [GOODS, '商品行', `${GOODS}?source_module=${encodeURIComponent('商品行')}`],
  [`${GOODS}?id=5`, '', `${GOODS}?id=5`],
  ['/pages/shop/shop-detail/index?id=5', '商品行', '/pages/shop/shop-detail/index?id=5'],
])('toPage opens %s from "%s"', (url, sourceModule, opened) => {
  toPage(url as PageUrl, { sourceModule })
  expect(topPath()).toBe(opened)
})

test.each([
  [7, 8],
  [8, 8],
  [9, 10],
  [10, 10],
])('toPage at depth %i leaves %i pages', (before, after) => {
  standAtDepth(before)
  toPage(GOODS)
  expect(topPath()).toBe(GOODS)
  expect(depth()).toBe(after)
})

test.each([
  ['/pages/home/index', 3],
  ['/pages/third-tab/index', 8],
  ['/pages/shopping-cart/index?from=goods', 10],
])('the tab %s is switched to at depth %i', (tab, before) => {
  standAtDepth(before)
  toPage(tab as PageUrl)
  expect(getCurrentPages().map(({ route }) => `/${route}`)).toEqual([tab.split('?')[0]])
})

test('a goods tap in a search result is reported', () => {
  const report = vi.spyOn(track, 'senGoods').mockImplementation(() => {})
  const goods = { id: 5, name: '口红', priceUp: '12', priceDown: '9.9' }
  toPage(GOODS, { searchClick: { goods, index: 1 } })
  expect(report).not.toHaveBeenCalled()
  toPage(GOODS, { searchClick: { goods, index: 3, keyword: '口红', searchType: '历史' } })
  expect(report).toHaveBeenCalledWith(
    'SearchResultClick',
    expect.objectContaining({
      search_keyword: '口红',
      keyword_type: '历史',
      goods_rank: 3,
      goods_crossed_price: 12,
      goods_strike_price: 9.9,
      promotion_type_list: [],
    }),
    goods,
  )
})
