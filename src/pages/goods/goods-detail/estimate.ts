import type { EstimatedPrice, GoodsSpu } from '@/api/records/goods'
import { visibleOn } from '@/components/bars/colours'
import { PRICE_FRAME, priceInk, priceStrip, surplusOf } from '@/components/goods/marks'
import { themeStyles } from '@/store/global-data'
import { hasAmount } from '@/utils/money'
import { imgUrl } from '@/utils/pictures'
import { isOff, isOn, numberOf } from '@/utils/values'

/* The server's price estimate, as the page and the poster show it. */

const REDUCTIONS = [
  ['promotionsDiscountPrice', '折扣活动'],
  ['discountPrice', '折扣减免'],
  ['coupon', '优惠券'],
] as const

/** The reductions that are not zero, in the order in which they are shown. */
export const reductionsOf = (estimate?: EstimatedPrice) =>
  REDUCTIONS.map(([field, label]) => ({
    label: label as string,
    amount: numberOf(estimate?.[field]),
  })).filter(({ amount }) => amount !== 0)

/** The server sends `showDiscount` on the goods, on their estimate or on both. The page prefers that of the goods. */
export const pageShowsDiscount = (goods: GoodsSpu) =>
  !isOff(goods.showDiscount ?? goods.estimatedPriceVo?.showDiscount)
export const posterShowsDiscount = (goods: GoodsSpu) =>
  isOn(goods.estimatedPriceVo?.showDiscount ?? goods.showDiscount)

export const hasEstimate = (goods: GoodsSpu) => numberOf(goods.estimatedPriceVo?.estimatedPrice) > 0

/** Undefined if the server sends none. */
export function shownPrice(goods: GoodsSpu) {
  const price = hasEstimate(goods) ? goods.estimatedPriceVo!.estimatedPrice : goods.priceDown
  return hasAmount(price) ? numberOf(price) : undefined
}

/** What the estimate saves, with one decimal; empty when it saves nothing. */
export const preferentialPrice = (goods: GoodsSpu) =>
  hasEstimate(goods) && surplusOf(goods) > 0 ? surplusOf(goods).toFixed(1) : ''

/** The colours and pictures that the theme gives to prices. */
export function priceLook() {
  const text = (key: string) => String(themeStyles.value[key] ?? '')
  const coversPicture = isOn(text('spuPriceStyle'))
  const ownBackground = coversPicture
    ? text('spuDetailPicPriceBigBg') || text('spuPicPriceBigBg')
    : text('spuPicPriceBg')
  const left = text('leftColor') || priceInk(ownBackground)
  const right = text('rightColor') || priceInk(ownBackground)
  return {
    /** Whether the price background frames the whole picture. Otherwise it is a strip along the lower edge. */
    coversPicture,
    background: ownBackground || (coversPicture ? PRICE_FRAME : priceStrip.value),
    /** Until the background is there: white figures would hardly be seen on the goods picture. */
    ground: coversPicture || visibleOn('#ffffff', left) === left ? undefined : 'var(--brand)',
    border: coversPicture ? '' : text('spuPicBorder'),
    left,
    leftValue: text('leftValueColor') || left,
    right,
    rightValue: text('rightValueColor') || right,
    priceBackground: text('spuDetailDownPriceBg') || imgUrl('live/goods/down-pic.png'),
    savingBackground: text('favorablePriceBg'),
    savingColor: text('favorablePriceTextColor'),
    reductionBackground: text('reductionGoodsIcon') || imgUrl('live/goods/reduce-bg.png'),
  }
}
