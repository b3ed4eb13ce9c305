import { expect, test } from 'vitest'
import type { OrderInfo } from '@/api/records/order'
import { payableOf } from './prepay/payable'

const order = (fields: object) =>
  ({
    userId: 1,
    paymentPrice: '18.10',
    listOrderItem: [{ id: 1, paymentPrice: 10.1 }],
    ...fields,
  }) as OrderInfo

test.each([
  ['an unpaid order with its freight', [order({})], 2, 18.1, true],
  ['a state written as "0"', [order({ status: '0' })], 2, 18.1, true],
  ['two orders, one without a price', [order({}), order({ paymentPrice: null })], 2, 28.2, true],
  ['a paid order', [order({ status: '1' })], 2, 18.1, false],
  ['the buyer himself', [order({})], '1', 18.1, false],
])('%s', (_name, orders, userId, total, mayPay) => {
  expect(payableOf(orders, userId)).toMatchObject({ total, mayPay })
})

test('without an order there is nothing to pay', () => {
  expect([null, [], undefined].map((orders) => payableOf(orders, 2))).toEqual([
    undefined,
    undefined,
    undefined,
  ])
})
