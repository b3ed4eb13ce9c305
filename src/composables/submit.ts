import { ref } from 'vue'
import { isReported } from '@/api/errors'

/**
 * Wraps what a button does. A second tap while the task runs does nothing, and `busy` shows that on the button. A
 * reported failure ends the task quietly, so the task only describes what happens on success. Whatever the server may
 * have done without an answer, or refuses because it has changed, is read again in `onFailed`.
 */
export function useSubmit<Values extends unknown[]>(
  task: (...values: Values) => Promise<unknown>,
  { onFailed }: { onFailed?: (...values: Values) => unknown } = {},
) {
  const busy = ref(false)

  async function submit(...values: Values) {
    if (busy.value) return
    busy.value = true
    try {
      await task(...values)
    } catch (error) {
      if (!isReported(error)) throw error
      void onFailed?.(...values)
    } finally {
      busy.value = false
    }
  }

  return { busy, submit }
}
