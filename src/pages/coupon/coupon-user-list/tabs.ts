import type { CouponSchedule } from '@/api/records/store-coupon'
import type { Choice } from '@/components/kit/controls/choice'
import type { Query } from '@/platform/pages'
import { pairsOf } from '@/utils/query'
import { sceneOf } from '@/utils/scene'
import { listOf } from '@/utils/values'
import { CATEGORIES, type Dictionaries, type Filters } from '../filters'

export interface SubTab extends Choice<string> {
  status?: string
  category?: string
}

export interface WalletTab extends Choice<string> {
  kind: 'mall' | 'store' | 'parking' | 'local' | 'schedule'
  /** What links and requests call it. A schedule's key may equal a fixed tab's; `value` is unique. */
  key: string
  subTabs: SubTab[]
}

const HELD = '01,05,08'
const ALL = { label: '全部', value: '' }
const FIRST_CATEGORIES = CATEGORIES.slice(0, 5)

const byStatus = (...pairs: [label: string, status: string][]): SubTab[] =>
  pairs.map(([label, status]) => ({ label, value: status, status }))

const byCategory = (categories: Choice<string>[], status?: string): SubTab[] =>
  categories.map((category) => ({ ...category, status, category: category.value }))

const fixedTab = (kind: WalletTab['kind'], label: string, key: string, subTabs: SubTab[]): WalletTab => ({
  kind,
  label,
  key,
  value: kind,
  subTabs,
})

const scheduleTab = ({ evtscdId, evtscdName, categorys }: CouponSchedule): WalletTab => ({
  kind: 'schedule',
  label: evtscdName,
  key: String(evtscdId),
  value: `schedule-${evtscdId}`,
  subTabs: byCategory([ALL, ...listOf(categorys).map(({ name, code }) => ({ label: name, value: code }))]),
})

/** The schedules in the reverse of the server's order, then the four fixed tabs. */
export function walletTabs(schedules: CouponSchedule[], { storeCategories, localCategories }: Dictionaries) {
  return [
    ...schedules.map(scheduleTab).reverse(),
    fixedTab(
      'mall',
      '线上劵',
      '1',
      byStatus(['新到', '-1'], ['全部', '0'], ['已使用', '1'], ['已过期', '2']),
    ),
    fixedTab('store', '线下劵', '2', byCategory([ALL, ...(storeCategories ?? FIRST_CATEGORIES)], HELD)),
    fixedTab('parking', '停车劵', '3', byStatus(['未使用', '01,05'], ['已使用', '02,07'], ['已失效', '03'])),
    fixedTab('local', '本地生活', '4', byCategory(localCategories?.length ? localCategories : [ALL], HELD)),
  ]
}

/** What the query asks for: a tab's `key`, or `navTabCur`, an index among the fixed tabs. */
export function readWish(query: Query): { navTabCur?: string; key?: string } {
  const { navTabCur, key } = query
  if (navTabCur) return { navTabCur }
  const scene = sceneOf(query)
  return scene ? pairsOf(scene) : { key }
}

export function wishedTab(tabs: WalletTab[], { key, navTabCur }: ReturnType<typeof readWish>) {
  const fixed = tabs.filter(({ kind }) => kind !== 'schedule')
  return (
    tabs.find((tab) => tab.key === key) ??
    (navTabCur ? (fixed[Number(navTabCur)] as WalletTab | undefined) : undefined)
  )
}

const GROUPS = { store: { excGroupId: '09' }, parking: { groupId: '09' }, local: { groupId: '12' } }

/** The fields of a store-side request. A category from the filter panel replaces the sub-tab's. */
export function storeQuery({ kind, key }: WalletTab, { status, category }: SubTab, filters: Filters) {
  const scope = kind === 'schedule' || kind === 'mall' ? { evtscd: key } : { status, ...GROUPS[kind] }
  return { ...(category && { marketCategory: category }), ...filters, ...scope }
}

const TRACKED_KINDS = {
  mall: '线上券',
  store: '线下券',
  parking: '停车券',
  local: '健身券',
  schedule: undefined,
}

export function viewProperties({ kind }: WalletTab, { label }: SubTab) {
  const isByStatus = kind === 'mall' || kind === 'parking'
  return {
    coupon_btype: TRACKED_KINDS[kind],
    ...(isByStatus ? { coupon_status: label } : { coupon_status: '全部', coupon_belong_format: label }),
  }
}
