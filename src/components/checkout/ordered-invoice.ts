import { attempt } from '@/api/errors'
import { onlineOrderPreInvoice, type InvoiceRequest } from '@/api/invoices'
import type { Amount, Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'
import type { Target } from '@/store/targets'

/*
 * The invoice that is ordered with a purchase. It is registered when the order is known, which may be after the phone has
 * ended the app: the order is then found again by a checkout that knows nothing of the invoice.
 */

export interface OrderedInvoice {
  purchase: Target
  request: InvoiceRequest & { spuType?: Amount }
}

const KEY = 'orderedInvoice'
const GIFT_CARDS = 6
const GIFT_CARD_CONTENT = 3

const invoiceOf = (purchase: Target) => {
  const ordered = readStorage(KEY)
  return ordered?.purchase === purchase ? ordered.request : undefined
}

/** Call it before the order is sent. */
export function noteInvoice(purchase: Target, request?: InvoiceRequest, spuType?: Amount) {
  if (!request) return void (invoiceOf(purchase) && removeStorage(KEY))
  const content = Number(spuType) === GIFT_CARDS ? { invoiceClassification: GIFT_CARD_CONTENT } : {}
  writeStorage(KEY, { purchase, request: { ...request, ...content, spuType } })
}

export function registerInvoices(purchase: Target, orders: { id: Id }[]) {
  const request = invoiceOf(purchase)
  if (!request) return
  removeStorage(KEY)
  for (const { id } of orders) void attempt(unwrap(onlineOrderPreInvoice({ ...request, orderId: id })))
}
