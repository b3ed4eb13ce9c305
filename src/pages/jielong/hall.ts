import { computed, shallowRef } from 'vue'
import { useActivityStay } from '@/analytics/activity'
import {
  groupPurchaseHallList,
  groupRecords,
  type GroupPurchaseHall,
  type GroupRecord,
} from '@/api/campaigns'
import { attempt } from '@/api/errors'
import type { Id } from '@/api/records/result'
import { IN_BACKGROUND, unwrap } from '@/api/request'
import { leadHome } from '@/app/navigate'
import { askWhileLate } from '@/composables/ask-while-late'
import { useLatest } from '@/composables/latest'
import { useLoader, type Loader } from '@/composables/loader'
import { useNavigation } from '@/composables/navigation'
import { ask } from '@/platform/dialogs'
import { onHide, onShow, usePage } from '@/platform/pages'
import { timeUntil } from '@/utils/date'
import { pairsOf } from '@/utils/query'
import { listOf, numberOf } from '@/utils/values'

const STATUSES: Record<string, 'announced' | 'ended' | undefined> = { 0: 'announced', 2: 'ended' }

/** Only a hall whose status says "closed" is covered; one without a status isn't. */
export const statusOf = ({ status }: GroupPurchaseHall) => STATUSES[String(status)] ?? 'running'

const SECOND = 1000
/** After this many ms, the home tab replaces an ended hall. */
const FAREWELL = 5 * SECOND

/** Whether the server has not begun or ended the hall yet, although its time has come. */
function isLate(hall: GroupPurchaseHall | undefined) {
  if (!hall) return false
  const moments = { announced: hall.beginTime, running: hall.endTime, ended: undefined }
  return timeUntil(moments[statusOf(hall)]) < 0
}

/** The hall that the page's link names, or the one that runs now. `onVisit` runs when it has loaded for a visit. */
export function useHall(onVisit: () => unknown) {
  const { id: linked, scene = '' } = usePage().options
  const id = linked ?? pairsOf(scene).id
  const { isOnTop } = useNavigation()

  const records = shallowRef<GroupRecord[]>([])
  const beginRecords = useLatest()

  async function loadRecords(hallId: Id) {
    const isLatest = beginRecords()
    const found = listOf(await attempt(unwrap(groupRecords({ id: hallId }))))
    if (isLatest() && found.length) records.value = found
  }

  let isNewVisit = true
  onShow(() => (isNewVisit = true))

  const loader: Loader<GroupPurchaseHall> = useLoader(
    async () => {
      const query = numberOf(id) > 0 ? { id } : {}
      const hall = await unwrap(groupPurchaseHallList(query, loader.data && IN_BACKGROUND))
      if (hall) return hall
      void ask('暂无团购活动！').then(() => isOnTop() && leadHome())
      return undefined
    },
    {
      loadOn: 'show',
      onLoaded(hall) {
        if (statusOf(hall) !== 'announced') void loadRecords(hall.id)
        if (isOnTop()) sayFarewell()
        events.viewOnce()
        if (!isNewVisit) return
        isNewVisit = false
        onVisit()
      },
    },
  )
  const status = computed(() => loader.data && statusOf(loader.data))

  /** Updates the hall by the clock, if the server doesn't respond when it begins or ends. */
  async function turn(next: 'begun' | 'ended') {
    // A covered page loads anyway when it shows again.
    if (!isOnTop()) return
    const isRead = await loader.reload()
    // Only now the hall itself can be seen.
    if (next === 'begun') events.view()
    if (isRead || !loader.data) return
    loader.data = { ...loader.data, status: next === 'begun' ? 1 : 2 }
    sayFarewell()
  }

  askWhileLate(
    () => loader.data,
    isLate,
    async () => {
      if (isOnTop() && !(await loader.reload()) && loader.data) loader.data = { ...loader.data }
    },
  )

  /* An ended hall */

  let farewell: ReturnType<typeof setTimeout> | undefined

  function sayFarewell() {
    clearTimeout(farewell)
    if (status.value === 'ended') farewell = setTimeout(leadHome, FAREWELL)
  }

  onShow(sayFarewell)
  onHide(() => clearTimeout(farewell))

  const events = useActivityStay(
    '拼团购',
    () => ({ activity_id: loader.data?.id, activity_name: loader.data?.hallName }),
    { beginOn: 'show' },
  )

  return {
    loader,
    status,
    records,
    turn,
    reportShare: () => events.share({ activity_type: '分享' }),
  }
}
