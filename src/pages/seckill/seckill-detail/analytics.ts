import { getCurrentTitle } from '@/analytics/titles'
import { senGoods, type Properties } from '@/analytics/track'
import { onHide } from '@/platform/pages'
import { numberOf } from '@/utils/values'
import type { SaleView } from './view'

interface Subject {
  view: () => SaleView | undefined
  /** The item's id in the link. */
  id?: string
  sourceModule: string
}

/** The goods events of a flash-sale item. Each stay is reported when it ends. */
export function useSaleAnalytics({ view, id, sourceModule }: Subject) {
  // Read now: when the page is being left, the stack has changed already.
  const forward_source = getCurrentTitle(1)

  const common = (): Properties => ({
    forward_source,
    source_module: sourceModule,
    activity_id: id,
    goods_crossed_price: numberOf(view()?.item.seckillPrice),
    goods_strike_price: numberOf(view()?.item.goodsSku?.salesPrice),
    promotion_type_list: [],
    is_recommend_goods: false,
    is_flash_sale: true,
  })
  const goods = () => view()?.details ?? view()?.goods ?? {}
  const report = (event: string, properties: Properties = {}) =>
    senGoods(event, { ...common(), ...properties }, goods())

  let enteredAt: number | undefined

  onHide(() => {
    if (enteredAt === undefined) return
    report('GoodsDetailPageLeave', { stay_duration: (Date.now() - enteredAt) / 1000 })
    enteredAt = undefined
  })

  return {
    report,
    enter() {
      enteredAt = Date.now()
      report('GoodsDetailPageView', { category_name: view()?.details?.categoryName })
    },
  }
}

export type SaleAnalytics = ReturnType<typeof useSaleAnalytics>
