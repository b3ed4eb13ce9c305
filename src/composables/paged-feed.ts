import { ref } from 'vue'
import { listOf } from '@/utils/values'
import { usePagedList, type ListPage, type PageRequest } from './paged-list'

type Options<Entry> = Parameters<typeof usePagedList<Entry>>[1]

/**
 * A paged list whose server may repeat entries, and may send short pages before the end. With a `total` it ends when
 * that many records have come; without one, at a short page.
 */
export function usePagedFeed<Entry>(
  fetchPage: (page: PageRequest) => Promise<ListPage<Entry> | null | undefined>,
  options?: Options<Entry>,
) {
  const pageLengths = ref<number[]>([])

  async function fetchCounted(request: PageRequest) {
    const page = await fetchPage(request)
    const records = listOf(page?.records)
    pageLengths.value[request.current - 1] = records.length
    const received = pageLengths.value.slice(0, request.current).reduce((sum, length) => sum + length, 0)
    const total = Number(page?.total)
    return {
      records,
      hasMore: page?.hasMore ?? (total > 0 ? received < total : records.length >= request.size),
    }
  }

  const list = usePagedList(fetchCounted, { keyOf: () => undefined, ...options })
  return { list, firstPageLength: (): number | undefined => pageLengths.value[0] }
}
