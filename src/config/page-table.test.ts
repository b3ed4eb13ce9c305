import { expect, test } from 'vitest'
import { findPageStyle } from './page-table'
import { routes } from './routes'

test('every page stands once', () => {
  expect(new Set(routes.map(({ path }) => path)).size).toBe(routes.length)
})

test('back leads to pages that exist', () => {
  const paths = routes.map(({ path }) => path)
  expect(paths).toEqual(expect.arrayContaining(routes.flatMap(({ backTo }) => backTo ?? [])))
})

test.each([
  ['pages/home/index', { title: '微页面', pullDown: true, reachBottom: 400 }],
  ['pages/goods/goods-detail/index', { title: '商品详情' }],
  ['pages/coupon/coupon-nopay-list/index', { pullDown: false }],
  ['pages/login/authorization', {}],
  ['pages/home/dashboard/index', undefined],
  ['pages/nowhere', undefined],
  ['', undefined],
])('the style of %j', (route, style) => {
  if (style) expect(findPageStyle(route)).toMatchObject(style)
  else expect(findPageStyle(route)).toBeUndefined()
})
