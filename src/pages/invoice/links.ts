import type { InvoiceRecord, OnlineInvoiceOrder } from '@/api/invoices'
import type { Amount, Id } from '@/api/records/result'
import { toPage } from '@/app/navigate'
import { navigateTo, pageUrl, type Query } from '@/platform/pages'
import { handOvers } from '@/store/hand-overs'
import { getUserInfo } from '@/store/user'
import { parseJson } from '@/utils/values'

/** What the form is told about the purchases to invoice. */
export interface HandOver {
  /** The id of the first order, the receipts joined by commas, or the id of the invoice that is requested again. */
  xid: Id
  invoiceAmount?: Amount
  /** "2" for gift-card orders. For an invoice that is requested again, its own content. */
  orderInvoiceType?: Amount
  orderImg?: string
  /** The name of the record in `tickedOrders` that has all orders. */
  orders?: string
  scene?: Amount
  /** 2: a failed invoice is requested again. */
  orderStatus?: number
  /** An issued invoice is replaced by another one. */
  replace?: boolean
}

/** The online orders that were ticked for one invoice. */
export const tickedOrders = handOvers<OnlineInvoiceOrder[]>('invoice')

/** The member whose purchases the form is about. In the URL, because another member may open that after signing in. */
const ownUser = () => ({ userId: getUserInfo()?.id })
const isOwn = ({ userId }: Query) => !userId || userId === String(getUserInfo()?.id)

export const writeInvoice = (handOver: HandOver) =>
  toPage('/pages/invoice/invoiceCenter/writeInvoice', {
    query: { callbackParameter: JSON.stringify(handOver), ...ownUser() },
  })

export const handOverOf = (query: Query) =>
  isOwn(query) ? parseJson<HandOver>(query.callbackParameter) : undefined

/** The parking charges that are to be invoiced. */
export interface Charges {
  invoiceAmount: Amount
  callbackParameter: string
  totalPlateNo: string
}

export const invoiceCharges = (charges: Charges) =>
  toPage('/pages/invoice/parkApply/openInvoice', {
    query: { params: JSON.stringify(charges), ...ownUser() },
  })

export const chargesOf = (query: Query) => (isOwn(query) ? parseJson<Charges>(query.params) : undefined)

/** `beyondLimit`: the invoice must stay open, as the user comes back to it. */
export const resendInvoice = ({ id, email }: InvoiceRecord) =>
  navigateTo(pageUrl('/pages/invoice/parkApply/againInvoice', { invoiceId: id, toEmail: email ?? '' }), {
    beyondLimit: true,
  })
