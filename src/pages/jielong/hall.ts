import { computed, ref, shallowRef } from 'vue'
import { useActivityStay } from '@/analytics/activity'
import {
  groupPurchaseHallList,
  groupRecords,
  type GroupPurchaseHall,
  type GroupRecord,
} from '@/api/campaigns'
import { attempt } from '@/api/errors'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { goHome } from '@/app/navigate'
import { useLatest } from '@/composables/latest'
import { useLoader } from '@/composables/loader'
import { useNavigation } from '@/composables/navigation'
import { ask } from '@/platform/dialogs'
import { onHide, onShow, usePage } from '@/platform/pages'
import { pairsOf } from '@/utils/query'
import { listOf, numberOf } from '@/utils/values'

const STATUSES: Record<string, 'announced' | 'ended' | undefined> = { 0: 'announced', 2: 'ended' }

/** Only a hall that is said to be closed is covered; one without a status is not. */
export const statusOf = ({ status }: GroupPurchaseHall) => STATUSES[String(status)] ?? 'running'

/** An ended hall is left for the home tab after so many ms. */
const FAREWELL = 5000

/** The hall that the page's link names, or the one that runs now. `onLoaded` runs after each load. */
export function useHall(onLoaded: () => unknown) {
  const { id: linked, scene = '' } = usePage().options
  const id = linked ?? pairsOf(scene).id
  const { isOnTop } = useNavigation()

  const records = shallowRef<GroupRecord[]>([])
  /** Counts the responses, each of which restarts the count-downs. */
  const round = ref(0)
  const beginRecords = useLatest()

  async function loadRecords(hallId: Id) {
    const isLatest = beginRecords()
    const found = listOf(await attempt(unwrap(groupRecords({ id: hallId }))))
    if (isLatest() && found.length) records.value = found
  }

  const loader = useLoader(
    async () => {
      const hall = await unwrap(groupPurchaseHallList(numberOf(id) > 0 ? { id } : {}))
      if (hall) return hall
      void ask('暂无团购活动！').then(() => isOnTop() && goHome())
      return undefined
    },
    {
      onLoaded(hall) {
        round.value++
        void loadRecords(hall.id)
        events.view()
        if (isOnTop()) sayFarewell()
        onLoaded()
      },
    },
  )
  const status = computed(() => loader.data && statusOf(loader.data))

  /** An announced hall begins on time, also when the server does not respond just then. */
  async function begun() {
    if ((await loader.reload()) || !loader.data) return
    loader.data = { ...loader.data, status: 1 }
    round.value++
  }

  /* An ended hall */

  let farewell: ReturnType<typeof setTimeout> | undefined

  function sayFarewell() {
    clearTimeout(farewell)
    if (status.value === 'ended') farewell = setTimeout(goHome, FAREWELL)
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
    round,
    begun,
    reportShare: () => events.share({ activity_type: '分享' }),
  }
}
