import { getCurrentTitle } from '@/analytics/titles'
import { senGoods, type Properties } from '@/analytics/track'
import type { GoodsSku, GoodsSpu } from '@/api/records/goods'
import { dataController as reportBehaviour } from '@/api/search'
import { saleProperties } from '@/components/goods/sale'
import { onHide, onShow } from '@/platform/pages'

interface Subject {
  goods: () => GoodsSpu | undefined
  sku: () => GoodsSku | undefined
  sourceModule: string
}

/** The first show is reported elsewhere, with the goods record. The first return isn't reported at all. */
const UNREPORTED_SHOWS = 2

/** The page's analytics events. It reports returns to the page and the length of each stay by itself. */
export function useGoodsAnalytics({ goods, sku, sourceModule }: Subject) {
  // Read now: when the page is being left, the stack has changed already.
  const origin = { forward_source: getCurrentTitle(1), source_module: sourceModule, activity_id: '' }

  const common = (): Properties => ({ ...saleProperties(goods()!), ...origin, sku_code: sku()?.skuCode })

  function report(event: string, properties: Properties = {}) {
    if (goods()) senGoods(event, { ...common(), ...properties }, goods()!)
  }

  let enterTime = 0
  let shows = 0

  onShow(() => {
    enterTime = Date.now()
    if (++shows > UNREPORTED_SHOWS) report('GoodsDetailPageView')
  })

  // Closing a page hides it first, so this covers both ways of leaving.
  onHide(() => {
    if (!goods()) return
    const seconds = (Date.now() - enterTime) / 1000
    void reportBehaviour({ bhv_type: 'stay', item_id: goods()!.id, bhv_value: seconds })
    report('GoodsDetailPageLeave', { stay_duration: seconds })
  })

  return { common, report }
}

export type GoodsAnalytics = ReturnType<typeof useGoodsAnalytics>
