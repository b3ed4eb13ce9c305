import { ref } from 'vue'
import { attempt, isReported } from '@/api/errors'
import type { Unwrapped } from '@/app/steps/forms'
import { whileAwaited } from '@/platform/dialogs'

interface SubmitOptions<Values extends unknown[]> {
  /** Called after a failure, mostly to load the records again: they may have changed all the same. */
  onFailed?: (...values: Values) => unknown
  /** For the rows of a list: taps on other rows run one after another. Only a second tap on the same row is ignored. */
  inTurn?: boolean
}

/**
 * Wraps what a button does. A second tap while the task runs does nothing, and `busy` shows that on the button. A
 * reported failure ends the task quietly, so the task only describes what happens on success.
 */
export function useSubmit<Values extends unknown[], Result>(
  task: ((...values: Values) => Promise<Result>) & Unwrapped<Result>,
  { onFailed, inTurn = false }: SubmitOptions<Values> = {},
) {
  const busy = ref(false)
  /** The running call and, with `inTurn`, those after it. */
  const calls: Values[] = []

  async function run(values: Values) {
    try {
      await whileAwaited(() => task(...values))
    } catch (error) {
      if (!isReported(error)) throw error
      // The button stays busy until the records are loaded again.
      await attempt(Promise.resolve(onFailed?.(...values)))
    }
  }

  async function submit(...values: Values) {
    const last = calls.at(-1)
    const isRepeated = last?.length === values.length && last.every((value, index) => value === values[index])
    const isSecondTap = inTurn ? isRepeated : busy.value
    if (isSecondTap) return
    calls.push(values)
    if (busy.value) return
    busy.value = true
    try {
      for (; calls.length; calls.shift()) await run(calls[0])
    } finally {
      calls.length = 0
      busy.value = false
    }
  }

  return { busy, submit }
}
