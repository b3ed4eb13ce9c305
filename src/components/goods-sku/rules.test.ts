import { describe, expect, test } from 'vitest'
import type { GoodsSku, GoodsSpec, GoodsSpu } from '@/api/records/goods'
import { actionsOf, SkuMode } from './actions'
import { skuPrices } from './prices'
import {
  correctQuantity,
  initSpecData,
  keepMarks,
  resolveSku,
  skuClick,
  specInfoOf,
  valueState,
} from './spec-tree'

const row = (id: string, ...values: string[]): GoodsSpec => ({
  id,
  value: id,
  leaf: values.map((value) => ({ id: value, value })),
})
const TREE = [row('颜色', '红', '蓝'), row('尺码', 'S', 'M')]

/** Its `specs` are in another order than the rows. */
const skuOf = (colour: string, size: string, fields: Partial<GoodsSku>): GoodsSku => ({
  id: colour + size,
  specs: [
    { specId: '尺码', specValueId: size, specValueName: size },
    { specId: '颜色', specValueId: colour, specValueName: colour },
  ],
  ...fields,
})

const goodsOf = (fields: Partial<GoodsSpu> = {}): GoodsSpu => ({
  id: '1',
  name: '衬衫',
  specType: '1',
  shelf: '1',
  verifyStatus: 1,
  isCanBuy: true,
  isShowShoppingCart: '1',
  priceDown: 129,
  skus: [skuOf('红', 'S', { stock: 0 }), skuOf('红', 'M', { stock: 5 }), skuOf('蓝', 'S', { stock: 3 })],
  ...fields,
})

describe('the choice', () => {
  test('always names the SKU that is bought', () => {
    const goods = goodsOf()
    let tree = initSpecData(TREE, goods)
    const tap = (rowIndex: number, value: string) =>
      resolveSku((tree = skuClick(tree, goods, rowIndex, value)), goods)?.id

    expect(specInfoOf(tree)).toBe('红;M')
    expect([valueState(tree, goods, 0, '蓝'), valueState(tree, goods, 1, 'S')]).toEqual([
      'disabled',
      'sold-out',
    ])
    expect(tap(0, '蓝')).toBe('红M')
    expect(tap(1, 'S')).toBe('红S')
    expect(tap(1, 'S')).toBeUndefined()
    expect(tap(0, '蓝')).toBe('蓝S')
  })

  test('fills the open row with its first value that exists', () => {
    const goods = goodsOf({ skus: [skuOf('红', 'S', { stock: 0 }), skuOf('蓝', 'M', { stock: 0 })] })
    const tree = initSpecData(TREE, goods)
    expect(specInfoOf(tree)).toBe('')
    expect(specInfoOf(skuClick(tree, goods, 0, '蓝'))).toBe('蓝;M')
  })

  test("starts on a cart line's SKU, else on the first that is on sale", () => {
    const goods = goodsOf({
      skus: [skuOf('红', 'S', { stock: 9, enable: '0' }), skuOf('蓝', 'M', { stock: 1 })],
    })
    expect(specInfoOf(initSpecData(TREE, goods))).toBe('蓝;M')
    expect(specInfoOf(initSpecData(TREE, goods, '红S'))).toBe('红;S')
  })

  test('outlasts a reload, also when it has been sold out, and is open once it is gone', () => {
    const before = initSpecData(TREE, goodsOf(), '蓝S')
    const afterReload = (fields?: Partial<GoodsSpu>) => {
      const goods = goodsOf(fields)
      return specInfoOf(keepMarks(initSpecData(TREE, goods), before, goods))
    }
    expect(afterReload()).toBe('蓝;S')
    expect(afterReload({ skus: [skuOf('红', 'M', { stock: 5 }), skuOf('蓝', 'S', { stock: 0 })] })).toBe(
      '蓝;S',
    )
    expect(afterReload({ skus: [skuOf('红', 'M', { stock: 5 })] })).toBe('')
  })

  test('has no SKU while the tree of several specifications is missing, unless there are none', () => {
    expect(resolveSku(initSpecData(null, goodsOf()), goodsOf())).toBeUndefined()
    expect(resolveSku([], goodsOf({ specType: 0 }))?.id).toBe('红S')
    expect(resolveSku([], goodsOf({ skus: [{ id: '2' }] }))?.id).toBe('2')
  })
})

test.each([
  [9, { stock: 5 }, 5, '您好，购买不数量不能大于库存'],
  [0, { stock: 5 }, 1, '您好，购买数量至少为1'],
  [1, { stock: 5, minBuyNum: 3 }, 3, '您好，购买数量至少为3'],
  [1, { stock: 2, minBuyNum: 3 }, 0, undefined],
  [2, { stock: -1 }, 0, undefined],
  [9, {}, 9, undefined],
])('a quantity of %i for %o becomes %i', (before, sku, quantity, message) => {
  expect(correctQuantity(before, { id: '1', ...sku })).toEqual({ quantity, message })
})

test.each<[string, Partial<GoodsSpu>, Partial<GoodsSku>, SkuMode, string[]]>([
  ['ordinary goods', {}, {}, SkuMode.Choose, ['cart', 'checkout']],
  ['a low member level', { isCanBuy: '0' }, {}, SkuMode.Choose, []],
  ['goods off the shelf', { shelf: '0' }, {}, SkuMode.Buy, []],
  ['an announced pre-sale', { presaleType: '1' }, {}, SkuMode.Choose, ['cart']],
  ['a sibling without cart', { isShowShoppingCart: 0 }, {}, SkuMode.Cart, []],
  ['too little stock', {}, { minBuyNum: 9 }, SkuMode.Cart, []],
  ['a disabled SKU', {}, { enable: 0 }, SkuMode.Choose, []],
  ['goods without a price', { priceDown: undefined }, {}, SkuMode.Choose, []],
  ['a price of zero', { priceDown: undefined }, { salesPrice: 0 }, SkuMode.Choose, ['cart', 'checkout']],
  ['points goods', { spuType: '5', priceDown: undefined, shelf: '0' }, {}, SkuMode.Choose, ['pay']],
])('what the selector allows for %s', (_name, goods, sku, mode, allowed) => {
  const actions = actionsOf({
    goods: goodsOf(goods),
    sku: { id: '1', stock: 5, ...sku },
    mode,
    canSubmit: true,
  })
  expect(actions.filter(({ disabled }) => !disabled).map(({ does }) => does)).toEqual(allowed)
})

test('a SKU without an estimate shows its sales price, and a saving shows only above 0', () => {
  const estimatedPriceVo = { price: '129.00', promotionsDiscountPrice: 29.1, estimatedPrice: 89.9 }
  const goods = goodsOf({ priceDown: '99.90', priceUp: 120, estimatedPriceVo })
  expect(skuPrices(goods)).toEqual({ range: ['99.90', 120], afterCoupon: 89.9, saving: 10 })
  expect(skuPrices(goods, { id: '1', salesPrice: 120 }).range).toEqual([120])
  expect(
    skuPrices(goods, { id: '1', estimatedPriceVo: { price: 120, estimatedPrice: 120 } }).saving,
  ).toBeUndefined()
})
