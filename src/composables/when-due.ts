import { onScopeDispose, ref, watch } from 'vue'
import { onAppShow } from '@/platform/launch'
import { storeTime } from '@/utils/date'

/** The longest delay of a timer: one that doesn't fit into 32 bits makes it fire at once. */
const LONGEST_DELAY = 2 ** 31 - 1

/**
 * Calls `due` when the moment has come, in ms by the phone's clock; undefined if there is none. A phone's timers stop
 * while it sleeps, so the clock is also checked when the app comes back to the front.
 */
export function whenDue(moment: () => number | undefined, due: (moment: number) => unknown) {
  let timer: ReturnType<typeof setTimeout> | undefined
  const stop = () => clearTimeout(timer)

  function wait() {
    stop()
    const next = moment()
    if (next === undefined) return
    const left = next - Date.now()
    timer = left > LONGEST_DELAY ? setTimeout(wait, LONGEST_DELAY) : setTimeout(() => due(next), left)
  }

  watch(moment, wait, { immediate: true })
  onScopeDispose(onAppShow(wait))
  onScopeDispose(stop)
}

/** When the current day of the stores began, in ms. It changes at their midnight. */
export function useStoreDay() {
  const today = () => storeTime().startOf('day').time
  const day = ref(today())
  whenDue(
    () => storeTime(day.value).add(1, 'day').time,
    (next) => (day.value = Math.max(next, today())),
  )
  return day
}
