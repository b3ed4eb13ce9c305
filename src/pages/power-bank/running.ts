import { useIntervalFn } from '@vueuse/core'
import { computed, reactive, ref, shallowRef } from 'vue'
import { attempt } from '@/api/errors'
import type { PowerbankOrder } from '@/api/power-bank'
import type { ApiResult } from '@/api/records/result'
import { unwrap, type RequestOptions } from '@/api/request'
import { useLatest } from '@/composables/latest'
import { readAfterSteps, scheduleLoad } from '@/composables/load-on'
import { onHide, onShow } from '@/platform/pages'
import { targets } from '@/store/targets'
import { isUserLogin } from '@/utils/login'
import { listOf } from '@/utils/values'

const PERIOD = 5000

interface RentalRecord {
  powerOrderVos?: PowerbankOrder[] | null
}

interface RunningOptions {
  onLoaded?: (orders: PowerbankOrder[]) => void
  /** Whether to go on asking without a running rental: one may not be listed yet. */
  isWaiting?: () => boolean
}

/**
 * The member's running rentals, with the record that brings them. While there are any and the page is in front, they
 * are asked for again every five seconds, quietly.
 */
export function useRunningRentals<Data extends RentalRecord>(
  ask: (options?: RequestOptions) => Promise<ApiResult<Data | null>>,
  { onLoaded, isWaiting = () => false }: RunningOptions = {},
) {
  const record = shallowRef<Data>()
  const orders = computed(() => listOf(record.value?.powerOrderVos))
  /** Whether the first request has failed, so that nothing is known. */
  const hasFailed = ref(false)
  const begin = useLatest()
  let isShown = true
  /** Each request waits for the response to the one before. On a slow connection no response would count otherwise. */
  let isAsking = false

  const tick = () => void (isAsking || load({ quiet: true }))
  const { pause, resume } = useIntervalFn(tick, PERIOD, { immediate: false })

  async function load(options?: RequestOptions) {
    const isLatest = begin()
    isAsking = true
    const data = await attempt(unwrap(ask(options)))
    if (!isLatest()) return
    isAsking = false
    hasFailed.value = !data && !record.value
    if (!data) {
      // It is still unknown whether a rental is running, so the requests go on.
      if (!record.value && isShown && isUserLogin()) resume()
      return
    }
    record.value = data
    onLoaded?.(orders.value)
    if ((orders.value.length || isWaiting()) && isShown) resume()
    else pause()
  }

  onShow(() => (isShown = true))
  onHide(() => {
    isShown = false
    pause()
  })
  scheduleLoad(() => load(), { loadOn: 'show' })
  readAfterSteps(targets.rental.all, () => load())

  /* The order in view stays in view, whatever leaves the list before it. */
  const currentNo = ref<string>()
  const currentIndex = computed(() =>
    Math.max(
      0,
      orders.value.findIndex(({ orderNo }) => orderNo === currentNo.value),
    ),
  )

  return reactive({
    record,
    orders,
    hasFailed,
    currentIndex,
    reload: () => load(),
    show: (index: number) => void (currentNo.value = orders.value[index]?.orderNo),
  })
}
