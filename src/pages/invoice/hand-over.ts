import { Content } from '@/api/invoices'
import type { HandOver } from './links'

export const ISSUED = 1
export const FAILED = 2

/** Whether a failed or issued invoice is requested again. */
export const isRepeated = (handOver?: HandOver) =>
  Number(handOver?.orderStatus) === FAILED || Boolean(handOver?.replace)

/** What the invoice lists: 1 goods in detail, 2 goods by category, 3 gift card. */
export function contentOf(handOver?: HandOver) {
  const type = Number(handOver?.orderInvoiceType) || Content.Goods
  // From the order list, this is the number of its tab: the second one has the gift cards.
  if (isRepeated(handOver)) return type
  return type === 2 ? Content.GiftCard : type
}

/** The order or receipt number that the form shows; empty if there are several. */
export function receiptIn({ xid }: HandOver) {
  const numbers = String(xid).split(',')
  return numbers.length === 1 ? numbers[0] : ''
}
