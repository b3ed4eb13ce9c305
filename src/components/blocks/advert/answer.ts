import { shallowRef, watch, type WatchSource } from 'vue'
import type { ApiResult } from '@/api/records/result'

/**
 * The data of a request that is sent at once, and again when `source` changes or `again` is called. It stays what it
 * was while another answer is on its way, and when that one fails.
 */
export function useAnswer<Data>(ask: () => Promise<ApiResult<Data>> | undefined, source?: WatchSource) {
  const data = shallowRef<Data>()
  let asked = 0

  async function again() {
    const mine = ++asked
    const answer = await ask()?.catch(() => undefined) // The request has told the user.
    if (answer && mine === asked) data.value = answer.data
  }

  void again()
  if (source) watch(source, again)
  return { data, again }
}
