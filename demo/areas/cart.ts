import { findGoods } from '../goods'
import { Refusal } from '../protocol'
import type { Area } from '../store'

/** How many lines each member's cart holds; the ready member left three in his. */
export const cart: Area = ({ members }) => {
  const lines = new Map([[members.all[0].id, 3]])

  return {
    'GET /mallapi/shoppingcart/count': ({ member }) => lines.get(member().id) ?? 0,

    'POST /mallapi/shoppingcart/defaultAdd': ({ member, body }) => {
      const { id } = member()
      const goods = findGoods(String(body.spuId))
      if (!goods) throw new Refusal(1, '商品不存在或已下架')
      if (Number(goods.inventoryState) === 1) throw new Refusal(1, '商品已售罄')
      lines.set(id, (lines.get(id) ?? 0) + 1)
      return lines.get(id)
    },
  }
}
