import { ref, watch } from 'vue'
import { attempt } from '@/api/errors'
import { succeeded } from '@/api/parts'
import { HitSearchList } from '@/api/search'
import { afterFirstPictures } from '@/platform/first-pictures'
import { readStorage, writeStorage } from '@/platform/storage'
import { listOf } from '@/utils/values'
import type { SearchValue } from './value'

type Named = { name?: unknown }[] | undefined

const LAST_SEARCHES = 2

/** The history may hold records that were stored as if they were texts. */
const isWord = (name: unknown): name is string =>
  typeof name === 'string' && name !== '' && name !== '[object Object]'

const wordsOf = (...lists: Named[]) => [
  ...new Set(lists.flatMap((list) => listOf(list).map(({ name }) => name)).filter(isWord)),
]

/** The search field's hint words: recent searches, the designer's words, and the server's once they arrive. */
export function useHintWords(value: () => SearchValue) {
  const words = ref<string[]>([])

  watch(
    value,
    async ({ texts }, _before, onCleanup) => {
      let isStale = false
      onCleanup(() => (isStale = true))
      const own = [listOf(readStorage('searchHistory')).slice(0, LAST_SEARCHES), texts]
      words.value = wordsOf(...own)

      await new Promise<void>(afterFirstPictures)
      if (isStale) return
      const response = await attempt(HitSearchList({ hit: 10 }))
      if (isStale || !succeeded(response) || !response.data) return
      writeStorage('searchPlaceholderRequestid', response.data.request_id)
      words.value = wordsOf(...own, response.data.result)
    },
    { immediate: true },
  )

  return words
}
