import { ref } from 'vue'
import { onShow } from '@/platform/pages'
import { readStorage, writeStorage } from '@/platform/storage'
import { listOf } from '@/utils/values'

const KEY = 'searchHistory'
const LIMIT = 10

/** The names of a list of words. Entries without a text are dropped. */
export const namesOf = (words?: { name?: unknown }[] | null) =>
  listOf(words).flatMap(({ name }) => (typeof name === 'string' && name ? name : []))

export const withWord = (history: string[], word: string) =>
  [word, ...history.filter((other) => other !== word)].slice(0, LIMIT)

/** The shopper's last searches, newest first. They are read again on every show. */
export function useSearchHistory() {
  const words = ref<string[]>([])
  onShow(() => (words.value = namesOf(readStorage(KEY))))

  function store(next: string[]) {
    words.value = next
    writeStorage(
      KEY,
      next.map((name) => ({ name })),
    )
  }

  return { words, add: (word: string) => word && store(withWord(words.value, word)), clear: () => store([]) }
}

/** A text in pieces, of which those that equal the typed text are marked. Nothing in it is read as a pattern. */
export function highlight(text: string, typed: string) {
  return (typed ? text.split(typed) : [text])
    .flatMap((piece, index) => [
      { text: index ? typed : '', isMatch: true },
      { text: piece, isMatch: false },
    ])
    .filter((piece) => piece.text)
}
