import { isClosed, type OrderInfo } from '@/api/records/order'
import { isDueForFriend } from '@/app/payments/standings'
import { hasAmount, sumOf } from '@/utils/money'
import { listOf } from '@/utils/values'

/** An order knows its freight and what the buyer's wallet has paid; its items don't. */
const priceOf = ({ paymentPrice, listOrderItem }: OrderInfo) =>
  hasAmount(paymentPrice) ? paymentPrice : sumOf(...listOf(listOrderItem).map((item) => item.paymentPrice))

/**
 * What a friend sees of the orders that were placed together: the unpaid ones among those that the link names, or among
 * all. If none is unpaid, all of them show. Undefined without an order.
 */
export function payableOf(
  response: OrderInfo[] | null | undefined,
  { userId, named = '' }: { userId: unknown; named?: string },
) {
  const ids = named.split(',').filter(Boolean)
  const asked = listOf(response).filter(({ id }) => !ids.length || ids.includes(String(id)))
  if (!asked.length) return undefined
  const due = asked.filter(isDueForFriend)
  const shown = due.length ? due : asked
  const items = shown.flatMap((order) => listOf(order.listOrderItem))
  const isBuyer = String(asked[0].userId ?? '') === String(userId ?? '')
  return {
    orderIds: shown.map(({ id }) => id),
    items,
    total: sumOf(...shown.map(priceOf)),
    mayPay: due.length > 0 && items.length > 0 && !isBuyer,
    /** Why nothing is left to pay. */
    ending: due.length ? '' : asked.every(isClosed) ? '订单已关闭' : '订单已支付',
  }
}
