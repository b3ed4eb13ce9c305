import { yuan } from './basics'
import type { Catalogue } from './catalogue'
import { appliesTo, reductionOf, type Coupons } from './coupons'
import { breakdown, isForLevel, isForPoints, isGiftCard, type DemoGoods } from './goods'
import type { Member } from './members'

/** Estimates for a viewer, who may be a guest. Goods pages and the cart share them. */
export function createPrices(catalogue: Catalogue, coupons: Coupons) {
  /** The coupons that the viewer holds or can take for a goods item, held ones first. */
  function couponsFor(goods: DemoGoods, viewer?: Member) {
    if (isForPoints(goods) || isGiftCard(goods)) return []
    const held = viewer ? coupons.usable(viewer) : []
    return [
      ...held.map((coupon) => ({ coupon, couponId: coupon.couponId, couponUserId: coupon.id })),
      ...coupons.open().map((coupon) => ({ coupon, couponId: coupon.id, couponUserId: '' })),
    ].filter(({ coupon }) => appliesTo(coupon, goods))
  }

  /** The `estimatedPriceVo` of some units of a SKU, with the best coupon counted. */
  function estimate(skuId: string, viewer?: Member, quantity = 1) {
    const { goods, sku } = catalogue.sku(skuId)
    const [best] = couponsFor(goods, viewer)
      .map((each) => ({ ...each, reduction: reductionOf(each.coupon, yuan(sku.salesPrice * quantity)) }))
      .filter(({ reduction }) => reduction > 0)
      .sort((a, b) => b.reduction - a.reduction)
    if (!best) return { ...breakdown(sku, quantity), apiCouponNameIdVO: undefined }
    const { coupon, couponId, couponUserId, reduction } = best
    return {
      ...breakdown(sku, quantity, reduction),
      apiCouponNameIdVO: {
        couponId,
        couponUserId,
        name: coupon.name,
        showMsg: coupon.name,
        isFullPremiseAmount: true,
      },
    }
  }

  /** A goods record as endpoints send it: priced for the viewer, by its cheapest SKU. */
  function priced(goods: DemoGoods, viewer?: Member) {
    // The SKU selector takes the promotions off a SKU's `price`, so that is the list price here.
    const skus = goods.skus.map((sku) => ({
      ...sku,
      estimatedPriceVo: { ...estimate(sku.id, viewer), price: sku.marketPrice },
    }))
    const [cheapest] = skus.toSorted((a, b) => a.salesPrice - b.salesPrice)
    return {
      ...goods,
      skus,
      estimatedPriceVo: estimate(cheapest.id, viewer),
      isCanBuy: isForLevel(goods, viewer?.erpCustType),
    }
  }

  return { couponsFor, estimate, priced }
}
