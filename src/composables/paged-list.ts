import { shallowReactive, toValue, watch, type MaybeRefOrGetter, type WatchSource } from 'vue'
import { isReported } from '@/api/errors'
import type { Amount } from '@/api/records/result'
import { useLatest } from './latest'
import { scheduleLoad, type LoadOptions } from './load-on'

export interface PageRequest {
  /** Counts from 1. */
  current: number
  size: number
}

/** One page of a list. The fetcher adapts its endpoint's response to this, or returns a bare array. */
export interface ListPage<Entry> {
  records?: Entry[] | null
  /** 0 or missing when the server did not count. */
  total?: Amount | null
  pageCount?: Amount | null
  /** Overrides the usual rule that a short page is the last: for feeds, and for lists that come whole. */
  hasMore?: boolean
}

export type PagedListState = 'loading' | 'more' | 'failed' | 'ended'

export interface PagedList<Entry> {
  entries: Entry[]
  state: PagedListState
  readonly isEmpty: boolean
  keyOf(entry: Entry): unknown
  /** Fetches the next page, or again the one that failed. */
  more(): Promise<void>
  /** Fetches the first page again; the entries stay until it arrives. */
  refresh(): Promise<void>
  /** Empties the list and fetches the first page. */
  restart(): Promise<void>
  /** Lays changes over an entry, if it is still in the list. */
  update(entry: Entry, changes: Partial<Entry>): void
  /** Takes out an entry that has left the server's list too. */
  remove(entry: Entry): void
  /** Call it when an entry stays on screen but may have left the server's list, or the next page would skip a row. */
  stepBack(): void
}

interface PagedListOptions<Entry> extends LoadOptions {
  size?: MaybeRefOrGetter<number>
  restartOn?: WatchSource | WatchSource[]
  /** What identifies an entry; by default its `id`. */
  keyOf?: (entry: Entry) => unknown
  /** Hides entries. They still count for paging. */
  filter?: (entry: Entry) => unknown
}

const idOf = (entry: unknown) => (entry as { id?: unknown } | null)?.id

function isLastPage(
  { records, total, pageCount, hasMore }: ListPage<unknown>,
  { current, size }: PageRequest,
) {
  if (!records?.length) return true
  if (hasMore !== undefined) return !hasMore
  if (Number(pageCount) > 0) return current >= Number(pageCount)
  return records.length < size || (Number(total) > 0 && current * size >= Number(total))
}

/** A list that is fetched page by page, for the component `PagedList`. */
export function usePagedList<Entry>(
  fetchPage: (page: PageRequest) => Promise<ListPage<Entry> | Entry[] | null | undefined>,
  { size = 10, restartOn, keyOf = idOf, filter = () => true, ...options }: PagedListOptions<Entry> = {},
): PagedList<Entry> {
  const list: PagedList<Entry> = shallowReactive({
    entries: [],
    state: 'loading',
    get isEmpty() {
      return list.state === 'ended' && list.entries.length === 0
    },
    keyOf,
    more,
    refresh,
    restart,
    update,
    remove,
    stepBack,
  })
  const begin = useLatest()
  /** How many rows of the server's list have been read. A removal moves the unread rows up by one. */
  let offset = 0
  /** The next response replaces the entries. */
  let isFirstPage = true

  /** After a removal a page overlaps what is already shown; so it does when rows were added on the server. */
  function unseen(records: Entry[], overlap: number) {
    const seen = new Set(list.entries.map(keyOf))
    return records.filter((entry, index) =>
      keyOf(entry) == null ? index >= overlap : !seen.has(keyOf(entry)),
    )
  }

  async function fetchNext() {
    const isLatest = begin()
    const request = { current: Math.floor(offset / toValue(size)) + 1, size: toValue(size) }
    const { entries } = list
    list.state = 'loading'
    try {
      const response = await fetchPage({ ...request })
      if (!isLatest()) return
      // An entry was changed meanwhile. The response may be older than that, and must not undo it.
      if (isFirstPage && entries !== list.entries) return void (await fetchNext())
      const page = Array.isArray(response) ? { records: response } : (response ?? {})
      const records = (page.records ?? []).filter((entry) => entry != null)
      list.entries = isFirstPage
        ? records.filter(filter)
        : [...list.entries, ...unseen(records, offset % request.size).filter(filter)]
      list.state = isLastPage(page, request) ? 'ended' : 'more'
      offset = request.current * request.size
      isFirstPage = false
    } catch (error) {
      if (isLatest()) list.state = 'failed'
      if (!isReported(error)) throw error
    }
  }

  async function more() {
    if (list.state === 'more' || list.state === 'failed') await fetchNext()
  }

  function refresh() {
    offset = 0
    isFirstPage = true
    return fetchNext()
  }

  function restart() {
    list.entries = []
    return refresh()
  }

  const indexOf = (entry: Entry) =>
    list.entries.findIndex((other) =>
      keyOf(entry) == null ? other === entry : keyOf(other) === keyOf(entry),
    )

  function update(entry: Entry, changes: Partial<Entry>) {
    const found = indexOf(entry)
    list.entries = list.entries.map((other, index) => (index === found ? { ...other, ...changes } : other))
  }

  function remove(entry: Entry) {
    const found = indexOf(entry)
    if (found < 0) return
    list.entries = list.entries.filter((_, index) => index !== found)
    stepBack()
  }

  function stepBack() {
    offset = Math.max(0, offset - 1)
    // A page that is on its way may have been read before or after the removal.
    if (list.state === 'loading') void fetchNext()
  }

  scheduleLoad(refresh, options)
  if (restartOn) watch(restartOn, restart)
  return list
}
