import type { CouponCategory } from '@/api/records/store-coupon'
import type { Choice } from '@/components/kit/controls/choice'
import { listOf } from '@/utils/values'

const CENTRE_GROUP = '201'

/** Tabs for the rows of `getCentreType`: "全部" (empty value), then the group's categories. None without that group. */
export function categoryTabs(rows: CouponCategory[] | null | undefined): Choice<string>[] {
  const tabs = listOf(rows)
    .filter(({ groupCode }) => String(groupCode) === CENTRE_GROUP)
    .map(({ categoryName, categoryCode }) => ({ label: categoryName, value: categoryCode }))
  return tabs.length ? [{ label: '全部', value: '' }, ...tabs] : []
}
