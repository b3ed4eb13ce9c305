import type { StoreTime } from '../../src/utils/store-time'
import { refuse } from '../protocol'
import { storeTime } from './basics'
import type { Catalogue } from './catalogue'
import { OrderStatus, type Order } from './order-records'

export interface FlashHall {
  id: string
  categoryId: string
  seckillName: string
  /** When it begins and ends. It may move with the clock, so that the demo always has such a hall. */
  hours: () => { begins: StoreTime; ends: StoreTime }
}

/** One SKU in one hall. */
export interface FlashItem {
  id: string
  hallId: string
  skuId: string
  price: number
  /** Units on offer, and units that were sold before the store opened. */
  limit: number
  sold: number
}

/** The halls of the day, and what is sold in them at a lower price. */
export function createFlashSales(catalogue: Catalogue) {
  const categories: { id: string; name: string; picUrl: string[] }[] = []
  const halls: FlashHall[] = []
  const items: FlashItem[] = []
  const orders: { itemId: string; order: Order }[] = []

  const hall = (id: unknown) => halls.find((each) => each.id === String(id)) ?? refuse('秒杀会场不存在')

  function isRunning(id: string) {
    const { begins, ends } = hall(id).hours()
    return !storeTime().isBefore(begins) && !storeTime().isAfter(ends)
  }

  /** A cancelled order gives its unit back. */
  const soldOf = (item: FlashItem) =>
    item.sold +
    orders.filter(({ itemId, order }) => itemId === item.id && order.status !== OrderStatus.Closed).length

  return {
    categories,
    halls,
    items,
    hall,
    isRunning,
    soldOf,

    /** What a checkout may sell now. */
    offer(id: unknown) {
      const item = items.find((each) => each.id === String(id)) ?? refuse('秒杀商品不存在或已下架')
      if (!isRunning(item.hallId)) refuse('不在秒杀时间内')
      if (soldOf(item) >= item.limit) refuse('秒杀商品已售罄')
      catalogue.checkStock(item.skuId, 1)
      return { skuId: item.skuId, price: item.price }
    },

    ordered: (itemId: unknown, order: Order) => void orders.push({ itemId: String(itemId), order }),
  }
}
