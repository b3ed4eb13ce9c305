import { inject, ref, watch } from 'vue'
import { ReportedError } from '@/api/errors'
import { orderPage } from '@/api/orders'
import type { PricedLine } from '@/api/records/checkout'
import { isClosed, type OrderInfo, type SubmittedOrder } from '@/api/records/order'
import type { Amount } from '@/api/records/result'
import { unwrap } from '@/api/request'
import type { PayParams } from '@/app/payments/businesses'
import { isDue } from '@/app/payments/standings'
import type { Sent } from '@/app/steps/forms'
import { returnAfterLogin } from '@/composables/login-return'
import { useNavigation } from '@/composables/navigation'
import { SHEET } from '@/composables/sheet'
import { useStep } from '@/composables/step'
import { showToast } from '@/platform/dialogs'
import { sentStep, stepState } from '@/store/steps'
import { targets, type Target } from '@/store/targets'
import { isSamePrice } from '@/utils/money'
import { listOf, newSince } from '@/utils/values'

export const ORDERS = '/pages/order/order-list/index'
const PLACED = '订单已提交，请到“我的订单”支付'
const PAID = '订单已支付，无需重复下单'

type Orders = SubmittedOrder & { listOrderInfo: OrderInfo[] }

interface Purchase<Values extends unknown[]> {
  /** Identifies what is bought. It must be the same when the page opens again, also after a reload. */
  target: Target
  /** It can only be bought once: an order that a shopping guide has prepared, or a prize. */
  isUnique?: boolean
  lines: () => Line[]
  /** As for `useStep`. Without this, the host calls `readBefore` when it prices the purchase. */
  readsOnOpen?: boolean
  /** What the buyer has chosen and typed, as for `useStep`. */
  form: () => unknown
  post: (...values: Values) => Promise<SubmittedOrder>
  /** Called for new orders, even if the buyer has left the page. */
  onPlaced?: (orders: OrderInfo[], paymentType?: Amount | null) => unknown
  /** Called when no order was placed, even if the buyer has left the page. */
  onFailed?: () => unknown
  /** As `onFailed`, but only for the page on screen. It must ask for the price again, which may have changed or expired. */
  onMissing: () => unknown
  /** Resolves with whether the payment has opened another page or a sheet, as `payOrder` does. */
  pay: (orders: PayParams) => Promise<boolean | undefined> | undefined
}

const NEWEST = { searchCount: false, current: 1, ascs: '', descs: 'create_time' }
const newestOrders = async (size = 20) =>
  listOf((await unwrap(orderPage({ ...NEWEST, size }, { quiet: true })))?.records)

type Line = Pick<PricedLine, 'quantity' | 'spuId'>

/** How many pieces of these goods there are. A line that doesn't say it may have any number. */
const piecesOf = (goods: Line, lines: Line[]) =>
  lines
    .filter(({ spuId }) => String(spuId) === String(goods.spuId))
    .reduce((pieces, { quantity }) => pieces + Number(quantity ?? Infinity), 0)

const isFree = ({ paymentPrice }: OrderInfo) => isSamePrice(paymentPrice, 0)

/** Orders that the response to their own request has named, with the time of that request. No other has placed them. */
const answered = new Map<string, number | undefined>()

/** Finds new orders with all of these goods. They are compared by id, as the phone's clock may be wrong. */
export async function findPlaced({ at, note: bought, before }: Sent<Line[], string[]>) {
  const mayBeOurs = ({ id }: OrderInfo) => !answered.has(String(id)) || answered.get(String(id)) === at
  // Each shop gets an order of its own, so there may be as many new ones as lines.
  const ours = newSince(before, await newestOrders(20 + bought.length)).filter(
    (order) => mayBeOurs(order) && bought.some((line) => piecesOf(line, listOf(order.listOrderItem))),
  )
  const ordered = ours.flatMap(({ listOrderItem }) => listOf(listOrderItem))
  // Another phone may have bought only some of them.
  const isWhole = bought.every((line) => piecesOf(line, ordered) >= piecesOf(line, bought))
  return isWhole ? ours.filter((order) => !isClosed(order)) : []
}

/**
 * Whether it is still unknown if an earlier purchase of the same goods was placed. Until then nothing is priced,
 * because the goods may have left the cart with it.
 */
export function useEarlierPurchase(target: Target) {
  const isOpen = ref(stepState(target) !== 'free')
  watch(
    () => stepState(target),
    (state) => state === 'free' && (isOpen.value = false),
    { flush: 'sync' },
  )
  return isOpen
}

/**
 * Places the orders of a purchase once, and opens their payment. Orders that can't be paid right here are left to the
 * user's order list, which shows their state.
 */
export function usePlacing<Values extends unknown[]>(purchase: Purchase<Values>) {
  const { target, isUnique, readsOnOpen, lines, form, post, onPlaced, onFailed, onMissing, pay } = purchase
  const { isOnTop, replaceWith } = useNavigation()
  const sheet = inject(SHEET, undefined)
  const isSheetClosed = () => sheet?.value === false

  async function send(...values: Values) {
    const response = await post(...values)
    const created = listOf(response?.listOrderInfo)
    if (!created.length) {
      void showToast('订单提交失败，请稍后再试')
      throw new ReportedError('A response without orders')
    }
    for (const { id } of created) answered.set(String(id), sentStep(target)?.at)
    return { orders: { ...response, listOrderInfo: created } as Orders, isFound: false }
  }

  async function leadOn({ orders, isFound }: { orders: Orders; isFound: boolean }) {
    const { listOrderInfo } = orders
    if (!isFound && isOnTop() && !isSheetClosed() && (await pay({ ...orders }))) return
    const isPaid = isFound && !listOrderInfo.some(isDue)
    // Orders that cost nothing are paid already, and the payment itself tells the user.
    const isLeft = (isSheetClosed() || !isOnTop()) && !listOrderInfo.every(isFree)
    if (isFound || isLeft) void showToast(isPaid ? PAID : PLACED)
    if (!isSheetClosed()) replaceWith(ORDERS)
  }

  const found = (listOrderInfo: OrderInfo[]) =>
    listOrderInfo.length ? { orders: { listOrderInfo } as Orders, isFound: true } : undefined

  const step = useStep({
    on: target,
    costsAgain: !isUnique,
    form,
    note: (..._values: Values) => lines().map(({ spuId, quantity }) => ({ spuId, quantity })),
    before: async () => (await newestOrders()).map(({ id }) => String(id)),
    readsOnOpen,
    send,

    find: (sent) => findPlaced(sent).then(found),
    unpaid: {
      of: ({ orders }) => orders.listOrderInfo.map(({ id }) => targets.order(id)),
      async find(made) {
        const orders = await newestOrders(20 + made.length)
        const ours = orders.filter((order) => made.includes(targets.order(order.id)) && !isClosed(order))
        // If the goods can be bought again, an order that is paid already was an earlier purchase.
        return found(isUnique ? ours : ours.filter(isDue))
      },
    },

    happened: ({ orders: { listOrderInfo, paymentType = listOrderInfo[0].paymentType } }) =>
      onPlaced?.(listOrderInfo, paymentType),
    done: leadOn,
    failed() {
      onFailed?.()
      return isOnTop() && onMissing()
    },
    said: PLACED,
    look: { content: '订单可能已提交，请先到“我的订单”查看', url: ORDERS },
  })

  returnAfterLogin(() => (sentStep(target)?.made ? ORDERS : undefined))

  return step
}
