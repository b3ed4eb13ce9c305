import type { GoodsFilters, SearchQuery } from '@/api/records/search'
import type { PageRequest } from '@/composables/paged-list'
import { pageUrl, type Query } from '@/platform/pages'
import { filterForm } from '@/utils/text'

/* Turns the page's query and the sort bar into requests. */

type Order = '' | 'asc' | 'desc'

export interface Sort {
  /** Whether the sort bar's first item is selected. */
  newest: boolean
  price: Order
  sales: Order
  inStock: boolean
  /** The default order of the search. It also applies together with a sort by price or sales. */
  descs: string
}

export type SortKey = 'title' | 'sales' | 'price' | 'goods'

const NEWEST = 'create_time'
const UNSORTED: Sort = { newest: false, price: '', sales: '', inStock: false, descs: '' }

const FIXED_LISTS: Record<string, { title: string; descs: string } | undefined> = {
  1: { title: '新品首发', descs: NEWEST },
  2: { title: '热销单品', descs: 'sale_num' },
}

const COPIED_KEYS = [
  'couponUserId',
  'categoryFirst',
  'categorySecond',
  'categoryThird',
  'categoryFourth',
  'categoryFifth',
  'categoryShopFirst',
  'categoryShopSecond',
] as const

export function readQuery(query: Partial<Query>) {
  const { shopId = '', searchKeyword } = query
  const fixed = FIXED_LISTS[query.type ?? '']
  const isBrandList = query.categoryType === '2'
  const inShopKeyword = shopId ? searchKeyword : ''
  const name = (searchKeyword ? inShopKeyword : (query.name ?? query.key)) ?? ''

  const filters: GoodsFilters = {
    name,
    // A brand list has no keyword until the user searches in it. The brand's name would only find goods that repeat it.
    keyWord: isBrandList && !query.searchType ? '' : name,
    shopId,
    couponId: Number(query.couponId) > 0 ? query.couponId! : '',
    brandCategoryShopFirst: '',
    brandCategoryShopSecond: '',
    ...filterForm(Object.fromEntries(COPIED_KEYS.map((key) => [key, query[key]]))),
    ...(isBrandList && { shopBrandId: query.shopBrandId }),
  }
  return {
    filters,
    title: fixed?.title ?? (query.title || '热销'),
    sort: { ...UNSORTED, descs: fixed?.descs ?? '' },
  }
}

/** The URL that opens the current search again. Values that belonged to the page's first list only are left out. */
export const urlOfSearch = (
  query: Partial<Query>,
  { name, shopId, searchType }: Pick<GoodsFilters, 'name' | 'shopId' | 'searchType'>,
  title: string,
) =>
  pageUrl('/pages/goods/goods-list/index', {
    ...query,
    type: undefined,
    key: undefined,
    searchKeyword: undefined,
    name,
    shopId,
    title,
    searchType,
  })

const after = (order: Order, cycle: Order[]) => cycle[(cycle.indexOf(order) + 1) % cycle.length]

export function nextSort({ newest, price, sales, inStock, descs }: Sort, key: SortKey): Sort {
  if (key === 'price') return { ...UNSORTED, descs, price: after(price, ['', 'asc', 'desc']) }
  if (key === 'sales') return { ...UNSORTED, descs, sales: after(sales, ['', 'desc', 'asc']) }
  if (key === 'title') return { ...UNSORTED, newest: !newest, descs: newest ? '' : NEWEST }
  return { ...UNSORTED, newest, inStock: !inStock, descs: inStock ? '' : NEWEST }
}

const columnOf = ({ price, sales }: Sort) => ({
  column: price ? 'price_down' : 'sale_num',
  order: price || sales,
})

const stockFilter = ({ inStock }: Sort) => (inStock ? ({ inventoryState: '0' } as const) : {})

export function searchQuery(filters: GoodsFilters, sort: Sort, { current, size }: PageRequest): SearchQuery {
  const { column, order } = columnOf(sort)
  return {
    ...(order && { 'sortList[0].columns': column, 'sortList[0].sortType': order === 'asc' ? 1 : '0' }),
    start: (current - 1) * size,
    hit: size,
    ...(sort.descs && { descs: sort.descs }),
    ...filters,
    ...stockFilter(sort),
  }
}

export function couponQuery(filters: GoodsFilters, sort: Sort, page: PageRequest) {
  const { column, order } = columnOf(sort)
  return {
    ...filters,
    ...page,
    ascs: order === 'asc' ? column : '',
    descs: order === 'desc' ? column : '',
    ...stockFilter(sort),
  }
}
