import { onScopeDispose, ref, watch } from 'vue'
import { onAppShow } from '@/platform/launch'
import { storeTime } from '@/utils/date'

/** A timer fires at once when its delay does not fit into 32 bits. */
const LONGEST_DELAY = 2 ** 31 - 1

/**
 * Calls `due` with each moment that comes, in ms by the phone's clock. Undefined while there is none to wait for. A
 * phone's timers stand still while it sleeps, so the clock is looked at again when the app comes back to the front.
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

/** When the stores' day began, in ms. It is another one from their midnight on. */
export function useStoreDay() {
  const today = () => storeTime().startOf('day').time
  const day = ref(today())
  whenDue(
    () => storeTime(day.value).add(1, 'day').time,
    (next) => (day.value = Math.max(next, today())),
  )
  return day
}
