import { isGiftCard, type GoodsSku, type GoodsSpu } from '@/api/records/goods'
import { difference, isSamePrice, type Money } from '@/utils/money'
import { numberOf } from '@/utils/values'

interface SkuPrices {
  /** One price, or the lowest and the highest while no SKU is chosen. */
  range: Money[]
  afterCoupon?: Money
  /** What the coupon takes off; only above 0. */
  saving?: number
}

function rangeOf({ priceDown, priceUp }: GoodsSpu, sku?: GoodsSku) {
  const estimate = sku?.estimatedPriceVo
  if (numberOf(estimate?.price) > 0) return [difference(estimate!.price, estimate!.promotionsDiscountPrice)]
  if (numberOf(sku?.salesPrice) > 0) return [sku!.salesPrice]
  return numberOf(priceUp) > numberOf(priceDown) ? [priceDown, priceUp] : [priceDown]
}

/** The prices at the top of the selector, for goods that cost money. */
export function skuPrices(goods: GoodsSpu, sku?: GoodsSku): SkuPrices {
  const range = rangeOf(goods, sku)
  const estimated = goods.estimatedPriceVo?.estimatedPrice
  if (!numberOf(estimated) || isGiftCard(goods) || isSamePrice(goods.priceDown, estimated)) return { range }

  const estimate = numberOf(sku?.estimatedPriceVo?.estimatedPrice)
    ? sku!.estimatedPriceVo!
    : goods.estimatedPriceVo!
  const saving = difference(
    difference(estimate.price, estimate.promotionsDiscountPrice),
    estimate.estimatedPrice,
  )
  return { range, afterCoupon: estimate.estimatedPrice, saving: saving > 0 ? saving : undefined }
}

export function pointsText(
  { goodsPointsDown: down, goodsPointsUp: up, goodsPoints }: GoodsSpu,
  sku?: GoodsSku,
) {
  if (numberOf(sku?.goodsPoints)) return String(sku!.goodsPoints)
  return numberOf(up) > numberOf(down) ? `${numberOf(down)}-${up}` : String(down ?? goodsPoints ?? 0)
}
