import { getCurrentTitle } from '@/analytics/titles'
import { promotionTypes } from '@/analytics/track'
import { isPointsGoods, type GoodsSku, type GoodsSpu } from '@/api/records/goods'
import type { Amount } from '@/api/records/result'
import { hasAmount } from '@/utils/money'
import { isOff, isOn, listOf, numberOf } from '@/utils/values'

/* Whether, and in what quantity, a goods item can be bought. */

export const isOnSale = ({ shelf, verifyStatus }: GoodsSpu) => isOn(shelf) && isOn(verifyStatus)

/** The viewer's member level is high enough. */
export const isCanBuy = ({ isCanBuy: flag }: GoodsSpu) => Boolean(flag) && flag !== '0'

export const isAnnounced = ({ presaleType }: GoodsSpu) => isOn(presaleType)

/** How many are left. The store need not name a stock for what never runs out, such as electronic cards. */
export const stockOf = ({ stock }: { stock?: Amount | null }) =>
  hasAmount(stock) ? numberOf(stock) : Infinity

/** A goods item without a SKU list never counts as sold out. */
export const isOutOfStock = ({ skus }: GoodsSpu) =>
  Array.isArray(skus) && listOf(skus).every((sku) => stockOf(sku) <= 0)

/** Whether it is known what the goods, or one of their SKUs, cost. */
export const isPriced = (goods: GoodsSpu, skus = listOf(goods.skus)) =>
  isPointsGoods(goods) ||
  [goods.priceDown, goods.estimatedPriceVo?.estimatedPrice].some(hasAmount) ||
  skus.some((sku) => [sku.salesPrice, sku.estimatedPriceVo?.estimatedPrice].some(hasAmount))

export const minBuyNumOf = (sku?: GoodsSku) => Math.max(1, numberOf(sku?.minBuyNum))

export const hasStock = (sku: GoodsSku) => stockOf(sku) >= minBuyNumOf(sku)

export const isAvailable = (sku: GoodsSku) => hasStock(sku) && !isOff(sku.enable)

/** What the analytics events of the goods page and the selector have in common. */
export const saleProperties = ({ estimatedPriceVo: estimate }: GoodsSpu) => ({
  forward_source: getCurrentTitle(1),
  goods_crossed_price: numberOf(estimate?.originalPrice),
  goods_strike_price: numberOf(estimate?.estimatedPrice),
  promotion_type_list: promotionTypes(estimate),
  is_recommend_goods: false,
  is_flash_sale: false,
})
