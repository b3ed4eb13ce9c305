/*
 * Keeps the invoices of each member and decides which orders, receipts and parking charges can
 * still be invoiced. A request goes through `ask`, which checks the title, the covered purchases
 * and the amount before `file` stores the invoice and links it to its orders. Nothing marks a
 * purchase as invoiced: that is worked out from the stored invoices and their status at each
 * question. The status itself mostly follows from the clock, so no timer is needed.
 */
import type { InvoiceHead, InvoiceRecord, ReceiptLine, StoreReceipt } from '@/api/invoices'
import { refuse, Refusal } from '../protocol'
import { idsAfter, perMember, removeFrom, storeTime, sum, timeText, yuan } from './basics'
import type { Member } from './members'
import { OrderStatus, type Order } from './order-records'
import type { createOrders } from './orders'
import type { createParking } from './parking'

export interface Receipt extends StoreReceipt {
  shoughtpay: number
  /**
   * What this receipt adds to an invoice; `amountFor` sums it.
   */
  amountToBeInvoiced: number
  lines: ReceiptLine[]
}

export interface Invoice extends Omit<InvoiceRecord, 'status'> {
  id: string
  /**
   * Says what `covers` holds: 1 for orders, 2 for receipts, 3 for parking charges.
   */
  scene: number
  /** Set for seeded invoices only. A new one is being issued for a minute, and is issued then. */
  status?: number
  /**
   * In milliseconds. It decides when the invoice counts as issued, and its place in the list.
   */
  askedAt: number
  invoiceAmount: number
  /** Online orders, receipts as "market-number", or parking orders. */
  covers: string[]
}

/**
 * FAILED and REVERSED release what an invoice covers; ISSUING and ISSUED hold it.
 */
const ISSUING = 0
const ISSUED = 1
const FAILED = 2
const REVERSED = 6
const TIME_TO_ISSUE = 60_000

/** For this title every invoice is refused, with a code that the app's callers handle themselves. */
const BARRED = '拒绝'

const GIFT_CARDS = '308'
/**
 * Either sign is enough, the shop or the product type.
 */
const isGiftCard = ({ shopId, productType }: Order) => shopId === GIFT_CARDS || productType === '2'

interface Books {
  orders: ReturnType<typeof createOrders>
  parking: ReturnType<typeof createParking>
}

/** Which purchases are invoiced, to whom, and how far that is. */
export function createInvoices({ orders, parking }: Books) {
  const titles = perMember<InvoiceHead[]>(() => [])
  const receipts = perMember<Receipt[]>(() => [])
  const kept = perMember<Invoice[]>(() => [])
  // A bigint, because ids of this size are beyond the integers a JavaScript number can count one
  // by one.
  const nextId = idsAfter(1876000000000000000n)

  // A stored status wins over the clock. Without one, an invoice asked for 59 seconds ago is
  // ISSUING, and from 60 seconds on it is ISSUED.
  const statusOf = ({ status, askedAt }: Invoice) =>
    status ?? (Date.now() - askedAt < TIME_TO_ISSUE ? ISSUING : ISSUED)

  /** Orders bring the invoices that were asked for at the checkout, or in earlier days. */
  function of(member: Member) {
    // Repeated calls add nothing twice, because an order's invoice is skipped once its id is in
    // the list. That also skips those that `file` linked to their orders.
    const invoices = kept(member)
    for (const order of orders.of(member)) {
      const { orderInvoice } = order
      if (!orderInvoice || invoices.some(({ id }) => id === orderInvoice.id)) continue
      invoices.push({
        id: orderInvoice.id,
        scene: 1,
        status: orderInvoice.status,
        askedAt: storeTime(order.createTime).valueOf(),
        createTime: order.createTime,
        invoiceType: 1,
        invoiceTitle: '林小禾',
        invoiceAmount: order.paymentPrice,
        notifyPhone: member.phone,
        email: 'xiaohe@qinghe.example',
        invoiceClassification: 1,
        covers: [order.id],
      })
    }
    // Sorts the stored list itself, newest first, and hands out that same array.
    return invoices.sort((one, other) => other.askedAt - one.askedAt)
  }

  const get = (member: Member, id: unknown) =>
    of(member).find((invoice) => invoice.id === String(id)) ?? refuse('发票不存在')

  /** Whatever an invoice covers is free again once that has failed or was reversed. */
  const isCovered = (member: Member, scene: number, key: string) =>
    of(member).some(
      (invoice) =>
        invoice.scene === scene &&
        invoice.covers.includes(key) &&
        ![FAILED, REVERSED].includes(statusOf(invoice)),
    )

  // What was paid less what was refunded: 100 paid with one item refunded for 30 leaves 70. An
  // item without a refund counts as 0, and the result does not go below 0.
  const amountOf = (order: Order) =>
    Math.max(0, yuan(order.paymentPrice - sum(order.listOrderItem, (item) => item.refundAmount ?? 0)))

  // Type '2' asks for gift card orders, and other values for the rest. Fully refunded orders drop
  // out because nothing is left to invoice.
  const openOrders = (member: Member, type: string) =>
    orders
      .of(member)
      .filter(
        (order) =>
          order.isPay === '1' &&
          order.status !== OrderStatus.Closed &&
          amountOf(order) > 0 &&
          isGiftCard(order) === (type === '2') &&
          !isCovered(member, 1, order.id),
      )

  // This key is what `covers` stores for a receipt, so both sides have to build it here.
  const receiptKey = ({ shmarket, shbillno }: StoreReceipt) => `${shmarket}-${shbillno}`
  const openReceipts = (member: Member) =>
    receipts(member).filter((receipt) => !isCovered(member, 2, receiptKey(receipt)))

  const openCharges = (member: Member) =>
    parking.paidBy(member).filter(({ orderId }) => !isCovered(member, 3, orderId))

  /** Checks that all of it can be invoiced, and returns its worth. */
  function amountFor(member: Member, scene: number, covers: string[]) {
    // Holds only what is still open, so a missing key means already invoiced, not eligible or not
    // this member's.
    const worth = new Map<string, number>(
      scene === 1
        ? [...openOrders(member, '1'), ...openOrders(member, '2')].map((order) => [order.id, amountOf(order)])
        : scene === 2
          ? openReceipts(member).map((receipt) => [receiptKey(receipt), receipt.amountToBeInvoiced])
          : openCharges(member).map(({ orderId, costMoney }) => [orderId, costMoney]),
    )
    if (!covers.length || covers.some((key) => !worth.has(key))) refuse('所选订单已开票或不能开票')
    return sum(covers, (key) => worth.get(key)!)
  }

  function check({ invoiceTitle, notifyPhone }: Record<string, unknown>) {
    if (invoiceTitle === BARRED) throw new Refusal(90001, '该抬头无法开具发票，请更换抬头')
    if (!invoiceTitle) refuse('发票抬头不能为空')
    if (!notifyPhone) refuse('手机号码不能为空')
  }

  /** `again` names the failed invoice whose place and number the new one takes. */
  function ask(
    member: Member,
    body: Record<string, unknown>,
    { covers, again }: { covers: string[]; again?: unknown },
  ) {
    check(body)
    const scene = Number(body.scene)
    // `get` refuses an unknown id, so `failed` is undefined only when this is a first request.
    const failed = again === undefined ? undefined : get(member, again)
    if (failed && statusOf(failed) !== FAILED) refuse('发票申请中，请勿重复申请！')
    // A repeated request keeps the purchases of the failed invoice, whatever `covers` says.
    const invoiceAmount = amountFor(member, scene, failed?.covers ?? covers)
    // The amount shown in the app may be out of date: if it sent 100 and 30 was refunded since, 70
    // is found here and the request is refused.
    if (invoiceAmount !== Number(body.invoiceAmount)) refuse('可开票金额已变动，请重新选择')
    // Removed only after the checks, so a refusal leaves the failed invoice in place. It must go
    // before the new one is filed under the same id.
    if (failed) removeFrom(kept(member), (invoice) => invoice === failed)
    return file(member, body, {
      scene,
      invoiceAmount,
      covers: failed?.covers ?? covers,
      ...(failed && { id: failed.id }),
    })
  }

  function file(
    member: Member,
    { listOrderInfo: _orders, licensePlateNum: _plates, ...body }: Record<string, unknown>,
    fields: Pick<Invoice, 'scene' | 'invoiceAmount' | 'covers'> & Partial<Invoice>,
  ) {
    // The order of the spreads matters: the new id replaces one sent in the body, and `fields`
    // comes last so that a failed invoice's id can replace the new one.
    const invoice: Invoice = {
      ...body,
      id: nextId(),
      askedAt: Date.now(),
      createTime: timeText(),
      ...fields,
    }
    invoice.callbackParameter = invoice.scene === 1 ? undefined : invoice.covers.join()
    kept(member).unshift(invoice)
    for (const order of orders.of(member)) {
      if (invoice.scene !== 1 || !invoice.covers.includes(order.id)) continue
      order.orderInvoice = {
        id: invoice.id,
        // A getter, so the order shows the invoice as issued once the minute is over, without
        // being written to again.
        get status() {
          return statusOf(invoice)
        },
      }
    }
    return invoice
  }

  /** Reverses an issued invoice and issues another for the same orders. */
  function replace(member: Member, body: Record<string, unknown>) {
    check(body)
    const old = get(member, body.id)
    if (statusOf(old) !== ISSUED) refuse('只有已开具的发票可以换开')
    // Once reversed, the old invoice stays in the list but no longer covers its orders. Its amount
    // is carried over, not reckoned anew.
    old.status = REVERSED
    const { covers, invoiceAmount } = old
    return file(member, body, { scene: 1, covers, invoiceAmount })
  }

  return {
    titles,
    receipts,
    of,
    get,
    ask,
    file,
    replace,
    statusOf,
    amountOf,
    openOrders,
    openReceipts,
    openCharges,
    receiptKey,
  }
}
