import { promiseTimeout } from '@vueuse/core'
import { attempt } from '@/api/errors'
import { Content, onlineOrderPreInvoice, type InvoiceRequest } from '@/api/invoices'
import { isGiftCard } from '@/api/records/goods'
import type { Amount, Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { tell } from '@/platform/dialogs'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'
import { sentStep } from '@/store/steps'
import type { Target } from '@/store/targets'
import { isUserLogin } from '@/utils/login'
import { listOf } from '@/utils/values'
import { findPlaced } from './placing'

/*
 * The invoice that a buyer asks for at checkout. It can only be registered once the order exists. The phone may have
 * ended the app by then, so the request is stored until the order is found.
 */

export interface OrderedInvoice {
  purchase: Target
  request: InvoiceRequest & { spuType?: Amount }
}

const KEY = 'orderedInvoice'
/** The server may still be at work on the order. */
const PAUSES = [0, 3000]

/** The invoice requests of orders that seem to have failed. If the next tap finds the order, its request is needed. */
const withdrawn = new Map<Target, OrderedInvoice['request']>()

const readAll = () => listOf(readStorage(KEY))
const invoiceOf = (purchase: Target) => readAll().find((ordered) => ordered.purchase === purchase)?.request

/** Stores or removes the request of this purchase. An earlier one may still wait for its own order. */
function write(purchase: Target, request?: OrderedInvoice['request']) {
  const others = readAll().filter((ordered) => ordered.purchase !== purchase && sentStep(ordered.purchase))
  const all = request ? [...others, { purchase, request }] : others
  if (all.length) writeStorage(KEY, all)
  else removeStorage(KEY)
}

/** Stores the request. Call it before the order is sent. */
export function noteInvoice(purchase: Target, request?: InvoiceRequest, spuType?: Amount) {
  withdrawn.delete(purchase)
  const content = isGiftCard({ spuType }) ? { invoiceClassification: Content.GiftCard } : {}
  write(purchase, request && { ...request, ...content, spuType })
}

/** Removes the stored request when the order has failed. */
export function withdrawInvoice(purchase: Target) {
  const request = invoiceOf(purchase)
  if (!request) return
  withdrawn.set(purchase, request)
  write(purchase)
}

export function registerInvoices(purchase: Target, orders: { id: Id }[]) {
  const wanted = invoiceOf(purchase) ?? withdrawn.get(purchase)
  withdrawn.delete(purchase)
  if (!wanted) return
  write(purchase)
  const registered = orders.map(({ id }) =>
    attempt(unwrap(onlineOrderPreInvoice({ ...wanted, orderId: id })).then(() => true)),
  )
  // The failure's own message doesn't name the invoice, and the payment goes on as if it were on its way.
  void Promise.all(registered).then(
    (answers) => answers.includes(undefined) && tell('发票申请可能未成功，付款后请到“发票中心”查看'),
  )
}

/**
 * The phone may have ended the app before the order's response came. The checkout finds the order when it opens again, but
 * few buyers go back there. So this runs whenever the app starts, on any page.
 */
export const resumeInvoice = () => Promise.all(readAll().map(findOrders))

async function findOrders({ purchase }: OrderedInvoice) {
  for (const pause of PAUSES) {
    await promiseTimeout(pause)
    const sent = isUserLogin() ? sentStep(purchase) : undefined
    // Without `before` the order can't be told from earlier ones.
    if (!sent?.before) return
    const orders = await attempt(findPlaced(sent as Parameters<typeof findPlaced>[0]))
    if (orders?.length) return registerInvoices(purchase, orders)
  }
}
