import { expect, test } from 'vitest'
import type { RefundItem } from '@/api/records/order'
import { openOf } from './application'

const fresh = { paymentPrice: 129, status: '0', marginPrice: 129, marginQuantity: 1 }
const refunded = {
  ...{ paymentPrice: 129, status: '3', refundPrice: 129, refundQuantity: 1 },
  ...{ marginPrice: 0, marginQuantity: 0 },
}
const partly = { ...refunded, marginPrice: 90, refundPrice: 39 }
const running = { ...fresh, status: '1' }
const owed = { ...refunded, freightPrice: 8 }

test.each<[what: string, items: Partial<RefundItem>[], open: number[]]>([
  ['goods without a refund', [fresh], [0]],
  ['goods without a refund and without figures', [{ status: '0' }, {}], [0, 1]],
  ['a part of the money for all pieces', [partly], [0]],
  ['the same as texts', [{ ...partly, marginPrice: '90.00', marginQuantity: '0' }], [0]],
  ['the same after another application was withdrawn', [{ ...partly, status: '0' }], [0]],
  ['the same, for which another application runs', [{ ...partly, status: '2' }], []],
  ['pieces that cost nothing', [{ ...refunded, marginQuantity: 1 }], [0]],
  ['nothing', [refunded], []],
  ['nothing, as texts', [{ ...refunded, marginPrice: '0.00', marginQuantity: '0' }], []],
  ['nothing that the figures tell of', [{ status: '3' }], []],
  ['some of the goods', [refunded, fresh, running, partly], [1, 3]],
  ['the freight alone, which all goods name', [owed, owed], [0]],
  ['the freight, after it was refunded with one of the goods', [{ ...owed, refundPrice: 137 }, owed], []],
  ['the freight, while another refund runs', [owed, running], []],
])('left to refund: %s', (_what, items, open) => {
  const found = items.map((item, index) => ({ id: String(index), ...item }) as RefundItem)
  expect(openOf(found).map(({ id }) => Number(id))).toEqual(open)
})
