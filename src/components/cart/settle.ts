import { senTrack } from '@/analytics/track'
import type { CartLine } from '@/api/records/cart'
import type { EstimatedPrice } from '@/api/records/goods'
import type { Id } from '@/api/records/result'
import { openCheckout, Source, writeHandOver } from '@/components/checkout/hand-over'
import { useCouponOfPrice } from '@/components/coupons/receive'
import { useNavigation } from '@/composables/navigation'
import { useSubmit } from '@/composables/submit'
import { showModal, showToast } from '@/platform/dialogs'
import { hasAmount, type Money } from '@/utils/money'
import { numberOf } from '@/utils/values'
import type { Selection } from './selection'

/** Hands the ticked lines over to the checkout. */
export function useSettle(selection: Selection, { isCardList }: { isCardList: boolean }) {
  const { isOnTop } = useNavigation()
  const receive = useCouponOfPrice()

  /** The coupon that the estimate counts on. False when it can't be received and the user prefers to stay here. */
  async function estimatedCoupon(isAsTapped: () => boolean) {
    const coupon = selection.total?.apiCouponNameIdVO
    if (!coupon?.couponId) return undefined
    const received = await receive(coupon)
    if (received) return received
    const goesOn =
      isAsTapped() &&
      (await showModal({
        title: '优惠券领取失败',
        content: '继续结算将不使用这张优惠券',
        cancelText: '留在此页',
        confirmText: '继续结算',
      }))
    return goesOn ? undefined : false
  }

  return useSubmit(async () => {
    const tapped = selection.signature
    // Whether everything is still as it was at the tap: while waiting, the user may tick another line or leave.
    const isAsTapped = () => selection.signature === tapped && isOnTop()
    await selection.whenCurrent(isAsTapped)
    // While the user manages the cart, lines that can't be bought may be ticked too.
    const taken = selection.buyable
    if (!isAsTapped()) return
    if (!taken.length) return void (selection.lines.length && showToast('所选商品暂时不能购买'))
    const couponId = await estimatedCoupon(isAsTapped)
    if (couponId === false || !isAsTapped()) return

    for (const line of taken) reportLine(line, selection.priceOf(line))
    writeHandOver({
      source: isCardList ? Source.CardList : Source.Cart,
      shoppingCarItemIds: taken.map(({ id }) => id),
      goodsIds: taken.map(({ spuId }) => spuId),
    })
    openCheckout(couponId)
    const { total, settlePrice } = selection
    reportSettle(taken, total ?? { price: settlePrice, estimatedPrice: settlePrice }, couponId)
  })
}

/** The server sends some amounts as texts. Analytics drops events in which a property changes its type. */
const amountOf = (amount: Money) => (hasAmount(amount) ? Number(amount) : undefined)

function reportLine(line: CartLine, price?: EstimatedPrice) {
  const couponId = price?.apiCouponNameIdVO?.couponId
  const goods = line.goodsSpu
  senTrack('ShoppingCartSettleDetail', {
    settle_method: '购物车结算',
    activity_id: '',
    goods_id: line.spuId,
    sku_id: line.skuId,
    sku_name: line.specInfo || `${line.spuName}-单规格`,
    goods_amount: amountOf(line.quantity),
    goods_name: line.spuName,
    goods_crossed_price: amountOf(line.salesPrice),
    paid_amount: amountOf(price?.estimatedPrice),
    discount_amount: amountOf(price?.promotionsDiscountPrice),
    coupon_amount: amountOf(price?.coupon),
    coupon_id_list: numberOf(couponId) > 0 ? [couponId] : [],
    store_id: goods?.shopCode,
    LCID: goods?.floor,
    PLID: goods?.categoryId,
    goods_brand_id: goods?.brand,
    shoppe_id: goods?.cabinetGroup,
    vender_id: goods?.shopId,
    business_format: goods?.formatType,
    is_pre_sale: false,
    is_flash_sale: false,
  })
}

function reportSettle(lines: CartLine[], total: EstimatedPrice, couponId?: Id) {
  const isId = (id?: Id) => Number(id) > 0
  senTrack('ShoppingCartSettle', {
    goods_id_number: new Set(lines.map(({ spuId }) => spuId)).size,
    sku_id_number: new Set(lines.map(({ skuId }) => skuId)).size,
    goods_amount: lines.reduce((units, { quantity }) => units + numberOf(quantity), 0),
    goods_crossed_price: numberOf(total.price),
    paid_amount: numberOf(total.estimatedPrice),
    discount_amount: numberOf(total.promotionsDiscountPrice),
    coupon_amount: numberOf(total.coupon),
    coupon_id_list: couponId ? String(couponId).split(',') : [],
    store_id_list: lines.map(({ goodsSpu }) => goodsSpu?.shopCode).filter(isId),
    vender_id_list: lines.map(({ goodsSpu }) => goodsSpu?.shopId).filter(isId),
  })
}
