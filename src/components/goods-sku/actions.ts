import type { Tracking } from '@/analytics/v-track'
import { isPointsCoupon, isPointsGoods, type GoodsSku, type GoodsSpu } from '@/api/records/goods'
import { hasStock, isAnnounced, isAvailable, isCanBuy, isOnSale, isPriced } from '@/components/goods/sale'
import { isOn } from '@/utils/values'

/** What the selector was opened for. */
export const SkuMode = { Choose: '', Cart: '1', Buy: '2', Exchange: '3' } as const
export type SkuMode = (typeof SkuMode)[keyof typeof SkuMode]

export interface SkuAction {
  /** `checkout` opens the checkout page, `pay` submits the panel inside the selector. */
  does: 'cart' | 'checkout' | 'pay'
  label: string
  dataType: string
  track: Tracking
  disabled: boolean
}

/** The selector's controls report the same text as name and content. */
export const trackOf = (id: string, name: string): Tracking => ({ id, name, content: name })

/** Points goods are always bought inside the selector, whatever opened it. */
export function effectiveMode(goods: GoodsSpu, mode: SkuMode): SkuMode {
  if (isPointsGoods(goods)) return isPointsCoupon(goods) ? SkuMode.Exchange : SkuMode.Buy
  return mode === SkuMode.Exchange ? SkuMode.Buy : mode
}

interface Situation {
  goods: GoodsSpu
  sku?: GoodsSku
  mode: SkuMode
  /** A cart line is being changed. Goods records from the cart lack the viewer's rights. */
  isLineChange?: boolean
  /** The inline panel has priced the order. */
  canSubmit?: boolean
}

/** The selector's buttons. Without a SKU they stay enabled, so that a tap can say what is missing. */
export function actionsOf({ goods, sku, mode, isLineChange, canSubmit }: Situation): SkuAction[] {
  // Points goods needn't stand on the ordinary shelf.
  const isSold = isCanBuy(goods) && (isPointsGoods(goods) || isOnSale(goods))
  const isSkuSold = isPriced(goods, sku && [sku]) && (!sku || isAvailable(sku))
  const hasCart = isOn(goods.isShowShoppingCart)
  const canBuy = isSold && isSkuSold && !isAnnounced(goods)
  const allowed = {
    cart: isSkuSold && (isLineChange || (isSold && hasCart)),
    checkout: canBuy,
    pay: canBuy && (!sku || canSubmit),
  }
  const action = (does: SkuAction['does'], label: string, dataType: string, id: string, name = label) => ({
    does,
    label,
    dataType,
    track: trackOf(id, name),
    disabled: !allowed[does],
  })

  if (isPointsGoods(goods)) return [action('pay', '立即兑换', isPointsCoupon(goods) ? '5' : '2', 'toDo')]
  if (mode === SkuMode.Choose) {
    const buy = action('checkout', '立即购买', '2', 'toOrderDetail')
    return hasCart ? [action('cart', '加入购物车', '1', 'toDo'), buy] : [buy]
  }
  const isCart = mode === SkuMode.Cart
  const label = sku && !hasStock(sku) ? '暂时缺货' : isCart ? '确定' : '立即支付'
  return [action(isCart ? 'cart' : 'pay', label, mode, 'wxTemplate', '立即支付')]
}
