import { getBills as getInvoiceableAmount, type StoreReceipt } from '@/api/invoices'
import { unwrap } from '@/api/request'

/** Identifies a receipt. Its number alone is not unique, as another store may use the same one. */
export const receiptKey = ({ shmarket, shbillno }: StoreReceipt) => `${shmarket}-${shbillno}`

export const NOTHING_LEFT = '订单可开金额为0，不能开取发票'

/** Asks the store how much of these receipts (joined by commas) can still be invoiced. Empty for 0. */
export async function worthOf(shBillNos: string) {
  const amount = Number(await unwrap(getInvoiceableAmount({ shBillNos })))
  return amount > 0 ? amount.toFixed(2) : ''
}
