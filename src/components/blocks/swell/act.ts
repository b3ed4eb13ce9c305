import { computed, watch } from 'vue'
import { useActivityStay } from '@/analytics/activity'
import { actApi, type SwellAct } from '@/api/inflation'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { useLoader } from '@/composables/loader'
import { usePage } from '@/platform/pages'
import { EventBus, useEvent } from '@/store/event-bus'
import { targets } from '@/store/targets'
import { isOff, isOn, listOf, numberOf } from '@/utils/values'
import { readTask } from './tasks'

/** The user's state in a campaign, as the server keeps it. `onLoaded` runs with every response. */
export function useSwellAct(activityId: () => Id | undefined, onLoaded: (act: SwellAct) => void) {
  const page = usePage()
  let running: Promise<unknown> | undefined
  let waiting: Promise<unknown> | undefined

  /** Sends one request at a time. The running one may not know of the user's last action, so another follows it. */
  function fetchAct(): Promise<SwellAct | null> | undefined {
    const actId = activityId()
    if (!actId) return undefined
    if (running) {
      waiting ??= Promise.allSettled([running]).then(() => {
        waiting = undefined
        return fetchAct()
      })
      return waiting as Promise<SwellAct | null>
    }
    const request = unwrap(actApi({ actId })).finally(() => (running = undefined))
    running = request
    return request
  }

  const act = useLoader(fetchAct, {
    about: () => targets.inflation(activityId()),
    onLoaded(record) {
      events.view()
      onLoaded(record)
    },
  })
  const events = useActivityStay('券膨胀', () => ({
    activity_id: act.data?.id,
    activity_name: act.data?.name,
  }))

  watch(activityId, act.restart)
  useEvent(EventBus, 'divSwell', (_payload, from) => from === page && act.reload())

  const state = computed(() => {
    const user = act.data?.couponInflateUser ?? {}
    const isDrawn = isOn(user.isDraw)
    return {
      isDrawn,
      /** The user has taken the coupon as often as allowed. */
      isOver: isDrawn && numberOf(act.data?.joinNum) === numberOf(user.joinNum),
      hasTasksLeft: isOff(user.isAllTaskComplete),
      stage: numberOf(user.stage),
      chance: numberOf(user.chance),
      stageImg: isDrawn ? act.data?.receiveImg : act.data?.unreceiveImg,
      tasks: listOf(act.data?.couponInflateUserTaskList).map(readTask),
    }
  })

  return { act, state, events }
}

export type SwellGame = ReturnType<typeof useSwellAct>
export type SwellState = SwellGame['state']['value']
