import { describe, expect, test } from 'vitest'
import type { GoodsSpu } from '@/api/records/goods'
import {
  pageShowsDiscount,
  posterShowsDiscount,
  preferentialPrice,
  reductionsOf,
  shownPrice,
} from './estimate'
import { readLink } from './link'
import { offerOf, presaleLines } from './offer'
import { plainPoster, pricedPoster, widthOf } from './poster'

const goodsOf = (fields: Partial<GoodsSpu> = {}): GoodsSpu => ({
  id: '1',
  name: '大衣',
  shelf: '1',
  verifyStatus: '1',
  isCanBuy: 1,
  priceDown: '99.90',
  ...fields,
})

const SOLD_OUT = [{ id: '1', stock: 0 }]

test.each<[Partial<GoodsSpu>, string]>([
  [{}, 'buy'],
  [{ skus: SOLD_OUT }, 'reminder'],
  [{ skus: [{ id: '1' }] }, 'buy'],
  [{ verifyStatus: '0' }, 'reminder'],
  [{ skus: SOLD_OUT, newCustomerGoods: {} }, 'sold-out'],
  [{ priceDown: undefined }, 'unpriced'],
  [{ priceDown: undefined, skus: [{ id: '1', stock: 5, salesPrice: '99.90' }] }, 'buy'],
  [{ isCanBuy: '0' }, 'level'],
  [{ spuType: 3, isCanBuy: false }, 'level'],
  [{ spuType: '5' }, 'exchange'],
  [{ spuType: 3, skus: SOLD_OUT }, 'exchanged-out'],
])('the bottom bar of %o offers %s', (fields, offer) => {
  expect(offerOf(goodsOf(fields))).toBe(offer)
})

test.each([
  ['', 'buy'],
  ['102', 'level'],
])('a guest, who has no level yet, is offered goods for level "%s": %s', (memberLevelLimit, offer) => {
  const goods = goodsOf({ isCanBuy: undefined, memberLevelLimit })
  expect(offerOf(goods, undefined, { isGuest: true })).toBe(offer)
})

test('an announced pre-sale names its start', () => {
  expect(presaleLines(goodsOf({ goodsSpuInfoVo: { presaleStartTime: '2027-01-08 10:00:00' } }))).toEqual([
    '01月08日',
    '10:00 开售',
  ])
})

test('an estimate of zeros has no reduction and no saving, and leaves the own price', () => {
  const estimatedPriceVo = {
    coupon: '0.00',
    discountPrice: '0.0',
    promotionsDiscountPrice: 0,
    estimatedPrice: '0',
    originalPrice: 129,
  }
  const goods = goodsOf({ estimatedPriceVo })
  expect([reductionsOf(estimatedPriceVo), preferentialPrice(goods), shownPrice(goods)]).toEqual([
    [],
    '',
    99.9,
  ])
})

test('page and poster each read their own showDiscount first', () => {
  const both = goodsOf({ showDiscount: 0, estimatedPriceVo: { showDiscount: 1 } })
  expect([pageShowsDiscount(both), posterShowsDiscount(both)]).toEqual([false, true])
  expect(pageShowsDiscount(goodsOf({ estimatedPriceVo: { showDiscount: '0' } }))).toBe(false)
  expect(posterShowsDiscount(goodsOf({ showDiscount: '1' }))).toBe(true)
})

test("a link's offer stays with its own goods, and its sharer with all", () => {
  const link = readLink({ scene: '7&x', id: '8', skuId: '71', customerGoodsId: '5', sharer_user_code: 'QH1' })
  expect(link.urlOf('7')).toBe(
    '/pages/goods/goods-detail/index?id=7&skuId=71&customerGoodsId=5&sharer_user_code=QH1',
  )
  expect(link.urlOf('9')).toBe('/pages/goods/goods-detail/index?id=9&sharer_user_code=QH1')
})

describe('the poster', () => {
  const estimatedPriceVo = {
    estimatedPrice: 11299.99,
    originalPrice: 15999.99,
    promotionsDiscountPrice: 2400.55,
    discountPrice: 1199.45,
    coupon: 1100,
  }

  test('keeps three large reductions apart and inside the picture', () => {
    const { texts } = pricedPoster(goodsOf({ showDiscount: 1, estimatedPriceVo }))
    for (const y of [424, 456]) {
      const line = texts.filter((text) => text.y === y)
      expect(line.length).toBeGreaterThanOrEqual(5)
      line.forEach(({ x, text, fontSize }, index) => {
        expect(x + widthOf(text as string) * fontSize!).toBeLessThanOrEqual(line[index + 1]?.x ?? 615)
      })
    }
  })

  test('has no price background without a breakdown', () => {
    const goods = goodsOf({ showDiscount: 0, estimatedPriceVo })
    expect(pricedPoster(goods)).toEqual(plainPoster(goods))
  })

  test.each([
    [16, '衣'.repeat(16)],
    [17, `${'衣'.repeat(14)}...`],
  ])('prints a name of %i letters', (length, printed) => {
    expect(plainPoster(goodsOf({ name: '衣'.repeat(length) })).texts[0].text).toBe(printed)
  })
})

test.each([
  [{ promotionsDiscountPrice: 3, discountPrice: 2, coupon: 1 }, ['折扣减免', '优惠券', '折扣活动']],
  [{ promotionsDiscountPrice: 3, discountPrice: 2 }, ['折扣减免', '折扣活动']],
  [{ promotionsDiscountPrice: 3, coupon: 1 }, ['折扣活动', '优惠券']],
  [{ discountPrice: 2, coupon: 1 }, ['折扣减免', '优惠券']],
])('the poster orders the reductions %o from left to right', (reductions, labels) => {
  const estimatedPriceVo = { showDiscount: 1, originalPrice: 99, estimatedPrice: 93, ...reductions }
  const { texts } = pricedPoster({ id: '1', name: '口红', estimatedPriceVo } as GoodsSpu)
  expect(texts.map(({ text }) => String(text)).filter((text) => labels.includes(text))).toEqual(labels)
})
