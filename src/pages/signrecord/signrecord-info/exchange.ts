import { computed } from 'vue'
import type { Amount, ApiResult } from '@/api/records/result'
import { unwrap } from '@/api/request'
import type { Choice } from '@/components/kit/controls/choice'
import { useLoader } from '@/composables/loader'
import type { Query } from '@/platform/pages'
import { pairsOf } from '@/utils/query'
import { sceneOf } from '@/utils/scene'
import { listOf } from '@/utils/values'

export const Tab = { Goods: '0', MallCoupons: '-1', Xilin: '1', Eastgate: '-2' } as const
export type ExchangeTab = (typeof Tab)[keyof typeof Tab]

/** The theme's tab wins over the query's. */
export function openingTab(integralTab: string | number | undefined, query: Query): ExchangeTab {
  const named = String(integralTab ?? '') || query.tabindex || pairsOf(sceneOf(query)).tabindex
  return Object.values(Tab).find((tab) => tab === named) ?? Tab.Xilin
}

/** The chips of the points levels. "全部" has no value, and is there even when the request fails. */
export function useLevels(fetchLevels: () => Promise<ApiResult<Amount[] | null>>) {
  const levels = useLoader(() => unwrap(fetchLevels()), { loadOn: 'demand' })
  const chips = computed<Choice<Amount | undefined>[]>(() => [
    { label: '全部', value: undefined },
    ...listOf(levels.data).map((value) => ({ label: String(value), value })),
  ])
  return { chips, loadLevels: levels.reload }
}
