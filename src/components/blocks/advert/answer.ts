import { shallowRef, watch, type WatchSource } from 'vue'
import { attempt } from '@/api/errors'
import type { ApiResult } from '@/api/records/result'
import { useLatest } from '@/composables/latest'

/**
 * The data of a request that is sent at once, and again when `source` changes or `again` is called. It stays what it
 * was while another answer is on its way, and when that one fails.
 */
export function useAnswer<Data>(ask: () => Promise<ApiResult<Data>> | undefined, source?: WatchSource) {
  const data = shallowRef<Data>()
  const beginRequest = useLatest()

  async function again() {
    const isLatest = beginRequest()
    const answer = await attempt(ask())
    if (answer && isLatest()) data.value = answer.data
  }

  void again()
  if (source) watch(source, again)
  return { data, again }
}
