import { computed, ref, shallowRef, toValue, type MaybeRefOrGetter } from 'vue'
import type { ApiResult, Records } from '@/api/records/result'

interface PageOf {
  current: number
  size: number
}

/**
 * A list that is fetched page by page: `restart` empties it and fetches the first, `more` the next one; `refresh`
 * begins anew too, but what is there stands until the answer has come. A page that did not come is asked for again by
 * the next `more`.
 */
export function usePagedList<Entry>(
  fetchPage: (page: PageOf) => Promise<ApiResult<Records<Entry>>>,
  pageSize: MaybeRefOrGetter<number> = 10,
) {
  const entries = shallowRef<Entry[]>([])
  const state = ref<'loading' | 'more' | 'failed' | 'ended'>('loading')
  const isEmpty = computed(() => state.value === 'ended' && entries.value.length === 0)
  let current = 0
  /** Answers that were asked for before a restart come too late. */
  let asked = 0

  async function fetchNext() {
    const mine = ++asked
    const size = toValue(pageSize)
    state.value = 'loading'
    try {
      const { data } = await fetchPage({ current: current + 1, size })
      if (mine !== asked) return
      const records = data?.records ?? []
      entries.value = current ? [...entries.value, ...records] : records
      current++
      // Lists that are not counted have a total of 0.
      const isWhole = data?.total > 0 && entries.value.length >= data.total
      state.value = records.length < size || isWhole ? 'ended' : 'more'
    } catch {
      // The request has told the user.
      if (mine === asked) state.value = 'failed'
    }
  }

  function refresh() {
    current = 0
    return fetchNext()
  }

  function restart() {
    entries.value = []
    return refresh()
  }

  async function more() {
    if (state.value === 'more' || state.value === 'failed') await fetchNext()
  }

  return { entries, state, isEmpty, restart, refresh, more }
}

export type PagedListState = ReturnType<typeof usePagedList>['state']['value']
