import type { OrderFilters } from '@/api/orders'
import type { Query } from '@/platform/pages'
import { dateFormat } from '@/utils/date'
import { pairsOf } from '@/utils/query'
import { sceneOf } from '@/utils/scene'
import type { StoreTime } from '@/utils/store-time'

export const ALL = ''
export const UNPAID = '0'

export const STATUS_TABS = [
  ['全部', ALL],
  ['待付款', UNPAID],
  ['待发货', '1'],
  ['待收货', '2'],
  ['待评价', '4'],
].map(([label, value]) => ({
  label,
  value,
  track: { id: `order-tab-${value}`, name: `订单状态：${value}`, content: `订单状态：${label}` },
}))

const RELAY = 6

/** What a link asks the list for. Of the order types, only the group relay has a list of its own. */
export const readLink = (query: Query) => ({
  status: query.status ?? pairsOf(sceneOf(query)).status ?? ALL,
  orderType: Number(query.orderType) === RELAY ? RELAY : '',
})

export const FILTER_GROUPS = [
  {
    title: '下单时间',
    kind: 'date',
    chips: [
      { label: '近一个月', value: '1' },
      { label: '近三个月', value: '3' },
      { label: '近六个月', value: '6' },
    ],
  },
  {
    title: '来源',
    kind: 'source',
    chips: [
      { label: '青禾美妆', value: 'beauty' },
      { label: '青禾好物', value: 'good' },
    ],
  },
] as const

/** The chosen chip of each group. A date chip's value is its number of months. */
export type FilterChoice = Partial<Record<'date' | 'source', string>>

const DAYS_A_MONTH = 30

export function filtersOf({ date, source }: FilterChoice, now: StoreTime): OrderFilters {
  const begin = now.subtract(Number(date) * DAYS_A_MONTH, 'day')
  const day = (time: StoreTime) => dateFormat(time, 'yyyy-MM-dd')
  return {
    ...(date && { beginTime: day(begin), endTime: day(now) }),
    ...(source && { orderSource: source }),
  }
}
