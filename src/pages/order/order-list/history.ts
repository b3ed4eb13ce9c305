import { shallowReactive } from 'vue'
import { onShow } from '@/platform/pages'
import { readStorage, writeStorage } from '@/platform/storage'
import { listOf } from '@/utils/values'

const KEY = 'searchMyOrderList'
const LIMIT = 9

export const withSearch = (names: string[], text: string) =>
  text.trim() ? [text.trim(), ...names].slice(0, LIMIT) : names

/** The texts that orders were searched for, newest first. */
export function useSearchHistory() {
  const history = shallowReactive({
    names: [] as string[],
    add: (text: string): void => save(withSearch(history.names, text)),
    clear: (): void => save([]),
  })

  function save(names: string[]) {
    history.names = names
    writeStorage(
      KEY,
      names.map((name) => ({ name })),
    )
  }

  onShow(() => (history.names = listOf(readStorage(KEY)).flatMap(({ name }) => name || [])))
  return history
}
