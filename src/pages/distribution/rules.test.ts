import { expect, test } from 'vitest'
import { notBelowZero } from './amounts'
import { sortedBy, BY_DEFAULT, type SortKey } from './distribution-commodity-center/sorting'
import { hasStatus } from './withdrawal'

test('goods are sorted by the columns that the server knows; the price has three turns', () => {
  const tapped = (taps: SortKey[], isMine = false) =>
    taps.reduce((sorting, key) => sortedBy(key, sorting, { isMine }), BY_DEFAULT)
  const PRICE = 'goods_spu.price_down'
  expect(tapped(['price'])).toEqual({ key: 'price', ascs: '', descs: PRICE })
  expect(tapped(['price', 'price'])).toEqual({ key: 'price', ascs: PRICE, descs: '' })
  expect(tapped(['price', 'price', 'price'])).toEqual({ ascs: '', descs: '' })
  expect(tapped(['price', 'price', 'default'])).toBe(BY_DEFAULT)
  expect(tapped(['commission']).descs).toBe('rebate_amt')
  expect(tapped(['commission'], true).descs).toBe('distributionCommissionNum')
})

test('a running withdrawal has a status also when it comes as a number', () => {
  expect([0, '0', '1', '', null, undefined].map(hasStatus)).toEqual([true, true, true, false, false, false])
  expect([-3, '0', '1234.5', undefined].map(notBelowZero)).toEqual([0, 0, '1234.5', 0])
})
