import { usePagedList, type ListPage, type PageRequest } from '@/composables/paged-list'
import { filterForm } from '@/utils/text'

/**
 * A paged list whose later pages carry the filter of its first. A shop's `brandId` joins the filter only when the shop
 * record arrives, and a change between two pages would repeat or skip entries.
 */
export function useFilteredList<Entry, Filter extends object>(
  currentFilter: () => Filter,
  fetchPage: (page: PageRequest, filter: Partial<Filter>) => Promise<ListPage<Entry> | Entry[] | null>,
) {
  let filter: Partial<Filter> = {}

  return usePagedList((page) => {
    if (page.current === 1) filter = filterForm(currentFilter())
    return fetchPage(page, filter)
  })
}
