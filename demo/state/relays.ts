import { refuse } from '../protocol'
import { storeTime, sum } from './basics'
import type { Catalogue } from './catalogue'
import type { Member } from './members'
import { OrderStatus, type Order } from './order-records'

export interface RelayItem {
  id: string
  skuId: string
  price: number
  limit: number
  /** Units that were sold before the store opened. */
  sold: number
  isSuggest?: boolean
}

export interface RelayHall {
  id: string
  hallName: string
  /** "2026-01-31 08:00:00". They may move with the clock, so that the demo always has such a hall. */
  hours: () => { beginTime: string; endTime: string }
  pickupTime: string
  deliveryPlace: string
  items: RelayItem[]
}

/** Halls in which neighbours order together. Their carts are in `carts`. */
export function createRelays(catalogue: Catalogue) {
  const halls: RelayHall[] = []
  /** Newest first. */
  const orders: { hallId: string; member: Member; order: Order }[] = []

  const hall = (id: unknown) => halls.find((each) => each.id === String(id)) ?? refuse('接龙活动不存在')

  const boughtIn = (hallId: string, skuId: string) =>
    sum(
      orders
        .filter((entry) => entry.hallId === hallId && entry.order.status !== OrderStatus.Closed)
        .flatMap(({ order }) => order.listOrderItem),
      (line) => (line.skuId === skuId ? line.quantity : 0),
    )
  const soldOf = ({ id }: RelayHall, item: RelayItem) => item.sold + boughtIn(id, item.skuId)
  const leftOf = (of: RelayHall, item: RelayItem) =>
    Math.min(item.limit - boughtIn(of.id, item.skuId), catalogue.sku(item.skuId).sku.stock)

  /** The item that a cart line stands for. */
  const itemOf = (hallId: unknown, skuId: string) =>
    hall(hallId).items.find((item) => item.skuId === skuId) ?? refuse('该商品不在接龙活动中')

  /** Refuses unless so many units can be bought in the hall now. */
  function check(hallId: unknown, skuId: string, quantity: number) {
    const { beginTime, endTime } = hall(hallId).hours()
    if (storeTime().isBefore(storeTime(beginTime))) refuse('活动未开始')
    if (storeTime().isAfter(storeTime(endTime))) refuse('活动已结束')
    if (quantity > leftOf(hall(hallId), itemOf(hallId, skuId))) refuse('商品库存不足')
  }

  return {
    halls,
    orders,
    hall,
    soldOf,
    leftOf,
    itemOf,
    check,

    /** What a checkout may sell now. */
    offer(hallId: unknown, skuId: string, quantity: number) {
      check(hallId, skuId, quantity)
      return { skuId, quantity, price: itemOf(hallId, skuId).price }
    },

    ordered: (hallId: unknown, member: Member, placed: Order[]) =>
      void orders.unshift(...placed.map((order) => ({ hallId: String(hallId), member, order }))),
  }
}
