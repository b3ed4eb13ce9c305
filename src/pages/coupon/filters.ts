import { computed } from 'vue'
import type { CouponBaseData } from '@/api/records/store-coupon'
import { unwrap } from '@/api/request'
import { getByType } from '@/api/store-coupons'
import type { Choice } from '@/components/kit/controls/choice'
import { useLoader } from '@/composables/loader'
import { listOf } from '@/utils/values'

type FilterKey = 'marketCategory' | 'useType' | 'marketStore' | 'orderFields'

/** These are sent as they are, so a filter that is not set must have no key. */
export type Filters = Partial<Record<FilterKey | 'keyword' | 'orderDirection', string>>

export interface FilterGroup {
  name: string
  key: FilterKey
  options: Choice<string>[]
}

const choices = (...pairs: [label: string, value: string][]) =>
  pairs.map(([label, value]) => ({ label, value }))

/* Used until the server's dictionaries have loaded, and if they fail. */

export const CATEGORIES =
  '百货 美妆 超市 餐饮 电影 女装 礼品 黄金珠宝 运动 鞋品 儿童 停车 内衣 潮品 男装 权益 品牌 精品'
    .split(' ')
    .map((label, index) => ({ label, value: String(index + 1).padStart(2, '0') }))

const USE_TYPES = choices(
  ['满减券', '000001'],
  ['折扣券', '000003'],
  ['礼品券', '000002'],
  ['停车券', '000004'],
  ['运费券', '000007'],
  ['红包', '000005'],
  ['健身券', '000012'],
)
const STORES = choices(['线下西林店', '201'], ['线下东门店', '203'], ['线上商城', '288'])

const BY_VALUE = 'face_value'
const SORTS = choices(['面值大到小', BY_VALUE], ['新到优先', 'issue_date'], ['快到期优先', 'exp_date'])

const LOCAL_LIFE = 12

/** The options that the server's dictionaries hold; a dictionary that is missing gives `undefined`. */
export function readDictionaries(data: CouponBaseData[] | null | undefined) {
  function optionsOf(name: string, keeps: (isLocal: boolean) => boolean = () => true) {
    const dictionary = listOf(data).find(({ typeName }) => typeName === name)
    return (
      dictionary &&
      listOf(dictionary.records)
        .filter(({ str4 }) => keeps(Number(str4) === LOCAL_LIFE))
        .map((record) => ({ label: record.name, value: record.code }))
    )
  }
  return {
    categories: optionsOf('appcat'),
    storeCategories: optionsOf('appcat', (isLocal) => !isLocal),
    localCategories: optionsOf('appcat', (isLocal) => isLocal),
    useTypes: optionsOf('usetype'),
    stores: optionsOf('appmkt'),
  }
}

export type Dictionaries = Partial<ReturnType<typeof readDictionaries>>

export function useDictionaries() {
  const loader = useLoader(() => unwrap(getByType()), { memberOnly: true })
  return computed(() => readDictionaries(loader.data))
}

export function filterGroups({
  categories = CATEGORIES,
  useTypes = USE_TYPES,
  stores = STORES,
}: Dictionaries) {
  const group = (name: string, key: FilterKey, all: string, options: Choice<string>[]): FilterGroup => ({
    name,
    key,
    options: [{ label: all, value: '' }, ...options],
  })
  return [
    group('类目', 'marketCategory', '全部类目', categories),
    group('类型', 'useType', '全部类型', useTypes),
    group('门店', 'marketStore', '全部门店', stores),
    group('排序', 'orderFields', '综合排序', SORTS),
  ]
}

/** The filters after one is set; an empty value removes it. The direction follows the sort alone. */
export function withFilter(filters: Filters, key: FilterKey | 'keyword', value: string): Filters {
  const direction = key === 'orderFields' ? { orderDirection: value === BY_VALUE ? 'DESC' : '' } : {}
  return Object.fromEntries(
    Object.entries({ ...filters, [key]: value, ...direction }).filter(([, set]) => set),
  )
}
