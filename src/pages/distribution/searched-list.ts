import { ref } from 'vue'
import { attempt } from '@/api/errors'
import type { PageQuery, Records } from '@/api/records/result'
import { usePagedList } from '@/composables/paged-list'

/** A list with a search, and the total number of entries, which doesn't depend on the search. */
export function useSearchedList<Entry>(
  fetchPage: (page: PageQuery, searched: string) => Promise<Records<Entry> | null>,
) {
  /** The text that was last searched for. Further pages use it, not what is being typed. */
  const searched = ref('')
  const total = ref<number>()
  const countAll = async () => Number((await fetchPage({ current: 1, size: 1 }, ''))?.total ?? 0)

  const list = usePagedList<Entry>(
    async (page) => {
      const wanted = searched.value
      const found = await fetchPage(page, wanted)
      if (!wanted) total.value = Number(found?.total ?? 0)
      // The user has searched before the whole list was loaded, so its total is still missing.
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
