import { pageOf } from '../../paging'
import { refuse } from '../../protocol'
import type { Area } from '../../routes'
import { shops } from '../../shops'
import { removeFrom, timeText } from '../../state/basics'
import type { Member } from '../../state/members'
import { isUnpaid, OrderStatus, type Order } from '../../state/order-records'
import { createAppraisals } from './appraisals'
import { createRefunds } from './refunds'
import { RUNNING_OUT, seedOrders } from './story'
import { awaitsAppraisal, logisticsId, logisticsOf, orderView, routeOf, waybillOf } from './views'

const MINUTE = 60_000

/** What the list's tabs ask for, in the order of the counts. */
const TABS: Record<string, (order: Order) => boolean> = {
  0: isUnpaid,
  1: ({ status }) => status === OrderStatus.Paid,
  2: ({ status }) => status === OrderStatus.Shipped,
  4: awaitsAppraisal,
}

function matches(
  order: Order,
  { status, orderType, name = '', beginTime, endTime, orderSource }: Record<string, string>,
) {
  const day = order.createTime.slice(0, 10)
  const texts = [order.orderNo, ...order.listOrderItem.map((item) => item.spuName)]
  return (
    (!status || (TABS[status]?.(order) ?? order.status === status)) &&
    (!orderType || order.orderType === orderType) &&
    texts.some((text) => text.includes(name.trim())) &&
    (!beginTime || day >= beginTime.slice(0, 10)) &&
    (!endTime || day <= endTime.slice(0, 10)) &&
    (!orderSource || (orderSource === 'beauty') === (order.shopId === shops.beauty.id))
  )
}

const area: Area = (state) => {
  const { members, orders } = state
  seedOrders(state)
  const refunds = createRefunds(state)
  let runningOut: Order | undefined = orders.get(members.first, RUNNING_OUT)

  function current(member: Member) {
    orders.closeOverdue(member)
    return orders.of(member)
  }

  return {
    ...refunds.endpoints,
    ...createAppraisals(state),

    'GET /mallapi/orderinfo/page': ({ member, query }) => {
      if (runningOut && query.status === '0') {
        runningOut.payDeadline = timeText(Date.now() + MINUTE)
        runningOut = undefined
      }
      const found = current(member()).filter((order) => matches(order, query))
      return pageOf(found, query, (order) => orderView(state, order, member()))
    },

    'GET /mallapi/orderinfo/countAll': ({ user, member }) =>
      user && [
        ...Object.values(TABS).map((isInTab) => current(member()).filter(isInTab).length),
        refunds.countOpen(member()),
      ],

    // The two demo members may look at each other's orders, as the receiver of a shared link does.
    'GET /mallapi/orderinfo/:id': ({ member, params }) => {
      const order = [member(), members.first, members.second]
        .flatMap(current)
        .find(({ id }) => id === params.id)
      return order ? orderView(state, order, member()) : null
    },

    'PUT /mallapi/orderinfo/cancel/:id': ({ member, params }) => {
      const order = orders.get(member(), params.id)
      if (order.isPay === '1') refuse('订单已支付')
      orders.cancel(member(), order)
      return true
    },

    'PUT /mallapi/orderinfo/receive/:id': ({ member, params }) => {
      const order = orders.get(member(), params.id)
      if (order.status !== OrderStatus.Shipped) refuse('订单当前状态不能确认收货')
      order.status = OrderStatus.Received
      return true
    },

    'DELETE /mallapi/orderinfo/:id': ({ member, params }) => {
      orders.closeOverdue(member())
      const order = orders.get(member(), params.id)
      if (Number(order.status ?? 0) < Number(OrderStatus.Received)) refuse('订单进行中，不能删除')
      refunds.dropOrder(member(), order.id)
      removeFrom(orders.of(member()), (other) => other === order)
      return true
    },

    'PUT /mallapi/orderlogistics/remindShipping': ({ member }) => Boolean(member()),

    'GET /mallapi/orderinfo/orderlogistics/:id': ({ member, params }) => {
      const order = current(member()).find((each) => logisticsId(each) === params.id)
      return (order && logisticsOf(order)) ?? null
    },

    'GET /mallapi/yddsend/logisticsRoute': ({ member, query }) => {
      const order = current(member()).find((each) => waybillOf(each) === query.logisticsNo)
      return order ? routeOf(order) : null
    },
  }
}

export default area
