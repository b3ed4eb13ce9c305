import { shallowReactive, toValue, watch, type WatchSource } from 'vue'
import { isReported } from '@/api/errors'
import { beginReading, isChanging, isSent } from '@/store/steps'
import { useLatest } from './latest'
import { readAfterSteps, scheduleLoad, type LoadOptions } from './load-on'

export interface Loader<Data> {
  /** Assign to it to show a change that the server has confirmed. */
  data: Data | undefined
  /** `missing`: the server has no such record. With data on screen it stays `ready`, even if a reload fails. */
  state: 'loading' | 'ready' | 'missing' | 'failed'
  /** Loads again, and keeps the data until the response. Resolves with the new data, if there is any. */
  reload(): Promise<Data | undefined>
  /** Drops the data and loads again, for another record. */
  restart(): Promise<Data | undefined>
}

interface LoaderOptions<Data> extends LoadOptions {
  restartOn?: WatchSource | WatchSource[]
  /** Called with each record, except for outdated responses. */
  onLoaded?: (data: Data) => unknown
  /**
   * Needs `about`. When a step begins, the data is dropped and the loading view shows until the step's response. For
   * data that would mislead when it is outdated, such as an amount that can be withdrawn.
   */
  neverOutdated?: boolean
}

type Nothing = null | undefined

/** Loads one record from the server, for `LoadedView`. If `fetchData` returns nothing, the record is missing. */
export function useLoader<Data>(
  fetchData: () => Promise<Data | Nothing> | Nothing,
  { restartOn, onLoaded, about, neverOutdated = false, ...options }: LoaderOptions<Data> = {},
): Loader<Data> {
  const loader: Loader<Data> = shallowReactive({ data: undefined, state: 'loading', reload, restart })
  const begin = useLatest()
  let hasBegun = false
  /** Whether a step is running. The record is loaded after its response. */
  const mustWait = () => neverOutdated && about !== undefined && isSent(toValue(about))

  async function reload() {
    const isLatest = begin()
    const isWanted = () => isLatest() && !mustWait()
    const settle = beginReading()
    hasBegun = true
    if (loader.state !== 'ready') loader.state = 'loading'
    const { data: shown } = loader
    try {
      const data = (await fetchData()) ?? undefined
      if (!isWanted()) return undefined
      // The data was changed during the load. The response may be older than that change, so it is loaded again.
      if (shown !== loader.data) return await reload()
      loader.data = data
      loader.state = data === undefined ? 'missing' : 'ready'
      if (about) settle([toValue(about)])
      if (data !== undefined) onLoaded?.(data)
      return data
    } catch (error) {
      // After a step, the old data would be wrong.
      const isOutdated = about && isChanging(toValue(about))
      if (isWanted() && isOutdated) loader.data = undefined
      if (isWanted() && (isOutdated || loader.state !== 'ready')) loader.state = 'failed'
      if (!isReported(error)) throw error
      return undefined
    }
  }

  function drop() {
    begin()
    loader.data = undefined
    loader.state = 'loading'
  }

  function restart() {
    drop()
    return reload()
  }

  const justBegun = scheduleLoad(reload, options)
  if (about) readAfterSteps(about, async (_steps, begun) => begun ?? (hasBegun && reload()), justBegun)
  if (neverOutdated) watch(mustWait, (waits) => waits && drop(), { flush: 'sync' })
  if (restartOn) watch(restartOn, restart)
  return loader
}
