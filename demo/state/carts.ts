import { refuse } from '../protocol'
import { idsAfter, perMember, removeFrom, timeText } from './basics'
import type { Catalogue } from './catalogue'
import { isForLevel, isForPoints, isGiftCard } from './goods'
import type { Member } from './members'

/** The `type` of the lines in a relay hall's cart, and in the gift-card list. */
export const RELAY_CART = 2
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
  /** The relay hall of the line. */
  marketHallId?: string
  /** How often the member bought it before, and the lowest price paid. */
  buyNum?: number
  minBuyPrice?: number
  sharerUserCode?: string
}

export interface CartKind {
  type?: unknown
  marketHallId?: unknown
}

/** Lines of the same cart give the same text. */
function kindOf({ type, marketHallId }: CartKind) {
  if (Number(type) === RELAY_CART) return `relay ${String(marketHallId)}`
  return Number(type) === CARD_LIST ? 'cards' : 'goods'
}

/** Each member's cart, gift-card list and relay carts, newest line first. */
export function createCarts(catalogue: Catalogue) {
  const of = perMember<CartLine[]>(() => [])
  const nextId = idsAfter(1801000000000000000n)

  return {
    of,

    /** The lines of the cart, with type 3 those of the gift-card list, with type 2 those of a relay hall's cart. */
    list: (member: Member, kind: CartKind = {}) => of(member).filter((line) => kindOf(line) === kindOf(kind)),

    /** Another line of the same cart with this SKU. */
    twin: (member: Member, line: CartLine, skuId: string) =>
      of(member).find((other) => other !== line && other.skuId === skuId && kindOf(other) === kindOf(line)),

    get: (member: Member, id: unknown) =>
      of(member).find((line) => line.id === String(id)) ?? refuse('购物车中没有该商品'),

    /** A SKU that is in the cart already raises that line's quantity. */
    add(member: Member, skuId: string, quantity = 1, fields: Partial<CartLine> = {}): CartLine {
      const { goods, sku } = catalogue.sku(skuId)
      if (isForPoints(goods)) refuse('积分商品不能加入购物车，请直接兑换')
      if (!isForLevel(goods, member.erpCustType)) refuse('您的会员等级暂不能购买该商品')
      const type = fields.type ?? (isGiftCard(goods) ? CARD_LIST : undefined)
      const kind = kindOf({ ...fields, type })
      const known = of(member).find((line) => line.skuId === sku.id && kindOf(line) === kind)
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
        ...fields,
        type,
      }
      of(member).unshift(line)
      return line
    },

    remove: (member: Member, ids: unknown[]) =>
      removeFrom(of(member), ({ id }) => ids.map(String).includes(id)),
  }
}

export type Carts = ReturnType<typeof createCarts>
