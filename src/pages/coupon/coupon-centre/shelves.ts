import { ref, watch } from 'vue'
import { withoutWords } from '@/api/errors'
import type { CouponEvent } from '@/api/records/store-coupon'
import { unwrap } from '@/api/request'
import { getCentreType, getTypeDetail, unwrapPage } from '@/api/store-coupons'
import { loopUser } from '@/app/session'
import { categoryTabs } from '@/components/coupons/categories'
import { askWhileLate } from '@/composables/ask-while-late'
import { useLoader } from '@/composables/loader'
import { useNavigation } from '@/composables/navigation'
import { usePagedList } from '@/composables/paged-list'
import { whenDue } from '@/composables/when-due'
import { onShow } from '@/platform/pages'
import { readDate, storeTime } from '@/utils/date'

const CENTRE = '01'

/** How many loads are under way that nobody has asked for. Their failures show no dialog: another page may be on top. */
let unasked = 0

const listFor = (category: string) =>
  usePagedList<CouponEvent>(
    ({ current: pageNo }) => {
      const fetchPage = () =>
        unwrapPage(getTypeDetail({ pageNo, position: CENTRE, ...(category && { category }) }), pageNo)
      return unasked ? withoutWords(fetchPage) : fetchPage()
    },
    { loadOn: 'demand', keyOf: ({ eventId }) => eventId },
  )

/** When the next of these activities begins, or the next day: a daily one can be taken again then. */
function nextChange(events: CouponEvent[], now: number) {
  const today = storeTime(now).startOf('day')
  const starts = events.map(({ eventEffDatetime }) => readDate(eventEffDatetime)?.time ?? 0)
  return Math.min(
    ...[today.time, today.add(1, 'day').time, ...starts]
      // Again 3 s later: the phone's clock may be ahead of the store's, or the store busy.
      .flatMap((start) => [start, start + 3000])
      .filter((moment) => moment > now),
  )
}

/** Whether the store has not begun the activity yet, although its time has come. */
const isLate = ({ status, eventEffDatetime }: CouponEvent) =>
  status === 'N' && Number(readDate(eventEffDatetime)?.time) < Date.now()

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
    void shelves.data?.[current.value].list.reread()
  }
  watch(current, open)

  const shown = () => shelves.data?.[current.value]?.list.entries ?? []
  /** Counts the reads that have failed. Each change makes `askWhileLate` ask again. */
  const failures = ref(0)

  async function readAgain() {
    if (!opened.has(current.value)) return
    opened.clear()
    opened.add(current.value)
    const { list } = shelves.data![current.value]
    unasked++
    await list.reread().finally(() => unasked--)
    if (list.state === 'failed') failures.value++
  }

  const readAt = ref(Date.now())
  whenDue(
    () => nextChange(shown(), readAt.value),
    (moment) => {
      readAt.value = Math.max(moment, Date.now())
      void readAgain()
    },
  )

  const { isOnTop } = useNavigation()
  /** Whether a question has waited until the page shows again. */
  let isWaiting = false
  async function askAgain() {
    isWaiting = !isOnTop()
    if (!isWaiting) await readAgain()
  }
  onShow(() => void (isWaiting && askAgain()))
  // All phones ask when a grab begins, so the store may be busy for longer. Or this phone's clock is far ahead.
  askWhileLate(
    () => [shown(), failures.value] as const,
    ([events]) => events.some(isLate),
    askAgain,
  )

  /** Lays changes over an activity, in every tab that shows it. */
  const update = (event: CouponEvent, changes: CouponEvent) =>
    shelves.data?.forEach(({ list }) => list.update(event, changes))

  return { shelves, current, update }
}
