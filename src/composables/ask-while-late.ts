import { watch } from 'vue'

/**
 * Seconds between the questions, about; the last pause repeats. Many phones wait for the same moment, and would bring a
 * busy server down again if they all asked together each time.
 */
const PAUSES = [3, 6, 12, 30, 60]

/** Loads a record again and again while something that is due has not happened yet, such as the start of a sale. */
export function askWhileLate<Data>(
  read: () => Data,
  isLate: (data: Data) => boolean,
  askAgain: () => unknown,
) {
  let questions = 0
  watch(
    read,
    (data, _before, onCleanup) => {
      if (!isLate(data)) return void (questions = 0)
      const pause = PAUSES[Math.min(questions++, PAUSES.length - 1)] * 1000
      const timer = setTimeout(askAgain, (0.5 + Math.random()) * pause)
      onCleanup(() => clearTimeout(timer))
    },
    { immediate: true },
  )
}
