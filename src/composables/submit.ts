import { ref } from 'vue'
import { attempt } from '@/api/errors'

/**
 * Wraps what a button does. A second tap while the task runs does nothing, and `busy` shows that on the button. A
 * reported failure ends the task quietly, so the task only describes what happens on success.
 */
export function useSubmit<Values extends unknown[]>(task: (...values: Values) => Promise<unknown>) {
  const busy = ref(false)

  async function submit(...values: Values) {
    if (busy.value) return
    busy.value = true
    try {
      await attempt(task(...values))
    } finally {
      busy.value = false
    }
  }

  return { busy, submit }
}
