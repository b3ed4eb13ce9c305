import type { State } from '../../state'
import { spread, sum, yuan } from '../../state/basics'
import type { CartKind, CartLine } from '../../state/carts'
import { appliesTo, reductionOf } from '../../state/coupons'
import { isOnSale } from '../../state/goods'
import type { Member } from '../../state/members'

/** The cart as the app gets it: grouped by shop, filtered by tab, and priced with the best coupon. */
export function createCartViews({ carts, catalogue, coupons, prices, relays }: State) {
  const partsOf = (line: CartLine) => catalogue.sku(line.skuId)
  /** Relay goods have a price of their own, which no coupon lowers. */
  const priceOf = (line: CartLine) =>
    line.marketHallId ? relays.itemOf(line.marketHallId, line.skuId).price : partsOf(line).sku.salesPrice
  const amountOf = (line: CartLine) => priceOf(line) * line.quantity
  const isEffective = (line: CartLine) => isOnSale(partsOf(line).goods) && partsOf(line).sku.enable === '1'
  const hasFallen = (line: CartLine) => line.addPrice > partsOf(line).sku.salesPrice

  /** Every coupon that applies to some of the lines, the best first. */
  function couponsFor(member: Member, lines: CartLine[]) {
    const found = lines.flatMap((line) =>
      line.marketHallId ? [] : prices.couponsFor(partsOf(line).goods, member),
    )
    return found
      .filter(({ couponId }, index) => found.findIndex((each) => each.couponId === couponId) === index)
      .map(({ coupon, couponId, couponUserId }) => {
        const weights = lines.map((line) => (appliesTo(coupon, partsOf(line).goods) ? amountOf(line) : 0))
        const missing = yuan(coupon.premiseAmount - sum(weights, Number))
        const reduction = reductionOf(coupon, sum(weights, Number))
        const named = { couponId, couponUserId, showMsg: coupon.name, isFullPremiseAmount: missing <= 0 }
        return { named, missing, reduction, shares: spread(reduction, weights) }
      })
      .sort((a, b) => b.reduction - a.reduction || a.missing - b.missing)
  }

  const surplusOf = (hallId: string, skuId: string) =>
    relays.leftOf(relays.hall(hallId), relays.itemOf(hallId, skuId))

  function lineView(line: CartLine, coupon = 0, apiCouponNameIdVO?: object) {
    const { goods, sku } = partsOf(line)
    const estimatedPriceVo = {
      price: sku.salesPrice,
      estimatedPrice: yuan(priceOf(line) - coupon / line.quantity),
      promotionsDiscountPrice: 0,
      coupon,
      quantity: line.quantity,
      apiCouponNameIdVO,
    }
    const { specs, specInfo, picUrl, salesPrice } = sku
    return {
      ...line,
      spuName: goods.name,
      specs,
      specInfo,
      picUrl,
      salesPrice,
      ...(line.marketHallId && { surplusNum: surplusOf(line.marketHallId, line.skuId) }),
      goodsSpu: goods,
      goodsSku: sku.enable === '1' ? { ...sku, estimatedPriceVo } : undefined,
      shopInfo: catalogue.shop(line.shopId),
    }
  }

  function byShop(member: Member, lines: CartLine[]) {
    return [...new Set(lines.map(({ shopId }) => shopId))].map((shopId) => {
      const own = lines.filter((line) => line.shopId === shopId)
      const { name, imgUrl } = catalogue.shop(shopId)
      const [best] = couponsFor(member, own.filter(isEffective))
      const showMsg =
        best?.missing > 0 ? `${best.named.showMsg}，再买${best.missing}元可用` : best?.named.showMsg
      const apiCouponNameIdVO = best && { ...best.named, showMsg }
      return {
        shopId,
        shopName: name,
        imgUrl,
        apiCouponNameIdVO,
        shoppingCartData: own.map((line) => lineView(line)),
      }
    })
  }

  function matches(
    line: CartLine,
    { showFullCouponId, showReducePrice, showOftenBuy }: Record<string, string>,
  ) {
    if (showFullCouponId) return appliesTo(coupons.offer(showFullCouponId), partsOf(line).goods)
    return (!showReducePrice || hasFallen(line)) && (!showOftenBuy || Boolean(line.buyNum))
  }

  return {
    count: (member: Member, kind?: CartKind) => carts.list(member, kind).filter(isEffective).length,

    page(member: Member, query: Record<string, string>) {
      const all = carts.list(member, query)
      const effective = all.filter(isEffective)
      const invalid = all.filter((line) => !isEffective(line))
      return {
        effectiveData: byShop(
          member,
          effective.filter((line) => matches(line, query)),
        ),
        invalidData: invalid.length ? byShop(member, invalid) : undefined,
        shoppingCartSelectVO: {
          apiCouponNameIdVOList: couponsFor(member, effective)
            .slice(0, 2)
            .map(({ named }) => named),
          showReducePrice: effective.some(hasFallen),
          showOftenBuy: effective.some(({ buyNum }) => buyNum),
        },
      }
    },

    estimate(member: Member, ids: string[]) {
      const lines = ids.map((id) => carts.get(member, id))
      const best = couponsFor(member, lines).find(({ reduction }) => reduction > 0)
      const price = sum(lines, (line) => partsOf(line).sku.marketPrice * line.quantity)
      const coupon = best?.reduction ?? 0
      return {
        totalEstimatedPriceVo: {
          price,
          promotionsDiscountPrice: yuan(price - sum(lines, amountOf)),
          coupon,
          estimatedPrice: yuan(sum(lines, amountOf) - coupon),
          apiCouponNameIdVO: best?.named,
        },
        cartList: lines.map((line, index) => {
          const share = best?.shares[index]
          return lineView(line, share, share ? best.named : undefined)
        }),
      }
    },
  }
}
