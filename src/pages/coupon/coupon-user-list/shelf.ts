import { shallowReactive } from 'vue'
import { senTrack } from '@/analytics/track'
import { couponUserPage } from '@/api/coupons'
import type { CouponUser } from '@/api/records/coupon'
import type { Amount } from '@/api/records/result'
import type { OfflineCoupon } from '@/api/records/store-coupon'
import { unwrap } from '@/api/request'
import { getEvtscdList } from '@/api/store-coupons'
import { usePagedList, type ListPage, type PageRequest } from '@/composables/paged-list'
import type { Filters } from '../filters'
import { hasMonth, withoutRepeatedRows } from './months'
import { storeQuery, viewProperties, type SubTab, type WalletTab } from './tabs'

export type WalletCoupon = CouponUser | OfflineCoupon

export const isStoreCoupon = (coupon: WalletCoupon): coupon is OfflineCoupon => 'couponNo' in coupon

/** The list of one sub-tab, with its own paging and filters. It lives as long as the page. */
export function createShelf(tab: WalletTab, subTab: SubTab) {
  const shelf = shallowReactive({
    kind: tab.kind,
    filters: {} as Filters,
    /** The wallet only checks whether the list has entries. This isn't reported as a view. */
    isProbing: false,
    list: usePagedList<WalletCoupon>(tab.kind === 'mall' ? fetchMallPage : fetchStorePage, {
      loadOn: 'demand',
      keyOf: (coupon) => (isStoreCoupon(coupon) ? coupon.couponNo : coupon.id),
      filter: (coupon) => tab.kind !== 'store' || hasMonth(coupon as OfflineCoupon),
    }),
    apply(filters: Filters) {
      shelf.filters = filters
      void shelf.list.restart()
    },
  })

  function arrived({ current }: PageRequest, count?: Amount) {
    if (current > 1 || shelf.isProbing) return
    senTrack('CouponListPageView', { ...viewProperties(tab, subTab), coupon_number: count })
  }

  async function fetchMallPage(page: PageRequest): Promise<ListPage<WalletCoupon>> {
    const query = {
      searchCount: false,
      ...page,
      ascs: '',
      descs: 'create_time',
      group: 1,
      status: subTab.status,
    }
    const data = await unwrap(couponUserPage(query))
    if (data) arrived(page, data.total)
    return { records: data?.records }
  }

  async function fetchStorePage(page: PageRequest): Promise<ListPage<WalletCoupon>> {
    const query = { pageNo: page.current, pageSize: page.size, ...storeQuery(tab, subTab, shelf.filters) }
    const data = await unwrap(getEvtscdList(query))
    if (data) arrived(page, data.rowsCount)
    const rows = data?.datalist ?? []
    return {
      records: tab.kind === 'store' ? withoutRepeatedRows(rows) : rows,
      hasMore: rows.length >= page.size,
    }
  }

  return shelf
}

export type Shelf = ReturnType<typeof createShelf>
