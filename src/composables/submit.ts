import { ref } from 'vue'

/**
 * What a form's button runs. A second tap while the first still runs does nothing; `busy` shows that on the button.
 */
export function useSubmit<Values extends unknown[]>(task: (...values: Values) => Promise<unknown>) {
  const busy = ref(false)

  async function submit(...values: Values) {
    if (busy.value) return
    busy.value = true
    try {
      await task(...values)
    } finally {
      busy.value = false
    }
  }

  return { busy, submit }
}
