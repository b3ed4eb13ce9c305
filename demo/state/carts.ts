import { refuse } from '../protocol'
import { idsAfter, perMember, removeFrom, timeText } from './basics'
import type { Catalogue } from './catalogue'
import { isGiftCard } from './goods'
import type { Member } from './members'

/** The `type` of the lines in the gift-card list. */
export const CARD_LIST = 3

export interface CartLine {
  id: string
  spuId: string
  skuId: string
  shopId: string
  quantity: number
  /** The price when the line was added. */
  addPrice: number
  createTime: string
  type?: number
  /** How often the member bought it before, and the lowest price paid. */
  buyNum?: number
  minBuyPrice?: number
  sharerUserCode?: string
}

/** Each member's cart and gift-card list, newest line first. */
export function createCarts(catalogue: Catalogue) {
  const of = perMember<CartLine[]>(() => [])
  const nextId = idsAfter(1801000000000000000n)

  return {
    of,

    /** The lines of the cart, or with type 3 those of the gift-card list. */
    list: (member: Member, type?: unknown) =>
      of(member).filter((line) => (line.type === CARD_LIST) === (Number(type) === CARD_LIST)),

    get: (member: Member, id: unknown) =>
      of(member).find((line) => line.id === String(id)) ?? refuse('购物车中没有该商品'),

    /** A SKU that is in the cart already raises that line's quantity. */
    add(member: Member, skuId: string, quantity = 1, fields: Partial<CartLine> = {}): CartLine {
      const { goods, sku } = catalogue.sku(skuId)
      const known = of(member).find((line) => line.skuId === sku.id)
      if (!(quantity > 0)) refuse('购买数量有误')
      const total = quantity + (known?.quantity ?? 0)
      catalogue.checkStock(sku.id, total)
      if (known) return Object.assign(known, fields, { quantity: total })
      const line = {
        id: nextId(),
        spuId: goods.id,
        skuId: sku.id,
        shopId: goods.shopId,
        quantity,
        addPrice: sku.salesPrice,
        createTime: timeText(),
        type: isGiftCard(goods) ? CARD_LIST : undefined,
        ...fields,
      }
      of(member).unshift(line)
      return line
    },

    remove: (member: Member, ids: unknown[]) =>
      removeFrom(of(member), ({ id }) => ids.map(String).includes(id)),
  }
}

export type Carts = ReturnType<typeof createCarts>
