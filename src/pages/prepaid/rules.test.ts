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

const FRIEND = { userId: 2 }
const two = (first: object, second: object) => [order({ id: 7, ...first }), order({ id: 8, ...second })]

test.each([
  ['an unpaid order with its freight', [order({})], FRIEND, 18.1, true, ''],
  ['a state written as "0"', [order({ status: '0' })], FRIEND, 18.1, true, ''],
  ['two orders, one without a price', two({}, { paymentPrice: null }), FRIEND, 28.2, true, ''],
  ['one order of two', two({}, { paymentPrice: 5 }), { ...FRIEND, named: '8' }, 5, true, ''],
  ['what is left of two', two({ status: '5' }, { paymentPrice: 5 }), FRIEND, 5, true, ''],
  ['a paid order', two({ status: '1' }, { status: '5' }), FRIEND, 36.2, false, '订单已支付'],
  ['a closed order', [order({ status: '5' })], FRIEND, 18.1, false, '订单已关闭'],
  ['the buyer', [order({})], { userId: '1' }, 18.1, false, ''],
])('%s', (_name, orders, visit, total, mayPay, ending) => {
  expect(payableOf(orders, visit)).toMatchObject({ total, mayPay, ending })
})

test('without an order there is nothing to pay', () => {
  expect([null, [], undefined].map((orders) => payableOf(orders, FRIEND))).toEqual([
    undefined,
    undefined,
    undefined,
  ])
})
