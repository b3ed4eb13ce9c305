import type { ShopInfo } from '@/api/shops'
import { toPage } from '@/app/navigate'

/** Opens the user's usable coupons of a shop's counter. */
export const openCounterCoupons = (shop: ShopInfo | undefined) =>
  toPage('/pages/coupon/coupon-shop-list/index', { query: { counter: shop?.cabinetGroup ?? '' } })
