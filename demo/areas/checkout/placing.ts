import type { OrderSubmit } from '@/api/records/checkout'
import { refuse } from '../../protocol'
import type { State } from '../../state'
import { deliveryWayOf, logisticsOf } from '../../state/deliveries'
import type { Member } from '../../state/members'
import type { Order } from '../../state/order-records'
import { RELAY } from './lines'
import { needsRealName, pointsEarned } from './pre-order'
import type { Pricing } from './pricing'

/** Orders name their kind by other codes than a checkout does. */
const ORDER_TYPES: Record<string, string> = { 3: '3', 4: '4', 5: '4', 6: '6' }

/** Places a priced purchase, if the submit agrees with it. */
export function placeOrders(state: State, member: Member, submit: Partial<OrderSubmit>, priced: Pricing) {
  const { purchase, mode } = priced
  const hall = submit.orderType === RELAY ? state.relays.hall(submit.groupPurchaseHallId) : undefined
  const isSame = (sent: unknown, amount = 0) => Number(sent ?? 0) === amount
  if (
    !isSame(submit.orderTotalPrice, priced.total) ||
    !isSame(submit.paymentPursePrice, purchase.paymentPursePrice) ||
    !isSame(submit.giftPrice, purchase.giftPrice)
  ) {
    refuse('订单金额已变化，请重新确认')
  }
  if (needsRealName(member, priced)) refuse('请先完成实名认证')
  if (purchase.giftPrice) state.payPasswords.authorise(member, purchase.giftPrice, submit.giftPwd)

  const fieldsOf = (draft: Order): Partial<Order> => ({
    ...purchase.byShop?.[draft.shopId],
    bargainId: submit.bargainId,
    shoppingGuideOrderId: submit.shoppingGuideOrderId,
    orderType: submit.bargainId ? '1' : (ORDER_TYPES[String(submit.orderType)] ?? '0'),
    deliveryWay: deliveryWayOf(mode),
    productType: mode ? undefined : '2',
    paymentType: String(submit.paymentType),
    orderLogistics: hall
      ? { address: hall.deliveryPlace, telNum: state.catalogue.shop(draft.shopId).phone }
      : logisticsOf(state.addresses, member, submit, draft.shopId, mode),
    oneselfTime: hall?.pickupTime ?? submit.takeTime,
    userMessage: submit.buyerMessage?.[draft.shopId],
    givePoints: pointsEarned(draft),
  })
  const byShop = Object.fromEntries(priced.drafts.map((draft) => [draft.shopId, fieldsOf(draft)]))
  const orders = state.orders.place(member, { ...purchase, byShop })
  if (submit.marketPrizeUserId) state.prizes.ordered(member, submit.marketPrizeUserId, orders[0])
  if (submit.seckillId) state.flashSales.ordered(submit.seckillId, orders[0])
  if (submit.bargainId) state.bargains.ordered(member, submit.bargainId, orders[0])
  if (hall) state.relays.ordered(submit.groupPurchaseHallId, member, orders)
  return orders
}
