import { ref, watch } from 'vue'
import type { CouponEvent } from '@/api/records/store-coupon'
import { unwrap } from '@/api/request'
import { getCentreType, getTypeDetail, unwrapPage } from '@/api/store-coupons'
import { loopUser } from '@/app/session'
import { categoryTabs } from '@/components/coupons/categories'
import { useLoader } from '@/composables/loader'
import { usePagedList } from '@/composables/paged-list'

const CENTRE = '01'

const listFor = (category: string) =>
  usePagedList<CouponEvent>(
    ({ current: pageNo }) =>
      unwrapPage(getTypeDetail({ pageNo, position: CENTRE, ...(category && { category }) }), pageNo),
    { loadOn: 'demand', keyOf: ({ eventId }) => eventId },
  )

/** The centre's tabs, each with a list that loads when the tab is first opened. */
export function useShelves() {
  const current = ref(0)
  const opened = new Set<number>()
  let isMember = false

  const shelves = useLoader(
    async () => {
      const tabs = categoryTabs(await unwrap(getCentreType()))
      return tabs.length
        ? tabs.map(({ label, value }, index) => ({ label, value: index, list: listFor(value) }))
        : undefined
    },
    {
      async onLoaded() {
        // It rejects after it has asked the user to sign in again.
        isMember = await loopUser().then(
          () => true,
          () => false,
        )
        open()
      },
    },
  )

  function open() {
    if (!isMember || opened.has(current.value)) return
    opened.add(current.value)
    void shelves.data?.[current.value].list.restart()
  }
  watch(current, open)

  /** Lays changes over an activity, in every tab that shows it. */
  const update = (event: CouponEvent, changes: CouponEvent) =>
    shelves.data?.forEach(({ list }) => list.update(event, changes))

  return { shelves, current, update }
}
