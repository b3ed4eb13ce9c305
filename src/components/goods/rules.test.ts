import { beforeEach, expect, test } from 'vitest'
import type { GoodsSpu } from '@/api/records/goods'
import { globalData } from '@/store/global-data'
import { moveLastCard, spread } from './columns'
import { flightPath } from './flight'
import {
  isAfterCoupons,
  isDiscounted,
  plainPriceOf,
  priceOf,
  priceStyle,
  retailPriceOf,
  savingOf,
  surplusOf,
} from './marks'
import type { WaterfallEntry } from './records'

const goodsOf = (estimatedPriceVo?: object, priceDown: string | number = '129.00') =>
  ({ id: 1, name: '', priceDown, estimatedPriceVo }) as GoodsSpu

beforeEach(() => (globalData.theme.customFiled = null))

test('zero in any of its forms is no discount, and one price in two forms no cut', () => {
  const none = { estimatedPrice: 99, discountPrice: '0.0', promotionsDiscountPrice: '0.00', coupon: 0 }
  expect(isDiscounted(goodsOf(none))).toBe(false)
  expect(isDiscounted(goodsOf({ ...none, coupon: '10' }))).toBe(true)
  expect(isDiscounted(goodsOf({ ...none, estimatedPrice: null, coupon: '10' }))).toBe(false)
  expect(isDiscounted(goodsOf())).toBe(false)

  expect(surplusOf(goodsOf({ originalPrice: '100', estimatedPrice: 79.9 }))).toBe(20.1)
  expect(surplusOf(goodsOf({ originalPrice: '129.00', estimatedPrice: '129.0' }))).toBe(0)
  expect(surplusOf(goodsOf({ estimatedPrice: '129.0' }))).toBe(0)
  expect(surplusOf(goodsOf({ originalPrice: '0.0', price: '100.0', estimatedPrice: '80.0' }))).toBe(20)
  expect(surplusOf(goodsOf({ originalPrice: '0.0', estimatedPrice: '0.0' }))).toBe(0)
  expect(savingOf(goodsOf({ totalDiscountPrice: '0.0' }))).toBeUndefined()
  expect(priceOf(goodsOf({ estimatedPrice: '99.00' }))).toBe('99.00')
  expect(priceOf(goodsOf({ estimatedPrice: '0.0' }))).toBe('129.00')

  expect(retailPriceOf(goodsOf({ originalPrice: 129 }))).toBeUndefined()
  expect(retailPriceOf(goodsOf({}))).toBeUndefined()
  expect(retailPriceOf(goodsOf({ originalPrice: '159.00' }))).toBe('159.00')
  expect(isAfterCoupons(goodsOf({ price: 129 }))).toBe(false)
  expect(isAfterCoupons(goodsOf({ price: '139' }))).toBe(true)
  expect(isAfterCoupons(goodsOf({ price: '0.0' }))).toBe(false)
  expect(isAfterCoupons(goodsOf())).toBe(false)
  expect(plainPriceOf(goodsOf({ originalPrice: '159.00' }))).toBe('129.00')
  expect(plainPriceOf(goodsOf({ originalPrice: '159.00' }, ''))).toBe('159.00')
})

test('a theme that says nothing, or nothing readable, has the strip as its price tag', () => {
  for (const [theme, style] of [
    [null, 2],
    ['{', 2],
    ['{"spuPriceStyle":""}', 2],
    ['{"spuPriceStyle":"1"}', 1],
  ] as const) {
    globalData.theme.customFiled = theme
    expect(priceStyle.value, String(theme)).toBe(style)
  }
})

const list = (count: number): WaterfallEntry[] =>
  Array.from({ length: count }, (_goods, id) => ({ id, name: '' }))
const ids = (columns: ReturnType<typeof spread>) =>
  columns.map((column) => column.map(({ goods }) => goods.id))

test('goods go into their columns in order, the first ten with their rank', () => {
  expect(ids(spread(list(5), true))).toEqual([
    [0, 2, 4],
    [1, 3],
  ])
  expect(ids(spread(list(12), false))).toEqual([
    [0, 3, 6, 9],
    [1, 5, 7, 11],
    [2, 4, 8, 10],
  ])

  const led = spread([{ type: 'swiper' }, ...list(11)], true)
  expect(ids(led)[0]).toEqual([1, 3, 5, 7, 9])
  const ranks = led.flat().sort((a, b) => Number(a.goods.id) - Number(b.goods.id))
  expect(ranks.map(({ rank }) => rank)).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9, 10, undefined])
})

test.each([
  { heights: [1004, 700], card: 280, expected: ['a', 'cdb'] },
  { heights: [700, 1500], card: 280, expected: ['abd', 'c'] },
  { heights: [1003, 700], card: 280, expected: ['ab', 'cd'] },
  { heights: [1100, 700], card: 450, expected: ['ab', 'cd'] },
])('columns of $heights px with a last card of $card px become $expected', ({ heights, card, expected }) => {
  const columns = moveLastCard([[...'ab'], [...'cd']], heights, card)
  expect(columns.map((column) => column.join(''))).toEqual(expected)
})

test('a picture flies from the finger to the cart, whichever side of it the finger is', () => {
  const cart = { x: 300, y: 700 }
  const fromRight = flightPath({ x: 380, y: 200 }, cart)
  expect(fromRight).toHaveLength(30)
  expect(fromRight[0]).toEqual({ x: 380, y: 200 })
  expect(fromRight.at(-1)).toEqual(cart)

  const fromLeft = flightPath({ x: 300, y: 900 }, cart)
  expect(fromLeft).toHaveLength(28)
  expect(Math.min(...fromLeft.map(({ y }) => y))).toBeLessThan(cart.y)
})
