import { ref } from 'vue'
import { attempt } from '@/api/errors'
import type { PageQuery, Records } from '@/api/records/result'
import { usePagedList } from '@/composables/paged-list'

/** A list that can be searched, with the number of all its entries, whatever is searched for. */
export function useSearchedList<Entry>(
  fetchPage: (page: PageQuery, searched: string) => Promise<Records<Entry> | null>,
) {
  /** Not what is being typed: paging on must not mix that in. */
  const searched = ref('')
  const total = ref<number>()
  const countAll = async () => Number((await fetchPage({ current: 1, size: 1 }, ''))?.total ?? 0)

  const list = usePagedList<Entry>(
    async (page) => {
      const wanted = searched.value
      const found = await fetchPage(page, wanted)
      if (!wanted) total.value = Number(found?.total ?? 0)
      // The user has searched before the whole list came.
      else total.value ??= await attempt(countAll())
      return found
    },
    { signedInOnly: true },
  )

  function search(text: string) {
    searched.value = text.trim()
    void list.restart()
  }

  return { list, total, search }
}
