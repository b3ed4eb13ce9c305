import { watch } from 'vue'
import { senTrack } from '@/analytics/track'
import type { ShopInfo } from '@/api/shops'
import { onHide, onShow } from '@/platform/pages'

/** Reports each showing of a shop's home and how long it lasted. The first view waits for the shop record. */
export function useVisitTracking(shop: () => ShopInfo | undefined) {
  let shownAt = Date.now()

  const brand = () => ({
    page_name: '店铺详情',
    goods_brand_id: shop()?.brandId,
    goods_brand_name: shop()?.brand,
  })
  const reportView = () => shop() && senTrack('BrandPageView', brand())

  watch(shop, reportView, { once: true })
  onShow(() => {
    shownAt = Date.now()
    reportView()
  })
  // Closing a page that is on screen hides it first, so unloading needs no report of its own.
  onHide(() => senTrack('BrandPageLeave', { ...brand(), stay_duration: (Date.now() - shownAt) / 1000 }))
}
