import { ref, shallowRef, watch, type WatchSource } from 'vue'
import { attempt } from '@/api/errors'
import { succeeded } from '@/api/parts'
import type { ApiResult } from '@/api/records/result'
import { useLatest } from '@/composables/latest'

/**
 * The data of a request that is sent at once, and again when `source` changes or `again` is called. It stays what
 * it was while another response is loading, and when that one fails. Until the first outcome it `isAwaited`.
 */
export function useResponse<Data>(send: () => Promise<ApiResult<Data>> | undefined, source?: WatchSource) {
  const data = shallowRef<Data>()
  const isAwaited = ref(true)
  const beginRequest = useLatest()

  async function again() {
    const isLatest = beginRequest()
    const response = await attempt(send())
    if (!isLatest()) return
    isAwaited.value = false
    if (succeeded(response)) data.value = response.data
  }

  void again()
  if (source) watch(source, again)
  return { data, isAwaited, again }
}
