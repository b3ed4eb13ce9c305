import { promiseTimeout } from '@vueuse/core'
import { shallowReactive, toValue, watch, type MaybeRefOrGetter, type WatchSource } from 'vue'
import { attempt, isReported, unlessRefused } from '@/api/errors'
import type { Amount } from '@/api/records/result'
import { beginReading, isChanging } from '@/store/steps'
import { partOf, type Target } from '@/store/targets'
import { useLatest } from './latest'
import { readAfterSteps, scheduleLoad, type LoadOptions } from './load-on'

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
  /** Fetches all pages again that are shown, so that the list keeps its length. */
  reread(): Promise<void>
  /** Empties the list and fetches the first page. */
  restart(): Promise<void>
  /** Changes some fields of an entry, if it is still in the list. */
  update(entry: Entry, changes: Partial<Entry>): void
  /** Removes an entry that is no longer in the server's list either. */
  remove(entry: Entry): void
  /** Call this if an entry stays on screen but may have left the server's list, or the next page skips a row. */
  stepBack(): void
}

interface PagedListOptions<Entry> extends LoadOptions {
  /** The step target of an entry; by default made of `about` and the entry's key. */
  targetOf?: (entry: Entry) => Target
  /**
   * Loads one entry again after a step on it. The entry keeps its place, even if the server no longer lists it under
   * the current tab. Without this option, or if nothing is returned, the whole list is loaded again.
   */
  readEntry?: (entry: Entry) => Promise<Entry | null | undefined>
  size?: MaybeRefOrGetter<number>
  /** The maximum number of entries, where the layout has no room for more. */
  capacity?: MaybeRefOrGetter<number>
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
  {
    size = 10,
    capacity = Infinity,
    restartOn,
    keyOf = idOf,
    filter = () => true,
    about,
    targetOf = (entry) => partOf(toValue(about)!, keyOf(entry)),
    readEntry,
    ...options
  }: PagedListOptions<Entry> = {},
): PagedList<Entry> {
  const list: PagedList<Entry> = shallowReactive({
    entries: [],
    state: 'loading',
    get isEmpty() {
      return list.entries.length === 0 && (list.state === 'ended' || (list.state === 'loading' && wasEmpty))
    },
    keyOf,
    more,
    refresh,
    reread,
    restart,
    update,
    remove,
    stepBack,
  })
  const begin = useLatest()
  /** How many rows of the server's list have been loaded. When a row is removed, the later ones move up by one. */
  let offset = 0
  /** Whether the next response replaces the entries. */
  let isFirstPage = true

  /** Whether the list was empty before it was loaded again. It still counts as empty until the response. */
  let wasEmpty = false

  /** The number of pages to load next. */
  let span = 1
  let hasBegun = false

  /** Drops the entries that show already: after a change on the server, a page may repeat some of the last one. */
  function unseen(shown: Entry[], records: Entry[], overlap: number) {
    const seen = new Set(shown.map(keyOf))
    return records.filter((entry, index) =>
      keyOf(entry) == null ? index >= overlap : !seen.has(keyOf(entry)),
    )
  }

  async function fetchNext() {
    const isLatest = begin()
    const settle = beginReading()
    hasBegun = true
    const { entries } = list
    const read: Entry[] = []
    let shown = isFirstPage ? [] : entries
    let overlap = offset % toValue(size)
    let current = Math.floor(offset / toValue(size))
    let isLast = false
    wasEmpty = list.isEmpty
    list.state = 'loading'
    try {
      for (let left = span; left && !isLast; left--) {
        const request = { current: ++current, size: toValue(size) }
        const response = await fetchPage({ ...request })
        const page = Array.isArray(response) ? { records: response } : (response ?? {})
        const records = (page.records ?? []).filter((entry) => entry != null)
        read.push(...records)
        const added = unseen(shown, records, overlap)
        shown = [...shown, ...added.filter(filter)]
        isLast = isLastPage(page, request)
        // If the server ignores the page number, the end of the list stays in sight and would ask on without a pause.
        if (!isLast && !overlap && !added.length) await promiseTimeout(1000)
        if (!isLatest()) return
        overlap = 0
      }
      // An entry was changed during the load. The response may be older than that change, so it is loaded again.
      if (isFirstPage && entries !== list.entries) return void (await fetchNext())
      // After a further page, those that showed already may have been changed during its load.
      list.entries = isFirstPage ? shown : [...list.entries, ...shown.slice(entries.length)]
      list.state = isLast || shown.length >= toValue(capacity) ? 'ended' : 'more'
      offset = current * toValue(size)
      isFirstPage = false
      span = 1
      if (about) settle(read.map(targetOf))
    } catch (error) {
      if (isLatest()) {
        list.state = 'failed'
        // After a step, the old entries would be wrong.
        if (isFirstPage && about && isChanging(toValue(about))) list.entries = []
      }
      if (!isReported(error)) throw error
    }
  }

  async function more() {
    if (list.state === 'more' || list.state === 'failed') await fetchNext()
  }

  function fetchFirst(pages: number) {
    span = pages
    offset = 0
    isFirstPage = true
    return fetchNext()
  }

  function refresh() {
    return fetchFirst(1)
  }

  function reread() {
    return fetchFirst(Math.max(span, Math.ceil(offset / toValue(size))))
  }

  async function readTargets(targets: Target[], begun?: Promise<unknown>) {
    const settle = beginReading()
    async function readAll() {
      await (begun ?? reread())
      // If the step has removed the record from the list, that tells its new state too.
      if (list.state === 'more' || list.state === 'ended') settle(targets)
    }
    if (begun || !readEntry || targets.includes(toValue(about)!)) return readAll()
    const concerned = list.entries.filter((entry) => targets.includes(targetOf(entry)))
    const records = await attempt(Promise.all(concerned.map((entry) => unlessRefused(readEntry(entry)))))
    if (!records) return
    // A busy store refuses too, so only the list itself tells that a record is gone.
    if (records.some((record) => !record)) return readAll()
    settle(targets)
    concerned.forEach((entry, index) => {
      // The entry may no longer be in the server's list, and the next page would skip a row.
      stepBack()
      list.entries = list.entries.map((other) => (keyOf(other) === keyOf(entry) ? records[index]! : other))
    })
  }

  function restart() {
    list.entries = []
    list.state = 'loading'
    wasEmpty = false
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
    // A page that is being loaded may be from before or after the removal, so it is loaded again.
    if (list.state === 'loading') void fetchNext()
  }

  const justBegun = scheduleLoad(reread, options)
  if (about) readAfterSteps(about, async (steps, begun) => hasBegun && readTargets(steps, begun), justBegun)
  if (restartOn) watch(restartOn, restart)
  return list
}
