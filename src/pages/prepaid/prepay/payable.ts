import type { OrderInfo } from '@/api/records/order'
import { hasAmount, sumOf } from '@/utils/money'
import { isOff, listOf } from '@/utils/values'

/** What a friend is shown of the orders that were placed together, and may pay. Nothing without an order. */
export function payableOf(response: OrderInfo[] | null | undefined, userId: unknown) {
  const orders = listOf(response)
  const first = orders.at(0)
  if (!first) return undefined
  const items = orders.flatMap((order) => listOf(order.listOrderItem))
  const isUnpaid = first.status == null || isOff(first.status)
  return {
    items,
    /** The orders know their freight and what the buyer's wallet has paid; their items don't. */
    total: sumOf(
      ...orders.map(({ paymentPrice, listOrderItem }) =>
        hasAmount(paymentPrice)
          ? paymentPrice
          : sumOf(...listOf(listOrderItem).map((item) => item.paymentPrice)),
      ),
    ),
    mayPay: isUnpaid && items.length > 0 && String(first.userId ?? '') !== String(userId ?? ''),
  }
}
