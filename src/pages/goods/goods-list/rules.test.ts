import { expect, test } from 'vitest'
import { parseUrl } from '@/platform/pages/url'
import { withResponse } from './extras'
import { feedbackContent } from './feedback'
import { couponQuery, nextSort, readQuery, searchQuery, urlOfSearch, type SortKey } from './query'

const PAGE = { current: 2, size: 10 }

test.each([
  [{ key: '围巾' }, '围巾', '围巾'],
  [{ key: '围巾', name: '手套' }, '手套', '手套'],
  [{ searchKeyword: '围巾', name: '手套' }, '', ''],
  [{ searchKeyword: '围巾', shopId: '3' }, '围巾', '围巾'],
  [{ name: '初绽', categoryType: '2' }, '初绽', ''],
])('the keyword of %o', (query, name, keyWord) => {
  expect(readQuery(query).filters).toMatchObject({ name, keyWord })
})

test('the address of a search within a brand brings back the same search', () => {
  const brand = { categoryType: '2', shopBrandId: '31', categorySecond: '5', name: '初绽', title: '初绽' }
  const { filters } = readQuery(brand)
  const url = urlOfSearch(brand, { ...filters, name: '口红', searchType: '自定义' }, '口红')
  expect(readQuery(parseUrl(url).query).filters).toEqual({ ...filters, name: '口红', keyWord: '口红' })
})

function afterTaps(taps: SortKey[], query = {}) {
  const { filters, sort } = readQuery(query)
  return [filters, taps.reduce(nextSort, sort), PAGE] as const
}

test.each<[SortKey[], unknown[]]>([
  [['price'], ['price_down', 1, undefined, undefined]],
  [
    ['price', 'price'],
    ['price_down', '0', undefined, undefined],
  ],
  [
    ['price', 'price', 'price'],
    [undefined, undefined, undefined, undefined],
  ],
  [
    ['title', 'sales'],
    ['sale_num', '0', 'create_time', undefined],
  ],
  [
    ['price', 'goods'],
    [undefined, undefined, 'create_time', '0'],
  ],
  [
    ['title', 'title'],
    [undefined, undefined, undefined, undefined],
  ],
])('the search after the taps %j', (taps, expected) => {
  const sent = searchQuery(...afterTaps(taps))
  expect([
    sent['sortList[0].columns'],
    sent['sortList[0].sortType'],
    sent.descs,
    sent.inventoryState,
  ]).toEqual(expected)
  expect(sent).toMatchObject({ start: 10, hit: 10 })
})

test("a coupon's list sorts by its own keys", () => {
  expect(couponQuery(...afterTaps(['price'], { couponId: '7', type: '2' }))).toMatchObject({
    ...PAGE,
    couponId: '7',
    ascs: 'price_down',
    descs: '',
  })
})

test('a later page leaves the cards, chips and shop of the first', () => {
  const first = {
    searchNavigationList: [{ name: '客服' }],
    brandCategoryShopList: [{ id: '1', name: '口红' }],
    shopInfoList: [{ shopId: '3' }],
    tip: '提示',
  }
  const shown = withResponse({}, first, { isFirstPage: true, isNewKeyword: true })
  expect(withResponse(shown, {}, { isFirstPage: false, isNewKeyword: false })).toEqual(first)
  expect(withResponse(shown, {}, { isFirstPage: true, isNewKeyword: false })).toEqual({
    ...first,
    searchNavigationList: undefined,
    tip: undefined,
  })
})

test('a description counts only beside its reason', () => {
  expect(feedbackContent(['A', '其他'], ' 太少')).toBe('[\n"A";\n"其他";\n" 太少";\n]')
  expect(feedbackContent(['A'], '太少')).toBe('[\n"A";\n]')
})
