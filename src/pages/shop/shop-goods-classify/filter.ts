import { decodeAgain } from '@/platform/pages/encoded'
import type { Query } from '@/platform/pages/url'

const FIELDS = [
  'shopId',
  'brandCategoryShopFirst',
  'brandCategoryShopSecond',
  'categoryShopFirst',
  'categoryShopSecond',
  'name',
  'couponUserId',
]
/** They count only with `categoryType` "2": a category of the whole mall, narrowed to a brand. */
const MALL_CATEGORY_FIELDS = ['categorySecond', 'shopBrandId']

export function filterOf(query: Query) {
  const fields = query.categoryType === '2' ? [...FIELDS, ...MALL_CATEGORY_FIELDS] : FIELDS
  const filter = Object.fromEntries(Object.entries(query).filter(([key]) => fields.includes(key)))
  return filter.name ? { ...filter, name: decodeAgain(filter.name) } : filter
}
