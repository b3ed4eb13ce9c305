import type { InvoiceRecord } from '@/api/invoices'
import type { Amount, Id } from '@/api/records/result'
import { toPage } from '@/app/navigate'
import type { Query } from '@/platform/pages'
import { parseJson } from '@/utils/values'

/** What the form learns of what it is to invoice. */
export interface HandOver {
  /** The first order's id, the receipts joined by commas, or the record that is asked for again. */
  xid: Id
  invoiceAmount?: Amount
  /** "2" for gift-card orders. With `orderStatus` or `replace` it is the record's own content. */
  orderInvoiceType?: Amount
  orderImg?: string
  scene?: Amount
  /** 2: asks again for a failed invoice. */
  orderStatus?: number
  /** Asks for another invoice in place of an issued one. */
  replace?: boolean
}

export const writeInvoice = (handOver: HandOver) =>
  toPage('/pages/invoice/invoiceCenter/writeInvoice', {
    query: { callbackParameter: JSON.stringify(handOver) },
  })

export const handOverOf = ({ callbackParameter }: Query) => parseJson<HandOver>(callbackParameter)

export const openHistory = () => toPage('/pages/invoice/parkApply/history')
export const openCentre = () => toPage('/pages/invoice/invoiceCenter/index')
export const resendInvoice = ({ id, email }: InvoiceRecord) =>
  toPage('/pages/invoice/parkApply/againInvoice', { query: { invoiceId: id, toEmail: email ?? '' } })
