import type { HandOver } from './links'

export const GIFT_CARD = 3
const GOODS_IN_DETAIL = 1

export const ISSUED = 1
export const FAILED = 2

/** Asks anew for an invoice that there is a record of. */
export const isRepeated = (handOver?: HandOver) =>
  Number(handOver?.orderStatus) === FAILED || Boolean(handOver?.replace)

/** What the invoice names: 1 goods in detail, 2 goods by category, 3 gift card. */
export function contentOf(handOver?: HandOver) {
  const type = Number(handOver?.orderInvoiceType) || GOODS_IN_DETAIL
  // The order list sends its tab: the second one has the gift cards. A record brings its own content.
  if (isRepeated(handOver)) return type
  return type === 2 ? GIFT_CARD : type
}

/** The one order or receipt that the form names; nothing for several. */
export function receiptIn({ xid }: HandOver) {
  const numbers = String(xid).split(',')
  return numbers.length === 1 ? numbers[0] : ''
}
