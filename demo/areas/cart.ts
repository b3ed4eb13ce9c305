import { refuse } from '../protocol'
import type { Area } from '../routes'
import { isAvailable } from '../state/goods'

const cart: Area = ({ carts, catalogue }) => ({
  'GET /mallapi/shoppingcart/count': ({ member, query }) => carts.list(member(), query.type).length,

  'POST /mallapi/shoppingcart/defaultAdd': ({ member, body }) => {
    const buyer = member()
    const sku = catalogue.get(body.spuId).skus.find(isAvailable) ?? refuse('商品已售罄')
    const line = carts.add(buyer, sku.id, sku.minBuyNum || 1)
    return carts.list(buyer, line.type).length
  },
})

export default cart
