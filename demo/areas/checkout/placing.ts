import { refuse } from '../../protocol'
import type { State } from '../../state'
import type { Member } from '../../state/members'
import type { Order, OrderLogistics } from '../../state/order-records'
import { RELAY, type OrderRequest } from './lines'
import { needsRealName, pointsEarned } from './pre-order'
import type { Pricing } from './pricing'

export interface Submit extends OrderRequest {
  orderKey?: string
  orderTotalPrice?: string | number
  buyerMessage?: Record<string, string>
  shopTakeAddressIdMap?: Record<string, string>
  takeTime?: string
  deliveryTime?: string
  paymentType?: number
  giftPwd?: string
}

/** Orders name their delivery and their kind by other codes than a checkout does. */
const DELIVERY_WAYS: Record<string, string> = { 0: '1', 1: '2', 2: '3' }
const AUTOMATIC = '4'
const ORDER_TYPES: Record<string, string> = { 3: '3', 4: '4', 5: '4', 6: '6' }

function logisticsOf(
  { addresses }: State,
  member: Member,
  submit: Submit,
  shopId: string,
  mode?: string,
): OrderLogistics | undefined {
  if (!mode || submit.orderType === RELAY) return undefined
  const place =
    mode === '1'
      ? (addresses.pickupPoints(shopId).find(({ id }) => id === submit.shopTakeAddressIdMap?.[shopId]) ??
        refuse('请选择自提点'))
      : (addresses.of(member).find(({ id }) => id === submit.userAddressId) ?? refuse('请选择收货地址'))
  const { provinceName, cityName, countyName, detailInfo, telNum, latitude, longitude } = place
  return {
    userName: 'userName' in place ? place.userName : place.shopName,
    address: [provinceName, cityName, countyName, detailInfo].join(''),
    telNum,
    latitude,
    longitude,
    takeTime: submit.takeTime,
    deliveryTime: submit.deliveryTime,
  }
}

/** Places a priced purchase, if the submit agrees with it. */
export function placeOrders(state: State, member: Member, submit: Submit, priced: Pricing) {
  const { purchase, mode } = priced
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
    orderType: submit.bargainId ? '1' : (ORDER_TYPES[String(submit.orderType)] ?? '0'),
    deliveryWay: DELIVERY_WAYS[mode ?? ''] ?? AUTOMATIC,
    productType: mode ? undefined : '2',
    paymentType: String(submit.paymentType),
    orderLogistics: logisticsOf(state, member, submit, draft.shopId, mode),
    oneselfTime: submit.takeTime,
    userMessage: submit.buyerMessage?.[draft.shopId],
    givePoints: pointsEarned(draft),
  })
  const byShop = Object.fromEntries(priced.drafts.map((draft) => [draft.shopId, fieldsOf(draft)]))
  const orders = state.orders.place(member, { ...purchase, byShop })
  if (submit.marketPrizeUserId) state.prizes.ordered(member, submit.marketPrizeUserId, orders[0])
  if (submit.seckillId) state.flashSales.ordered(submit.seckillId, orders[0])
  if (submit.bargainId) state.bargains.ordered(member, submit.bargainId, orders[0])
  if (submit.orderType === RELAY) state.relays.ordered(submit.groupPurchaseHallId, member, orders)
  return orders
}
