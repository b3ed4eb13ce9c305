import { refuse } from '../protocol'
import {
  isAvailable,
  isForPoints,
  isGiftCard,
  isOnSale,
  makeGoods,
  type DemoGoods,
  type GoodsDraft,
} from './goods'

export interface Shop {
  id: string
  name: string
  floor: string
  /** The logo. */
  imgUrl: string
  address: string
  phone: string
  wxCustomerUrl?: string
}

export interface Category {
  id: string
  /** "0" on the first level. */
  parentId: string
  name: string
  picUrl?: string
}

/** What is sold, by whom, and how much of it is left. */
export function createCatalogue() {
  const shops: Shop[] = []
  const categories: Category[] = []
  const goods: DemoGoods[] = []

  const find = (id: unknown) => goods.find((item) => item.id === String(id))

  function sku(skuId: unknown) {
    for (const item of goods) {
      const found = item.skus.find(({ id }) => id === String(skuId))
      if (found) return { goods: item, sku: found }
    }
    return refuse('商品规格不存在')
  }

  /** Refuses unless this many units can be bought now. */
  function checkStock(skuId: unknown, quantity: number) {
    const { goods: item, sku: found } = sku(skuId)
    if (!Number.isInteger(quantity) || quantity < 1) refuse('购买数量有误')
    if (!isOnSale(item)) refuse('商品不存在或已下架')
    if (!isAvailable(found)) refuse('商品已售罄')
    if (quantity < found.minBuyNum) refuse(`该商品 ${found.minBuyNum} 件起购`)
    if (quantity > found.stock) refuse('商品库存不足')
  }

  function moveStock(skuId: string, change: number) {
    const { goods: item, sku: found } = sku(skuId)
    found.stock += change
    item.saleNum -= change
    item.inventoryState = item.skus.some(isAvailable) ? 0 : 1
  }

  return {
    shops,
    categories,
    goods,
    find,
    sku,
    checkStock,
    get: (id: unknown) => find(id) ?? refuse('商品不存在或已下架'),
    shop: (id: unknown) => shops.find((shop) => shop.id === String(id)) ?? refuse('店铺不存在'),

    /** What ordinary lists show: on sale, and neither points goods nor gift cards. */
    listed: () => goods.filter((item) => isOnSale(item) && !isForPoints(item) && !isGiftCard(item)),

    add(draft: GoodsDraft) {
      if (find(draft.id)) throw new Error(`Two goods have the id ${draft.id}`)
      const item = makeGoods(draft)
      goods.push(item)
      return item
    },

    takeStock(skuId: string, quantity: number) {
      checkStock(skuId, quantity)
      moveStock(skuId, -quantity)
    },

    returnStock: (skuId: string, quantity: number) => moveStock(skuId, quantity),
  }
}

export type Catalogue = ReturnType<typeof createCatalogue>
