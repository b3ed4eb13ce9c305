import { Status } from '@/api/records/order'
import type { PagedList } from '@/composables/paged-list'
import { whenDue } from '@/composables/when-due'
import { offers } from '../buttons'
import type { TimedOrder } from '../orders'

const CLOSED = '交易关闭'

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
  whenDue(
    () => {
      const next = Math.min(...list.entries.map(payDeadline))
      return next === Infinity ? undefined : next
    },
    (moment) => {
      const now = Math.max(moment, Date.now())
      const overdue = list.entries.filter((order) => payDeadline(order) <= now)
      list.entries = list.entries.map((order) => (overdue.includes(order) ? closed(order) : order))
      // The server closes them too, which takes them out of its unpaid list.
      overdue.forEach(() => list.stepBack())
    },
  )
}
