import { Search, Store, Tag } from '@lucide/vue'
import { shallowRef, watch, type Component } from 'vue'
import { attempt } from '@/api/errors'
import type { Suggestions } from '@/api/records/search'
import { unwrap } from '@/api/request'
import { searchDownList } from '@/api/search'
import { toPage } from '@/app/navigate'
import { openNavigationEntry } from '@/app/search-navigation'
import { useLatest } from '@/composables/latest'
import { listOf } from '@/utils/values'

export interface Suggestion {
  text: string
  icon: Component
  isPlain?: boolean
  open: () => unknown
}

type SearchFor = (word: string, shopId?: string) => unknown

function rowsOf(found: Suggestions, searchFor: SearchFor): Suggestion[] {
  return [
    ...listOf(found.shopList).map(({ id, name }) => ({
      text: name,
      icon: Store,
      open: () => searchFor(name, String(id)),
    })),
    ...listOf(found.searchNavigationList).map(({ words, url }) => ({
      text: words,
      icon: Tag,
      isPlain: true,
      open: () => openNavigationEntry(url),
    })),
    ...listOf(found.pageDeviseList).map(({ id, pageName }) => ({
      text: pageName,
      icon: Tag,
      open: () => toPage('/pages/micro-page/index', { query: { id } }),
    })),
    ...listOf(found.suggestions).map(({ suggestion }) => ({
      text: suggestion,
      icon: Search,
      open: () => searchFor(suggestion),
    })),
  ].filter(({ text }) => text && typeof text === 'string')
}

/** The server's suggestions for what is being typed. Those of the last text stay until the next ones arrive. */
export function useSuggestions(typed: () => string, searchFor: SearchFor) {
  const rows = shallowRef<Suggestion[]>([])
  const begin = useLatest()

  async function suggest(query: string) {
    const isLatest = begin()
    const found = query ? await attempt(unwrap(searchDownList({ hit: 10, query }))) : null
    if (isLatest() && found !== undefined) rows.value = rowsOf(found ?? {}, searchFor)
  }

  watch(typed, suggest, { immediate: true })
  return rows
}
