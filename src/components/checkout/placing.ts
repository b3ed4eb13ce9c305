import { computed, inject, onScopeDispose } from 'vue'
import { ReportedError } from '@/api/errors'
import { orderPage } from '@/api/orders'
import type { PricedLine } from '@/api/records/checkout'
import type { OrderInfo, SubmittedOrder } from '@/api/records/order'
import type { Amount, Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { isDue } from '@/app/payments'
import { SHEET } from '@/components/kit/layout/sheet'
import type { PayParams } from '@/components/payment/businesses'
import { returnAfterLogin } from '@/composables/expired-login'
import { useNavigation } from '@/composables/navigation'
import { useStep } from '@/composables/step'
import { useSubmit } from '@/composables/submit'
import { showToast } from '@/platform/dialogs'
import { forgetStep, noteSent, sentStep, type Target } from '@/store/steps'
import { listOf } from '@/utils/values'

export const ORDERS = '/pages/order/order-list/index'
const PLACED = '订单已提交，请到“我的订单”支付'
const PAID = '订单已支付，无需重复下单'
const CLOSED = '5'

/** Whatever names the goods, and nothing else. Goods that are bought at once are named by their own id. */
export const purchaseTarget = (goods: Id): Target => `new-order ${goods}`

type Line = Pick<PricedLine, 'spuId' | 'quantity'>

interface Purchase<Values extends unknown[]> {
  /** Names what is bought. It is the same when the page opens again, also after a reload. */
  target: Target
  /** Nobody buys it twice: the order that a shopping guide has prepared, or a prize. */
  isUnique?: boolean
  lines: () => Line[]
  post: (...values: Values) => Promise<SubmittedOrder>
  /** What follows from new orders, whether or not the buyer is still here. */
  onPlaced?: (orders: OrderInfo[], paymentType?: Amount | null) => unknown
  /** There is no order after all. Price anew: the old price may be wrong by now, and its key too old. */
  onMissing: () => unknown
  /** Resolves with whether the payment has led on, as `payOrder` does. */
  pay: (orders: PayParams) => Promise<boolean | undefined> | undefined
}

/**
 * What the orders of a purchase are found by: their ids or, as long as nobody knows those, the goods and the orders that
 * were there before. Times would not do, because the phone's clock may be wrong.
 */
interface Note {
  lines: string[]
  before?: string[]
  orderIds?: Id[]
}

const namesOf = (lines: Line[]) => lines.map(({ spuId, quantity }) => `${spuId} ${Number(quantity)}`)

const NEWEST = { searchCount: false, current: 1, size: 20, ascs: '', descs: 'create_time' }
const newestOrders = async () => listOf((await unwrap(orderPage(NEWEST)))?.records)

/** Asks for the orders of a purchase. Those that were closed since are as good as never placed. */
async function findOrders({ lines, before = [], orderIds }: Note) {
  const isOurs = ({ id, listOrderItem }: OrderInfo) => {
    if (orderIds) return orderIds.map(String).includes(String(id))
    const bought = namesOf(listOf(listOrderItem))
    return !before.includes(String(id)) && bought.length > 0 && bought.every((line) => lines.includes(line))
  }
  return (await newestOrders()).filter((order) => String(order.status) !== CLOSED && isOurs(order))
}

/**
 * Places the orders of a purchase once, and leads to their payment. Orders that can't be paid here and now are left to
 * the user's order list, which shows how they stand: no checkout asks for the payment of an older order.
 */
export function usePlacing<Values extends unknown[]>(purchase: Purchase<Values>) {
  const { target, isUnique, lines, post, onPlaced, onMissing, pay } = purchase
  const { isOnTop, replaceWith } = useNavigation()
  const sheet = inject(SHEET, undefined)
  const isClosed = () => sheet?.value === false

  async function place(...values: Values) {
    const response = await post(...values)
    const created = listOf(response?.listOrderInfo)
    if (!created.length) {
      void showToast('订单提交失败，请稍后再试')
      throw new ReportedError('A response without orders')
    }
    onPlaced?.(created, response.paymentType)
    return { orders: { ...response, listOrderInfo: created }, isFound: false }
  }

  async function find(note: Note, _sentAt: number, isRefused: boolean) {
    const orders = isRefused ? [] : await findOrders(note)
    // Whoever has paid an earlier order may buy the same again.
    const found = note.orderIds && !isUnique ? orders.filter(isDue) : orders
    if (!found.length) return void (isOnTop() && onMissing())
    if (!note.orderIds) onPlaced?.(found, found[0].paymentType)
    return { orders: { listOrderInfo: found }, isFound: true }
  }

  async function leadOn({ orders, isFound }: { orders: { listOrderInfo: OrderInfo[] }; isFound: boolean }) {
    // The app may be reloaded while the buyer pays, and must not offer him the same purchase again.
    const orderIds = orders.listOrderInfo.map(({ id }) => id)
    noteSent(target, { resolver: 'step', note: { lines: [], orderIds } satisfies Note })

    const listOrderInfo = orders.listOrderInfo.map((order) => ({ ...order }))
    if (!isFound && isOnTop() && !isClosed() && (await pay({ ...orders, listOrderInfo }))) return
    const isPaid = isFound && !listOrderInfo.some(isDue)
    if (isFound || isClosed()) void showToast(isPaid ? PAID : PLACED)
    if (!isClosed()) replaceWith(ORDERS)
  }

  const step = useStep({
    on: target,
    note: (before: string[], ..._values: Values): Note => ({ lines: namesOf(lines()), before }),
    send: (_before, ...values) => place(...values),
    find,
    done: leadOn,
    said: PLACED,
  })

  const hasOrders = () => Boolean((sentStep(target)?.note as Note | undefined)?.orderIds)
  returnAfterLogin(() => (hasOrders() ? ORDERS : undefined))
  // The buyer has been led to his orders or told of them, and may buy the same again.
  onScopeDispose(() => !isUnique && hasOrders() && forgetStep(target))

  const { busy, submit } = useSubmit(async (...values: Values) => {
    const before = step.unclear.value ? [] : (await newestOrders()).map(({ id }) => String(id))
    // Whoever has turned away meanwhile has not ordered yet.
    if (isOnTop() && !isClosed()) await step.submit(before, ...values)
  })

  return { ...step, busy: computed(() => busy.value || step.busy.value), place: submit }
}
