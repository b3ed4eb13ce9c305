import { useIntervalFn } from '@vueuse/core'
import { computed, ref } from 'vue'
import { clockText } from '@/utils/clock'
import { numberOf } from '@/utils/values'

/**
 * Counts down the time of a browse task, also while the page is covered; undefined when it is up. The hours always read
 * "00": 4500 seconds are "00:75:00".
 */
export function useBrowseClock(time: number | string | undefined, runs: boolean) {
  const secondsLeft = ref(Math.max(0, Math.floor(numberOf(time))))
  const clock = useIntervalFn(() => --secondsLeft.value < 0 && clock.pause(), 1000, { immediate: runs })
  return computed(() =>
    secondsLeft.value < 0 ? undefined : `00:${clockText(secondsLeft.value, { hours: false })}`,
  )
}
