import { refuse } from '../../protocol'
import type { Area } from '../../routes'
import { RELAY_CART } from '../../state/carts'
import { isAvailable } from '../../state/goods'
import type { OrderItem } from '../../state/order-records'
import { seedCart } from './story'
import { createCartViews } from './views'

const cart: Area = (state) => {
  const { carts, catalogue, prices, relays } = state
  const views = createCartViews(state)
  seedCart(state)

  return {
    'GET /mallapi/shoppingcart/count': ({ member, query }) => views.count(member(), query),

    'GET /mallapi/shoppingcart/page': ({ member, query }) => views.page(member(), query),

    'GET /mallapi/shoppingcart/cartEstimatePrice': ({ member, query }) =>
      views.estimate(member(), query.ids.split(',')),

    'POST /mallapi/shoppingcart': ({ member, body }) => {
      const { type, marketHallId } = body
      const isRelay = Number(type) === RELAY_CART
      const fields = {
        sharerUserCode: body.sharerUserCode as string | undefined,
        ...(isRelay && { type: RELAY_CART, marketHallId: String(marketHallId) }),
      }
      const skuId = String(body.skuId)
      if (isRelay) {
        const held = carts.list(member(), fields).find((line) => line.skuId === skuId)
        relays.check(marketHallId, skuId, Number(body.quantity) + (held?.quantity ?? 0))
      }
      return carts.add(member(), skuId, Number(body.quantity), fields)
    },

    'POST /mallapi/shoppingcart/defaultAdd': ({ member, body }) => {
      const sku = catalogue.get(body.spuId).skus.find(isAvailable) ?? refuse('商品已售罄')
      return views.count(member(), carts.add(member(), sku.id, sku.minBuyNum || 1))
    },

    'POST /mallapi/shoppingcart/batchAdd': ({ member, body }) => {
      const ordered = Object.values(body) as Pick<OrderItem, 'skuId' | 'quantity' | 'paymentPrice'>[]
      // A free gift comes with its goods again; in the cart it would cost its price. Only a prize is free alone.
      const paid = ordered.filter(({ paymentPrice }) => paymentPrice > 0)
      const items = paid.length ? paid : ordered
      for (const { skuId, quantity } of items) catalogue.checkStock(skuId, Number(quantity))
      return items.map(({ skuId, quantity }) => {
        carts.add(member(), skuId, Number(quantity))
        const { goods, sku } = catalogue.sku(skuId)
        return { goodsSku: sku, goodsSpu: prices.priced(goods, member()) }
      })
    },

    'PUT /mallapi/shoppingcart': ({ member, body }) => {
      const line = carts.get(member(), body.id)
      const { sku } = catalogue.sku(body.skuId ?? line.skuId)
      const twin = carts.twin(member(), line, sku.id)
      const quantity = Number(body.quantity) + (twin?.quantity ?? 0)
      // A line above its stock can be lowered one step at a time.
      const isLowered = sku.id === line.skuId && quantity >= 1 && quantity < line.quantity
      if (!isLowered) catalogue.checkStock(sku.id, quantity)
      if (!isLowered && line.marketHallId) relays.check(line.marketHallId, sku.id, quantity)
      if (twin) carts.remove(member(), [twin.id])
      if (sku.id !== line.skuId) Object.assign(line, { skuId: sku.id, addPrice: sku.salesPrice, buyNum: 0 })
      line.quantity = quantity
    },

    'POST /mallapi/shoppingcart/del': ({ member, body }) => {
      if (!Array.isArray(body.ids) || !body.ids.length) refuse('请选择要删除的商品')
      carts.remove(member(), body.ids)
    },
  }
}

export default cart
