import { computed, reactive, ref, shallowRef } from 'vue'
import { getGoodsInfoByCouponId } from '@/api/coupons'
import type { GoodsSpu } from '@/api/records/goods'
import type { GoodsFilters } from '@/api/records/search'
import { unwrap } from '@/api/request'
import { searchList } from '@/api/search'
import { useDraft } from '@/composables/drafts'
import { useLatest } from '@/composables/latest'
import { usePagedList, type PageRequest } from '@/composables/paged-list'
import { useSettled } from '@/composables/settled'
import { listOf } from '@/utils/values'
import { withResponse, type Extras } from './extras'
import { couponQuery, searchQuery, type Sort } from './query'

/** A search's pages fill two lists at once: the results, and the goods recommended below them. */
interface Entry {
  goodsInfo?: GoodsSpu | null
  isRecommended?: boolean
}

/** The goods of a search or of a coupon. Any change of `filters` or `sort` loads them anew. */
export function useResults(start: { filters: GoodsFilters; sort: Sort }) {
  const filters = reactive(start.filters)
  const sort = useDraft('order', start.sort)
  const extras = shallowRef<Extras>({})
  const isPastFirstPage = ref(false)
  const begin = useLatest()
  let isNewKeyword = true

  async function search(page: PageRequest) {
    const isLatest = begin()
    isPastFirstPage.value = page.current > 1
    const result = (await unwrap(searchList(searchQuery(filters, sort.value, page))))?.result ?? {}
    if (isLatest()) {
      extras.value = withResponse(extras.value, result, { isFirstPage: page.current === 1, isNewKeyword })
      isNewKeyword = false
    }
    const found = listOf(result.items)
    const recommended = listOf(result.recommendItems).map((entry) => ({ ...entry, isRecommended: true }))
    return {
      records: [...found, ...recommended],
      hasMore: Math.max(found.length, recommended.length) >= page.size,
    }
  }

  async function couponGoods(page: PageRequest) {
    const found = await unwrap(getGoodsInfoByCouponId(couponQuery(filters, sort.value, page)))
    return listOf(found?.records).map((goodsInfo) => ({ goodsInfo }))
  }

  /** Counts the searches, so that the same keyword again is a new search too. */
  const searches = ref(0)
  const list = usePagedList<Entry>(filters.couponId ? couponGoods : search, {
    restartOn: [() => ({ ...filters }), sort, searches],
    keyOf: ({ goodsInfo, isRecommended }) => goodsInfo && `${goodsInfo.id} ${isRecommended}`,
    filter: ({ goodsInfo }) => goodsInfo,
  })

  function searchAnew(changes: Pick<GoodsFilters, 'name' | 'searchType'> & Partial<GoodsFilters>) {
    const chips = {
      brandCategoryShopFirst: '',
      brandCategoryShopSecond: '',
      goodsCategoryParameterOptionId: undefined,
    }
    Object.assign(filters, changes, chips, { keyWord: changes.name })
    extras.value = {}
    isNewKeyword = true
    searches.value++
  }

  const goodsOf = (entries: Entry[]) => entries.map(({ goodsInfo }) => goodsInfo!)

  return {
    list,
    filters,
    sort,
    extras,
    searchAnew,
    /** The sort bar waits for the first response, which may show something above it and would push it down. */
    isHeadKnown: useSettled(list),
    goods: computed(() => goodsOf(list.entries.filter((entry) => !entry.isRecommended))),
    recommended: computed(() => goodsOf(list.entries.filter((entry) => entry.isRecommended))),
    hasEndMark: computed(() => isPastFirstPage.value && !extras.value.resultTip),
  }
}
