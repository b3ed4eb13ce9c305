import { refuse } from '../protocol'
import type { Accounts } from './accounts'
import { idsAfter, perMember, sum, timeText } from './basics'
import type { Carts } from './carts'
import type { Bill } from './cashier'
import type { Catalogue } from './catalogue'
import { appliesTo, type Coupons } from './coupons'
import type { GiftCards } from './gift-cards'
import type { Member } from './members'
import { draftOrders } from './order-drafts'
import { isUnpaid, OrderStatus, type Order, type Purchase } from './order-records'

interface Books {
  catalogue: Catalogue
  carts: Carts
  coupons: Coupons
  points: Accounts
  wallet: Accounts
  giftCards: GiftCards
}

type PaidListener = (order: Order, member: Member) => void

/** Each member's orders, newest first. Placing and cancelling one moves all the other books. */
export function createOrders({ catalogue, carts, coupons, points, wallet, giftCards }: Books) {
  const of = perMember<Order[]>(() => [])
  const nextId = idsAfter(100000)
  const paidListeners: PaidListener[] = []

  function file(member: Member, orders: Order[]) {
    of(member).unshift(...orders)
    of(member).sort((a, b) => b.createTime.localeCompare(a.createTime))
    return orders
  }

  /** Runs before any book changes, so that a refused purchase takes nothing. */
  function check(member: Member, orders: Order[]) {
    const items = orders.flatMap((order) => order.listOrderItem)
    for (const { skuId, quantity } of items) {
      catalogue.checkStock(skuId, quantity)
      catalogue.checkStock(
        skuId,
        sum(items, (item) => (item.skuId === skuId ? item.quantity : 0)),
      )
    }
    for (const id of couponsIn(orders)) coupons.getUsable(member, id)
    points.check(
      member,
      sum(orders, (order) => order.paymentPoints),
    )
    wallet.check(
      member,
      sum(orders, (order) => order.paymentPursePrice),
    )
    giftCards.check(
      member,
      sum(orders, (order) => order.giftPrice),
    )
  }

  /** Makes one unpaid order for each shop, and takes stock, cart lines, coupons, points and balances. */
  function place(member: Member, purchase: Purchase) {
    const orders = draftOrders(catalogue, member, purchase, nextId)
    check(member, orders)
    carts.remove(member, purchase.cartLineIds ?? [])
    for (const id of couponsIn(orders)) {
      const coupon = coupons.getUsable(member, id)
      const isFor = (order: Order) =>
        order.listOrderItem.some(({ skuId }) => appliesTo(coupon, catalogue.sku(skuId).goods))
      // A shop's coupon must return with that shop's order, however the others end.
      for (const order of orders)
        order.couponUserIds = order.couponUserIds.filter((other) => other !== id || isFor(order))
      coupons.use(member, id)
    }
    for (const { orderNo, shopId, ...order } of orders) {
      for (const item of order.listOrderItem) catalogue.takeStock(item.skuId, item.quantity)
      points.spend(member, order.paymentPoints, '订单抵扣', { orderNo })
      wallet.spend(member, order.paymentPursePrice, '订单支付', { orderNo })
      giftCards.spend(member, order.giftPrice, {
        billNo: orderNo,
        channel: '线上',
        shopName: catalogue.shop(shopId).name,
      })
    }
    return file(member, orders)
  }

  function pay(member: Member, order: Order, paymentType = order.paymentType) {
    checkUnpaid(order)
    Object.assign(order, { isPay: '1', status: OrderStatus.Paid, paymentType, paymentTime: timeText() })
    points.add(member, order.givePoints, '购物赠送', { orderNo: order.orderNo })
    for (const listener of paidListeners) listener(order, member)
  }

  /** Closes an order that has not been shipped, and gives back what it took. */
  function cancel(member: Member, order: Order) {
    if (order.status && order.status !== OrderStatus.Paid) refuse('订单当前状态不能取消')
    const { orderNo } = order
    order.status = OrderStatus.Closed
    for (const item of order.listOrderItem) catalogue.returnStock(item.skuId, item.quantity)
    points.add(member, order.paymentPoints, '订单取消退回', { orderNo })
    if (order.isPay === '1') {
      points.spend(member, Math.min(order.givePoints, points.balance(member)), '赠送积分收回', { orderNo })
    }
    wallet.add(member, order.paymentPursePrice, '订单取消退回', { orderNo })
    giftCards.refund(member, orderNo)
    // A coupon that was split over several shops returns with the last of their orders.
    const inUse = couponsIn(of(member).filter(({ status }) => status !== OrderStatus.Closed))
    for (const id of order.couponUserIds) if (!inUse.has(id)) coupons.giveBack(member, id)
  }

  return {
    of,
    place,
    pay,
    cancel,

    get: (member: Member, id: unknown) =>
      of(member).find((order) => order.id === String(id)) ?? refuse('订单不存在'),

    /** The orders that were placed together, whoever bought them. */
    together: (members: Member[], orderMainId: unknown) =>
      members.flatMap((member) =>
        of(member)
          .filter((order) => order.orderMainId === String(orderMainId))
          .map((order) => ({ buyer: member, order })),
      ),

    /** The orders that `place` would make, for showing their amounts. */
    preview: (member: Member, purchase: Purchase) => draftOrders(catalogue, member, purchase, idsAfter(0)),

    /** Files past orders for a seed without moving the other books. Their state goes into `fields`. */
    record: (member: Member, purchase: Purchase) =>
      file(member, draftOrders(catalogue, member, purchase, nextId)),

    /** For what a payment brings about in another area, such as issuing the gift cards that were bought. */
    onPaid: (listener: PaidListener) => void paidListeners.push(listener),

    /** What the cashier charges for some orders together. */
    bill(member: Member, orders: Order[], paymentType?: string): Bill {
      if (!orders.length) refuse('没有需要支付的订单')
      orders.forEach(checkUnpaid)
      return {
        subject: `青禾百货 订单 ${orders.map(({ id }) => id).join('、')}`,
        amount: sum(orders, (order) => order.paymentPrice).toFixed(2),
        isDue: () => orders.every(isUnpaid),
        paid: () => orders.forEach((order) => pay(member, order, paymentType)),
      }
    },

    closeOverdue(member: Member) {
      const now = timeText()
      for (const order of of(member)) if (isUnpaid(order) && order.payDeadline <= now) cancel(member, order)
    },
  }
}

export type Orders = ReturnType<typeof createOrders>

const couponsIn = (orders: Order[]) => new Set(orders.flatMap((order) => order.couponUserIds))

function checkUnpaid(order: Order) {
  if (!isUnpaid(order)) refuse(order.status === OrderStatus.Closed ? '订单已关闭' : '订单已支付')
}
