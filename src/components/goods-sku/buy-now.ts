import { promiseTimeout } from '@vueuse/core'
import { couponUserSave } from '@/api/coupons'
import { attempt } from '@/api/errors'
import type { GoodsSku } from '@/api/records/goods'
import { unwrap } from '@/api/request'
import { openCheckout, Source, writeHandOver } from '@/components/checkout/hand-over'
import { isGiftCard } from '@/components/goods/sale'
import type { Choice } from './cart-line'

/** The server needs a moment before a pricing sees a coupon that was just received. */
const CHECKOUT_DELAY = 500

const SOURCES: Record<string, Source.Points | Source.Exchange | undefined> = {
  3: Source.Points,
  5: Source.Exchange,
}

export function handOver({ goods, sku, quantity, specInfo }: Choice) {
  const line = { spuId: goods.id, skuId: sku.id, quantity, specInfo }
  writeHandOver({
    source: SOURCES[String(goods.spuType)] ?? Source.BuyNow,
    shoppingCarItemIds: isGiftCard(goods) ? { ...line, orderType: Source.CardList } : line,
  })
}

/** Opens the checkout page, after receiving the coupon that the SKU's estimate counts on. */
export function useBuyNow() {
  /** The SKU's record still says "not held" after a receipt, and the server would refuse a second one. */
  const received = new Set<string>()

  async function receiveBestCoupon(sku: GoodsSku) {
    const { couponId, couponUserId } = sku.estimatedPriceVo?.apiCouponNameIdVO ?? {}
    if (!couponId || couponUserId) return undefined
    if (received.has(String(couponId))) return couponId
    const coupon = await attempt(unwrap(couponUserSave({ couponId, errModalHide: true })))
    if (coupon?.couponId) received.add(String(couponId))
    return coupon?.couponId
  }

  return async function buyNow(sku: GoodsSku, isStillWanted: () => boolean) {
    const couponId = await receiveBestCoupon(sku)
    await promiseTimeout(CHECKOUT_DELAY)
    if (isStillWanted()) openCheckout(couponId)
  }
}
