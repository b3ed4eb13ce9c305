import type { OrderRequest, OrderSubmit } from '@/api/records/checkout'
import { refuse } from '../../protocol'
import type { Area } from '../../routes'
import { perMember } from '../../state/basics'
import type { Order } from '../../state/order-records'
import { createQuotes } from '../../state/quotes'
import { placeOrders } from './placing'
import { preOrderView } from './pre-order'
import { priceOrder, type Pricing } from './pricing'
import { POINTS, rewardsFor, seedCheckout } from './story'

/** What a submit and the pricing that it names must have in common. */
const contentOf = ({ lines, mode, coupons }: Pricing) =>
  JSON.stringify([lines.map(({ sku, quantity }) => [sku.id, quantity]), mode, coupons.usedIds])

const checkout: Area = (state) => {
  const { catalogue, coupons, giftOrders, orders, points } = state

  /** Adds to each item where its goods are in the store, which the buyer's app reports to analytics. */
  function withPlaces(order: Order) {
    const listOrderItem = order.listOrderItem.map((item) => {
      const { shopCode, floor, categoryId } = catalogue.sku(item.skuId).goods
      return { ...item, shopCode, floor, categoryId }
    })
    return { ...order, listOrderItem }
  }

  const quotes = createQuotes<OrderRequest>()
  /** The main ids of the purchases that were paid, oldest first. */
  const rewarded = perMember<string[]>(() => [])
  seedCheckout(state)

  return {
    'POST /mallapi/orderinfo/orderGenerate': ({ member, body }) => {
      if (giftOrders.isCardOrder(body)) return giftOrders.price(member(), body)
      const priced = priceOrder(state, member(), body)
      return { orderKey: quotes.add(member(), body), ...preOrderView(state, member(), body, priced) }
    },

    'POST /mallapi/orderinfo/orderSubGeneral': ({ member, body }) => {
      if (giftOrders.isCardOrder(body)) return giftOrders.submit(member(), body)
      const submit: Partial<OrderSubmit> = body
      const quote = quotes.get(member(), submit.orderKey)
      const priced = priceOrder(state, member(), quote.request)
      if (contentOf(priced) !== contentOf(priceOrder(state, member(), submit)))
        refuse('订单已变化，请重新确认')
      const listOrderInfo = placeOrders(state, member(), submit, priced).map(withPlaces)
      quote.isUsed = true
      return { listOrderInfo, paymentType: String(submit.paymentType), paymentPrice: priced.total.toFixed(2) }
    },

    /** Rewards are given when they are first asked for, so that other areas' payments leave the balances alone. */
    'GET /mallapi/giveUserRecord/:id': ({ member, params: { id } }) => {
      const buyer = member()
      if (!orders.of(buyer).some(({ orderMainId, isPay }) => orderMainId === id && isPay === '1')) return []
      if (!rewarded(buyer).includes(id)) {
        rewarded(buyer).push(id)
        coupons.grant(buyer, '704')
        points.add(buyer, POINTS.reduceAmount, POINTS.name)
      }
      return rewardsFor(rewarded(buyer).indexOf(id) + 1)
    },
  }
}

export default checkout
