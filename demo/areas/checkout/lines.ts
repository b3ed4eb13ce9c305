import type { OrderRequest } from '@/api/records/checkout'
import { refuse } from '../../protocol'
import type { State } from '../../state'
import type { Member } from '../../state/members'
import { OrderStatus, type Order } from '../../state/order-records'
import { GIFTS, GUIDED } from './story'

export const RELAY = 6

interface Wanted {
  skuId: string
  quantity?: number
  price?: number
  cartLineId?: string
  isGift?: boolean
}

function wantedBy(
  { bargains, carts, flashSales, orders, prizes, relays }: State,
  member: Member,
  request: OrderRequest,
): Wanted[] {
  const { orderType, shoppingCarItemIds: ids = [], singleSpu, groupPurchaseHallId: hallId } = request
  if (request.shoppingGuideOrderId) {
    const isOf = ({ shoppingGuideOrderId, status }: Order) =>
      shoppingGuideOrderId === request.shoppingGuideOrderId && status !== OrderStatus.Closed
    if (orders.of(member).some(isOf)) refuse('该导购单已下单，请到“我的订单”查看')
    return [{ skuId: GUIDED[request.shoppingGuideOrderId] ?? refuse('导购单不存在或已失效') }]
  }
  if (request.marketPrizeUserId) {
    return [{ skuId: prizes.skuOf(member, request.marketPrizeUserId), price: 0 }]
  }
  if (request.seckillId) return [flashSales.offer(request.seckillId)]
  if (request.bargainId) return [bargains.offer(member, request.bargainId)]
  if (orderType === RELAY && singleSpu) {
    return [relays.offer(hallId, String(singleSpu.skuId), Number(singleSpu.quantity))]
  }
  if (singleSpu) return [{ skuId: String(singleSpu.skuId), quantity: singleSpu.quantity }]
  return ids.map((id) => {
    const line = carts.get(member, id)
    return {
      ...(orderType === RELAY ? relays.offer(hallId, line.skuId, line.quantity) : line),
      cartLineId: line.id,
    }
  })
}

/** What a request wants to buy, whichever way it came. */
export function linesOf(state: State, member: Member, request: OrderRequest) {
  const wanted = wantedBy(state, member, request)
  if (!wanted.length) refuse('请选择商品')
  const gifts = wanted
    .flatMap(({ skuId }) => GIFTS[skuId] ?? [])
    .map((skuId): Wanted => ({ skuId, price: 0, isGift: true }))
  return [...wanted, ...gifts].map(({ skuId, quantity = 1, price, cartLineId, isGift }) => {
    state.catalogue.checkStock(skuId, quantity)
    const { goods, sku } = state.catalogue.sku(skuId)
    return {
      goods,
      sku,
      quantity,
      cartLineId,
      isGift,
      price: price ?? sku.salesPrice,
      isOffer: price !== undefined,
    }
  })
}

export type Line = ReturnType<typeof linesOf>[number]
