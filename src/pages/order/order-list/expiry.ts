import { watch } from 'vue'
import type { PagedList } from '@/composables/paged-list'
import { offers } from '../buttons'
import { Status, type TimedOrder } from '../orders'

const CLOSED = '交易关闭'
/** A timer fires at once when its delay does not fit into 32 bits. */
const LONGEST_DELAY = 2 ** 31 - 1

const payDeadline = (order: TimedOrder) =>
  offers(order, 'needPay') ? (order.deadline ?? Infinity) : Infinity

const closed = (order: TimedOrder): TimedOrder => ({
  ...order,
  status: Status.Closed,
  statusDesc: CLOSED,
  orderStatusDesc: CLOSED,
  actionButtonList: [
    ...new Set(order.actionButtonList?.map((key) => (key === 'needPay' ? 'buyAgain' : key))),
  ],
})

/** Closes unpaid orders when their time runs out, without a request, whether or not their cards are rendered. */
export function closeWhenOverdue(list: PagedList<TimedOrder>) {
  function countDownDone() {
    const overdue = list.entries.filter((order) => payDeadline(order) <= Date.now())
    list.entries = list.entries.map((order) => (overdue.includes(order) ? closed(order) : order))
    // The server closes them too, which takes them out of its unpaid list.
    overdue.forEach(() => list.stepBack())
  }

  watch(
    () => list.entries,
    (orders, _before, onCleanup) => {
      const next = Math.min(...orders.map(payDeadline))
      if (next === Infinity) return
      const timer = setTimeout(countDownDone, Math.min(next - Date.now(), LONGEST_DELAY))
      onCleanup(() => clearTimeout(timer))
    },
  )
}
