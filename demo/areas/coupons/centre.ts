import type { CouponOrder } from '@/api/records/store-coupon'
import { dataPageOf } from '../../paging'
import { Refusal, refuse } from '../../protocol'
import type { Area, Asked } from '../../routes'
import { idsAfter, inDays, sum, timeText, yuan } from '../../state/basics'
import type { Member } from '../../state/members'
import type { StoreEvent } from '../../state/store-coupons'
import { CATEGORIES, seedEvents } from './offers'

const API = 'POST /vrm-activity-api/rest?method=vrm.activity.api'
const BUSINESS = 'COUPON'
const UNPAID_ORDER = 90001

interface Order extends CouponOrder {
  buyer: Member
  event: StoreEvent
  num: number
  amount: number
  points: number
  giftCardAmount: number
}

const STATUS_TEXTS: Record<string, string> = { N: '活动未开始', O: '已抢光', '01': '已达领取上限' }

const isUnpaid = ({ orderStatus }: Order) => orderStatus === 'P'

/** Coupon activities, and the orders that they make. */
const centre: Area = ({ cashier, giftCards, members, points, storeCoupons }) => {
  seedEvents(storeCoupons)
  const orders: Order[] = []
  const nextId = idsAfter(78010000)

  const eventOf = (id: unknown) => storeCoupons.events.find(({ eventId }) => eventId === String(id))
  const orderOf = (id: unknown, buyer?: Member) =>
    orders.find((order) => order.id === String(id) && (!buyer || order.buyer === buyer)) ??
    refuse('订单不存在')
  const couponsOf = ({ buyer, id }: Order) =>
    storeCoupons.of(buyer).filter(({ srcOrderno }) => srcOrderno === id)

  function viewOf(event: StoreEvent, user?: Member) {
    const own = orders.filter((order) => order.event === event && order.buyer === user)
    const taken = sum(own, (order) => (order.orderStatus === 'Y' ? order.num : 0))
    const restNum = event.totalNum - event.grabbedNum
    const closed = [
      event.eventEffDatetime! > timeText() && 'N',
      event.limit > 0 && taken >= event.limit && '01',
      restNum <= 0 && 'O',
    ]
    const status = closed.find(Boolean) || 'Y'
    return {
      ...event,
      gives: undefined,
      status,
      statusDesc: STATUS_TEXTS[status],
      restNum,
      custRestNum: event.limit && event.limit - taken,
      eventEffDate: event.eventEffDatetime,
      eventExpDate: event.eventExpDatetime,
      giftCardBalance: user ? giftCards.balance(user) : 0,
      pendingOrders: own.filter(isUnpaid).map(({ id }) => ({ id })),
    }
  }

  function record(buyer: Member, event: StoreEvent, num: number, fields: Partial<Order> = {}) {
    const { typeName, useType, faceValue, eventTypeCode, couponPicUrl, detailUsageDesc } = event
    const order: Order = {
      ...{ typeName, useType, faceValue, eventTypeCode, couponPicUrl, detailUsageDesc },
      id: nextId(),
      buyer,
      event,
      num,
      orderStatus: 'P',
      amount: yuan(Number(event.cash) * num),
      points: Number(event.points) * num,
      giftCardAmount: 0,
      createDate: timeText(),
      detailUsageRule: event.simpleUsageRule,
      ...fields,
    }
    orders.unshift(order)
    cashier.byCode.set(order.id, billOf(order))
    return order
  }

  function complete(order: Order) {
    const { buyer, event, id } = order
    const isFree = !Number(event.cash) && !Number(event.points)
    const purchase = {
      srcOrderno: id,
      canRefund: isFree ? 'N' : 'Y',
      combcouponcode: event.gives[1] && event.eventId,
    }
    const kinds = Array.from({ length: order.num }, () => event.gives).flat()
    order.orderStatus = 'Y'
    order.details = kinds
      .map((kind) => storeCoupons.issue(buyer, { ...kind, ...purchase }))
      .map((coupon) => ({ ...coupon, accntNo: coupon.couponNo, typeName: coupon.couponName }))
  }

  const billOf = (order: Order) => ({
    subject: order.typeName!,
    amount: order.amount.toFixed(2),
    isDue: () => isUnpaid(order),
    isClosed: () => order.orderStatus === 'C',
    paid: () => complete(order),
  })

  const paymentOf = ({ id, amount }: Order) => ({
    orderId: id,
    payRequest: {
      businessType: BUSINESS,
      businessCode: id,
      paymentPrice: amount,
      listOrderInfo: [{ id, orderMainId: id }],
    },
  })

  function giveBack({ buyer, id, ...order }: Order, share = 1) {
    points.add(buyer, Math.round(order.points * share), '券订单退回', { orderNo: id })
    giftCards.refund(buyer, id, yuan(order.giftCardAmount * share))
  }

  const canRefund = (order: Order) =>
    order.orderStatus === 'Y' &&
    couponsOf(order).filter((coupon) => coupon.status === '01' && coupon.canRefund === 'Y').length ===
      order.details?.length

  const orderView = (order: Order) => ({
    ...order,
    buyer: undefined,
    event: undefined,
    canRefund: canRefund(order) ? 'Y' : 'N',
  })

  function submit(buyer: Member, body: Asked['body']) {
    const event = eventOf(body.eventId) ?? refuse('活动不存在')
    const view = viewOf(event, buyer)
    const num = Number(body.num)
    const giftCardAmount = Number(body.giftCardAmount ?? 0)
    const [amount, cost] = [yuan(Number(event.cash) * num - giftCardAmount), Number(event.points) * num]
    if (view.pendingOrders.length) throw new Refusal(UNPAID_ORDER, '您有未支付的订单，请先支付或取消')
    if (view.status !== 'Y') refuse(view.statusDesc)
    if (!(num >= 1) || num > view.restNum || (event.limit && num > view.custRestNum))
      refuse('超出可领取的数量')
    if (amount < 0 || Number(body.amount) !== amount || Number(body.points) !== cost) refuse('订单金额有误')
    points.check(buyer, cost)
    giftCards.check(buyer, giftCardAmount)

    const order = record(buyer, event, num, { amount, giftCardAmount })
    points.spend(buyer, cost, `兑换${event.typeName}`, { orderNo: order.id })
    giftCards.spend(buyer, giftCardAmount, { billNo: order.id, channel: '线上', shopName: '领券中心' })
    changeStock(event, -num)
    if (amount > 0) return paymentOf(order)
    complete(order)
    return { orderId: order.id }
  }

  function changeStock(event: StoreEvent, by: number) {
    event.grabbedNum -= by
    if (event.restNumDay) event.restNumDay = Number(event.restNumDay) + by
  }

  function unpaid(order: Order) {
    return isUnpaid(order) ? order : refuse('订单已支付或已取消')
  }

  cashier.businesses.set(BUSINESS, (body, payer) => billOf(unpaid(orderOf(body.businessCode, payer))))

  // A coupon that is refunded by itself takes its share of the order with it.
  storeCoupons.onRefund(({ srcOrderno }) => {
    const order = orders.find(({ id }) => id === srcOrderno)
    if (!order) return
    giveBack(order, 1 / order.details!.length)
    order.orderStatus = couponsOf(order).length ? 'E' : 'F'
  })

  const past = (eventId: string, days: number, orderStatus = 'P') =>
    record(members.first, eventOf(eventId)!, 1, { createDate: inDays(-days), orderStatus })
  past('7811', 12, 'F')
  past('7801', 8, 'C')
  complete(past('7810', 5))
  past('7811', 0.01)
  // An order that was placed at a till. The link on the designed page pays it.
  record(members.first, eventOf('7810')!, 1, { id: '78009001' })

  return {
    [`${API}.info.getcategory`]: () =>
      CATEGORIES.map(([categoryCode, categoryName]) => ({
        groupCode: '201',
        groupName: '西林店',
        categoryCode,
        categoryName,
      })),

    [`${API}.info.getlist`]: ({ user, body }) => {
      const found = storeCoupons.events.filter(
        (event) =>
          event.positions.includes(String(body.position)) &&
          (!body.category || event.category === body.category) &&
          (!body.merchant || event.tenantCode === body.merchant) &&
          // Free activities are listed whatever types are asked for.
          (!body.eventTypeCode || `${body.eventTypeCode},3`.split(',').includes(event.eventTypeCode!)) &&
          !(Number(event.points) < Number(body.minPoint) || Number(event.points) > Number(body.maxPoint)),
      )
      const { datalist, ...counts } = dataPageOf(found, body)
      return { ...counts, dataList: datalist.map((event) => viewOf(event, user)) }
    },

    [`${API}.info.getinfo`]: ({ user, body }) => {
      const event = eventOf(body.eventId)
      if (!event) throw new Refusal(90000, '活动不存在或已结束')
      return viewOf(event, user)
    },

    [`${API}.exec.submit`]: ({ member, body }) => submit(member(), body),

    [`${API}.exec.getorderlist`]: ({ member, body }) => {
      const states = String(body.orderStatus).split(',')
      const found = orders.filter((order) => order.buyer === member() && states.includes(order.orderStatus!))
      return dataPageOf(found.map(orderView), body)
    },

    [`${API}.exec.getorderdetail`]: ({ member, body }) => orderView(orderOf(body.orderId, member())),

    [`${API}.exec.payorder`]: ({ member, body }) =>
      paymentOf(unpaid(orderOf(body.orderId, body.channel === 'TENANT' ? undefined : member()))),

    [`${API}.exec.cancel`]: ({ member, body }) => {
      const order = unpaid(orderOf(body.orderId, member()))
      order.orderStatus = 'C'
      changeStock(order.event, order.num)
      giveBack(order)
    },

    [`${API}.exec.refund_order`]: ({ member, body }) => {
      const order = orderOf(body.oriOrderId, member())
      if (!canRefund(order)) refuse('订单中的券已使用，不能退款')
      for (const coupon of couponsOf(order)) storeCoupons.remove(order.buyer, coupon)
      order.orderStatus = 'F'
      giveBack(order)
    },
  }
}

export default centre
