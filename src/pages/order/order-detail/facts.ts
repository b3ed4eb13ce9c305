import type { OrderInfo } from '@/api/records/order'
import { invoiceStateText } from '@/components/invoices/states'
import type { Query } from '@/platform/pages'
import { hasAmount, sumOf, type Money } from '@/utils/money'
import { getUrlParam } from '@/utils/query'
import { is, itemsOf } from '../orders'

/** A scanned code brings the order as a whole link in `q`. */
export const orderIdOf = ({ id, q }: Query) => (q && getUrlParam(q, 'id')) || id

export const ORDER_SOURCES: Record<string, string> = {
  MA: '小程序',
  'H5-WX': '公众号H5',
  H5: '普通H5',
  APP: 'APP',
  'H5-PC': 'PC端H5',
}

/** An invoice that is reversed, or being reversed, can't be opened. */
export const invoiceState = ({ status }: NonNullable<OrderInfo['orderInvoice']>) => ({
  text: invoiceStateText(status),
  canOpen: !is(status, '6', '8'),
})

/** The rows above the final amount. */
export function amountRows(order: OrderInfo) {
  const items = itemsOf(order)
  const rows: [label: string, sign: string, amount: Money][] = [
    ['商品总额', '', order.salesPrice],
    ['商品折扣金额', '−', Number(order.paymentPromotionsPrice) || undefined],
    ['工本费', '+', order.additionalFee],
    ['运费', '+', order.freightPrice],
    ['零钱', '−', order.paymentPursePrice],
    ['已退金额', '−', items.length ? sumOf(...items.map((item) => item.refundAmount)) : undefined],
    ['优惠金额', '−', order.paymentCouponPrice],
    ['积分抵扣金额', '−', order.paymentPointsPrice],
  ]
  return rows
    .map(([label, sign, amount]) => ({ label, sign, amount }))
    .filter(({ amount }) => hasAmount(amount))
}
