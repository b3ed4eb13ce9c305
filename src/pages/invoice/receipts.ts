import { getBills as getInvoiceableAmount, type StoreReceipt } from '@/api/invoices'
import { unwrap } from '@/api/request'

/** What names a receipt: its number alone may stand on one of another store too. */
export const receiptKey = ({ shmarket, shbillno }: StoreReceipt) => `${shmarket}-${shbillno}`

export const NOTHING_LEFT = '订单可开金额为0，不能开取发票'

/** How much of these receipts, joined by commas, can be invoiced: only the store knows. Nothing for 0. */
export async function worthOf(shBillNos: string) {
  const amount = Number(await unwrap(getInvoiceableAmount({ shBillNos })))
  return amount > 0 ? amount.toFixed(2) : ''
}
