import type { OrderItem } from '@/api/records/order'
import type { Id } from '@/api/records/result'
import { toPage } from '@/app/navigate'

export const ORDER_LIST = '/pages/order/order-list/index'
export const REFUND_LIST = '/pages/order/order-refunds/index'
export const REFUND_PROGRESS = '/pages/order/order-refunds/form/index'

export const openOrder = (id?: Id) => toPage('/pages/order/order-detail/index', { query: { id } })
export const openShop = (id?: Id) => toPage('/pages/shop/shop-detail/index', { query: { id } })
export const openInvoice = (id?: Id) => toPage('/pages/invoice/invoiceCenter/invoiceDesc', { query: { id } })
export const openAppraisal = (orderId: Id) => toPage('/pages/appraises/form/index', { query: { orderId } })
export const openRefund = (orderItemId?: Id) => toPage(REFUND_PROGRESS, { query: { orderItemId } })

/** The progress of a single refund, or the list that holds several. */
export const openAfterSale = (items: OrderItem[]) =>
  items.length === 1 ? openRefund(items[0].id) : toPage(REFUND_LIST)

export const openLogistics = (logistics?: { id: Id } | null) =>
  toPage('/pages/order/order-logistics/index', { query: { id: logistics?.id } })

export function applyForRefund(itemIds: Id[]) {
  if (itemIds.length)
    toPage('/pages/order/order-refunds/submit/index', { query: { orderItemId: itemIds.join(',') } })
}

export function openGoods({ isDiy, spuId }: OrderItem) {
  if (Number(isDiy)) toPage('/pages/gift/diy/create-gift-card/index', { query: { diyCardType: isDiy } })
  else toPage('/pages/goods/goods-detail/index', { query: { id: spuId } })
}
