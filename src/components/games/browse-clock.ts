import { useIntervalFn } from '@vueuse/core'
import { computed, ref } from 'vue'
import { numberOf } from '@/utils/values'

const twoDigits = (number: number) => String(number).padStart(2, '0')

/** The hours always read "00": 4500 seconds are "00:75:00". */
export const clockText = (seconds: number) =>
  `00:${twoDigits(Math.floor(seconds / 60))}:${twoDigits(seconds % 60)}`

/** Counts down the time of a browse task, also while the page is covered. `text` is undefined when it is up. */
export function useBrowseClock(time: number | string | undefined, runs: boolean) {
  const secondsLeft = ref(Math.max(0, Math.floor(numberOf(time))))
  const clock = useIntervalFn(() => --secondsLeft.value < 0 && clock.pause(), 1000, { immediate: runs })
  return computed(() => (secondsLeft.value < 0 ? undefined : clockText(secondsLeft.value)))
}
