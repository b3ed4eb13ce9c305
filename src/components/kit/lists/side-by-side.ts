import { provide, watch, type InjectionKey } from 'vue'
import { store } from '@/store/store'

/** The entry in the middle of the screen, and how far into it that is: 0 at its top, 1 at its foot. */
export interface Place {
  index: number
  part: number
}

interface Column {
  entries: () => readonly unknown[]
  /** Undefined while the middle of the screen is above or below the list. */
  middle: () => Place | undefined
  goTo: (place: Place) => void
}

export const COLUMNS: InjectionKey<Set<Column>> = Symbol('columns')

/**
 * For long lists side by side that exchange their entries: in a window of another width, the user still sees the same
 * ones. A list that stands alone sees to that itself. `identify` returns what an entry is known by.
 */
export function keepInSight<Entry>(identify: (entry: Entry) => unknown) {
  const columns = new Set<Column>()
  provide(COLUMNS, columns)
  const keyAt = (column: Column, index: number) => identify(column.entries()[index] as Entry)

  let seen: { key: unknown; part: number } | undefined
  const width = () => store.windowWidth
  // At once, while the lists still know the old width.
  const look = () => {
    seen = undefined
    for (const column of columns) {
      const place = column.middle()
      if (place) seen ??= { key: keyAt(column, place.index), part: place.part }
    }
  }
  const goBack = () => {
    for (const column of columns) {
      const index = column.entries().findIndex((_entry, at) => keyAt(column, at) === seen?.key)
      if (seen && index >= 0) column.goTo({ index, part: seen.part })
    }
  }
  watch(width, look, { flush: 'sync' })
  watch(width, goBack, { flush: 'post' })
}
