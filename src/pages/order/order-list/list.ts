import { ref, shallowRef, watch } from 'vue'
import { orderGet, orderPage, type OrderFilters } from '@/api/orders'
import { unwrap } from '@/api/request'
import { usePagedList } from '@/composables/paged-list'
import { pageUrl, updateUrl, usePage } from '@/platform/pages'
import { globalData } from '@/store/global-data'
import { targets } from '@/store/targets'
import { filterForm } from '@/utils/text'
import { listOf } from '@/utils/values'
import { ORDER_LIST } from '../links'
import { withDeadline } from '../orders'
import { closeWhenOverdue } from './expiry'
import { ALL, readLink } from './query'

/** The user's orders, and the query that selects them. */
export function useOrders() {
  const page = usePage()
  const link = readLink(page.options)
  const { orderType } = link
  const status = ref(link.status)
  watch(status, () => updateUrl(page, pageUrl(ORDER_LIST, { status: status.value, orderType })))
  const searchParams = shallowRef<OrderFilters>({ name: '' })

  const list = usePagedList(
    async (page) => {
      const found = await unwrap(
        orderPage({
          searchCount: false,
          ...page,
          ascs: '',
          descs: 'create_time',
          ...filterForm({ status: status.value, orderType }),
          ...searchParams.value,
          ...(globalData.payMode && { scene: 'localLive' }),
        }),
      )
      return listOf(found?.records).map(withDeadline)
    },
    {
      loadOn: 'show',
      restartOn: [status, searchParams],
      about: targets.order.all,
      readEntry: async ({ id }) => {
        const found = await unwrap(orderGet(id))
        return found && withDeadline(found)
      },
    },
  )
  closeWhenOverdue(list)

  function findAll(params: OrderFilters) {
    status.value = ALL
    searchParams.value = params
  }

  return {
    list,
    status,
    orderType,
    searchParams,
    search: (name: string) => findAll({ ...searchParams.value, name }),
    /** Drops the search text. */
    filter: findAll,
    resetFilters: () => (searchParams.value = { name: searchParams.value.name }),
  }
}
