import { watch } from 'vue'

/** Seconds between the questions; the last pause repeats. */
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
      const timer = setTimeout(askAgain, PAUSES[Math.min(questions++, PAUSES.length - 1)] * 1000)
      onCleanup(() => clearTimeout(timer))
    },
    { immediate: true },
  )
}
