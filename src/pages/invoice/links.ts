import type { InvoiceRecord, OnlineInvoiceOrder } from '@/api/invoices'
import type { Amount, Id } from '@/api/records/result'
import { toPage } from '@/app/navigate'
import type { Query } from '@/platform/pages'
import { handOvers } from '@/store/hand-overs'
import { getUserInfo } from '@/store/user'
import { parseJson } from '@/utils/values'

/** What the form learns of what it is to invoice. */
export interface HandOver {
  /** The first order's id, the receipts joined by commas, or the record that is asked for again. */
  xid: Id
  invoiceAmount?: Amount
  /** "2" for gift-card orders. With `orderStatus` or `replace` it is the record's own content. */
  orderInvoiceType?: Amount
  orderImg?: string
  /** The name under which `tickedOrders` has all orders. */
  orders?: string
  scene?: Amount
  /** 2: asks again for a failed invoice. */
  orderStatus?: number
  /** Asks for another invoice in place of an issued one. */
  replace?: boolean
}

/** The online orders that were ticked for one invoice. */
export const tickedOrders = handOvers<OnlineInvoiceOrder[]>('invoice')

/** The member whose purchases a form is about. Its address outlives his sign-in. */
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

export const openHistory = () => toPage('/pages/invoice/parkApply/history')
export const openCentre = () => toPage('/pages/invoice/invoiceCenter/index')
export const resendInvoice = ({ id, email }: InvoiceRecord) =>
  toPage('/pages/invoice/parkApply/againInvoice', { query: { invoiceId: id, toEmail: email ?? '' } })
