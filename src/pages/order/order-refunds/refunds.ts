import { orderItemGet, orderItemListGet } from '@/api/orders'
import type { OrderInfo, OrderRefund, RefundItem, RefundRow } from '@/api/records/order'
import { unwrap } from '@/api/request'
import type { LoadOptions } from '@/composables/load-on'
import { useLoader, type Loader } from '@/composables/loader'
import { targets } from '@/store/targets'
import { listOf } from '@/utils/values'
import { Delivery, is } from '../orders'

/** The refund pages take one item id, or several joined by ",". */
export const isBatch = (orderItemId: string) => orderItemId.includes(',')

/** Resolves with nothing when there is no such item. */
async function loadItems(ids: string) {
  if (!ids) return undefined
  const items = listOf(
    isBatch(ids) ? await unwrap(orderItemListGet({ ids })) : [await unwrap(orderItemGet(ids))],
  )
  return items.length ? items : undefined
}

/** The step target of these items' order. Items may lack its id, but have its number. */
export function targetOf(items?: RefundItem[]) {
  const item = items?.[0]
  return targets.order(item?.orderId ?? item?.orderNo)
}

/** The items that a refund page is about. They are read again after every step on their order. */
export function useItems(
  ids: string,
  onLoaded: (items: RefundItem[]) => unknown,
  loadOn?: LoadOptions['loadOn'],
) {
  const items: Loader<RefundItem[]> = useLoader(() => loadItems(ids), {
    loadOn,
    about: () => targetOf(items.data),
    onLoaded,
  })
  return items
}

export const refundsOf = (item: RefundItem) => listOf(item.listOrderRefunds)

/** A refund of the freight is less than the item's price, so the refund's own amount comes first. */
export const refundAmountOf = (refund: OrderRefund | undefined, item: RefundItem) =>
  Number(refund?.refundAmount) > 0 ? refund?.refundAmount : item.paymentPrice

export const canWithdraw = (item: RefundItem) => is(item.status, '1', '2')

const AWAITS_GOODS = '21'
const GOODS_RECEIVED = '收到退货同意退款'

/** What is shown of the parcel that goes back to the seller, if the refund has one. */
export function returnOf({ orderLogistics, orderInfo, status, statusDesc }: OrderRefund) {
  if (!orderLogistics) return undefined
  const isReceived = statusDesc === GOODS_RECEIVED
  const showsAddress =
    isReceived || (is(orderInfo?.deliveryWay, Delivery.Express) && is(status, AWAITS_GOODS))
  return { ...orderLogistics, isReceived, showsAddress }
}

/** The order of a refund as far as the row tells it, for the order actions that a refund card may offer. */
export const orderOf = ({ orderId, orderInfo, orderItem }: RefundRow): OrderInfo => ({
  id: orderId,
  orderNo: orderInfo?.orderNo,
  shopInfo: orderInfo?.shopInfo,
  listOrderItem: orderItem ? [orderItem] : [],
  salesPrice: orderItem?.salesPrice ?? 0,
  paymentPrice: orderItem?.paymentPrice ?? 0,
  orderLogistics: orderItem?.orderLogistics,
})
