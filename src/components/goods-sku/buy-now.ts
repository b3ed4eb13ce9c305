import { promiseTimeout } from '@vueuse/core'
import { isGiftCard, type GoodsSku } from '@/api/records/goods'
import { openCheckout, Source, writeHandOver } from '@/components/checkout/hand-over'
import { SETTLING_TIME, useCouponOfPrice } from '@/components/coupons/receive'
import type { Choice } from './cart-line'

export function handOver({ goods, sku, quantity, specInfo }: Choice) {
  const line = { spuId: goods.id, skuId: sku.id, quantity, specInfo }
  writeHandOver({
    source: Source.BuyNow,
    shoppingCarItemIds: isGiftCard(goods) ? { ...line, orderType: Source.CardList } : line,
  })
}

/** Opens the checkout page, after receiving the coupon that the SKU's estimate counts on. */
export function useBuyNow() {
  const receive = useCouponOfPrice()

  return async function buyNow(sku: GoodsSku, isStillWanted: () => boolean) {
    const held = await receive(sku.estimatedPriceVo?.apiCouponNameIdVO ?? {})
    await promiseTimeout(SETTLING_TIME)
    if (isStillWanted()) openCheckout(held)
  }
}
