import { computed } from 'vue'
import type { GoodsSpu } from '@/api/records/goods'
import { DARK } from '@/components/bars/colours'
import { appConfig } from '@/config/settings'
import { themeStyles } from '@/store/global-data'
import { hasAmount, isSamePrice, priceCut, type Money } from '@/utils/money'
import { imgUrl } from '@/utils/pictures'
import { numberOf } from '@/utils/values'

/*
 * Rules that all goods cards share: whether an item is discounted, how the theme frames its picture, and which
 * prices show.
 */

const isDiscount = (amount: Money) => hasAmount(amount) && Number(amount) !== 0

/** Without the reduced price there is nothing to show of a discount. */
export function isDiscounted({ estimatedPriceVo: estimate }: GoodsSpu) {
  if (!hasAmount(estimate?.estimatedPrice)) return false
  return [estimate?.discountPrice, estimate?.promotionsDiscountPrice, estimate?.coupon].some(isDiscount)
}

/** What the estimate saves; texts of zero are none. */
export const savingOf = ({ estimatedPriceVo: estimate }: GoodsSpu) =>
  isDiscount(estimate?.totalDiscountPrice) ? estimate!.totalDiscountPrice : undefined

/**
 * The price before discounts. Goods without a retail price have "0.0" as their `originalPrice`. `priceDown` comes last, as
 * it may be what remains after coupons.
 */
export const fullPriceOf = ({ estimatedPriceVo: estimate, priceDown }: GoodsSpu) =>
  [estimate?.originalPrice, estimate?.price, priceDown].find(numberOf)

/** What the goods cost now. An estimate of zero is none. */
export const priceOf = ({ estimatedPriceVo: estimate, priceDown }: GoodsSpu) =>
  numberOf(estimate?.estimatedPrice) ? estimate!.estimatedPrice : priceDown

/** The price of goods that aren't discounted. Their retail price may be higher than what they cost. */
export const plainPriceOf = (goods: GoodsSpu) => [priceOf(goods), fullPriceOf(goods)].find(numberOf)

/** How far the estimated price lies below the full one. Where the estimate is all zeros, nothing is known of it. */
export function surplusOf(goods: GoodsSpu) {
  const { originalPrice, estimatedPrice } = goods.estimatedPriceVo ?? {}
  return [originalPrice, estimatedPrice].some(numberOf) ? priceCut(fullPriceOf(goods), estimatedPrice) : 0
}

/** 1: the price tag covers the whole picture; 2: it is a strip along its foot. */
export const priceStyle = computed(() => (Number(themeStyles.value.spuPriceStyle) === 1 ? 1 : 2))

export const hasThemeStyles = computed(() => Object.keys(themeStyles.value).length > 0)

/** What lies behind prices on a picture when the theme names nothing: a frame around it, or a strip along its foot. */
export const PRICE_FRAME = imgUrl('1/material/b1deb9ff-1687-44e9-a64d-616ad97e17aa.png')
export const priceStrip = computed(
  () => `${appConfig.fileUrl}live/goods/${hasThemeStyles.value ? 'list_price_bg2' : 'list_price_bg'}.png`,
)

/** The colour of prices where the theme names none: white is only sure to be seen on the app's own pictures. */
export const priceInk = (themePicture: unknown) => (hasThemeStyles.value && themePicture ? DARK : '#ffffff')

/** Whether the goods are delivered free of charge, by the terms of their delivery. */
export const isSentFree = ({ freightTemplat }: Pick<GoodsSpu, 'freightTemplat'>) =>
  Number(freightTemplat?.type) === 2

/** The entry to the gift cards that users design themselves. */
export const isDiy = ({ spuCode }: GoodsSpu) => spuCode === 'diy'

export const isSoldOut = ({ inventoryState }: GoodsSpu) => Number(inventoryState) === 1

/** Only members of a level may buy it; the first level is everybody's. */
export const isLimited = ({ memberLevelLimit }: GoodsSpu) =>
  Boolean(memberLevelLimit) && Number(memberLevelLimit) !== 101

/** The shop's own price is what remains after coupons. */
export const isAfterCoupons = ({ estimatedPriceVo: estimate, priceDown }: GoodsSpu) =>
  numberOf(estimate?.price) > 0 && hasAmount(priceDown) && !isSamePrice(estimate?.price, priceDown)

/** What the goods cost before, unless that is what they cost now. */
export function retailPriceOf({ estimatedPriceVo: estimate, priceDown }: GoodsSpu) {
  const retail = estimate?.originalPrice
  return Number(retail) > 0 && !isSamePrice(retail, priceDown) ? retail : undefined
}

/** The variant that lists show: its specification in one line. */
export const specsOf = ({ skus }: GoodsSpu) =>
  (skus?.[0]?.specs ?? []).map(({ specValueName }) => specValueName).join('、')
