import { shallowReactive, toValue, watch, type WatchSource } from 'vue'
import { isReported } from '@/api/errors'
import { beginReading, isChanging, isSent } from '@/store/steps'
import { useLatest } from './latest'
import { readAfterSteps, scheduleLoad, type LoadOptions } from './load-on'

export interface Loader<Data> {
  /** Assign to it to show a change that the server has confirmed. */
  data: Data | undefined
  /** `missing`: the server has no such record. Data that is on screen stays `ready` through a reload, even a failed one. */
  state: 'loading' | 'ready' | 'missing' | 'failed'
  /** Fetches again and keeps the data until the response. Resolves with the new data, if there is any. */
  reload(): Promise<Data | undefined>
  /** Drops the data and fetches again, for another record. */
  restart(): Promise<Data | undefined>
}

interface LoaderOptions<Data> extends LoadOptions {
  restartOn?: WatchSource | WatchSource[]
  /** Runs with each record that arrives in time. */
  onLoaded?: (data: Data) => unknown
  /**
   * With `about`: a step drops the data at once, and until its response nothing shows but the loading view. For what
   * would mislead when it is out of date, such as an amount that can be withdrawn.
   */
  neverOutdated?: boolean
}

type Nothing = null | undefined

/** One record from the server, for `LoadedView`. A fetcher that gives nothing means "not found". */
export function useLoader<Data>(
  fetchData: () => Promise<Data | Nothing> | Nothing,
  { restartOn, onLoaded, about, neverOutdated = false, ...options }: LoaderOptions<Data> = {},
): Loader<Data> {
  const loader: Loader<Data> = shallowReactive({ data: undefined, state: 'loading', reload, restart })
  const begin = useLatest()
  let hasBegun = false
  /** A step is on its way. The record is read again when it has its response. */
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
      // A change was laid over the data meanwhile. The response may be older than that, and must not undo it.
      if (shown !== loader.data) return await reload()
      loader.data = data
      loader.state = data === undefined ? 'missing' : 'ready'
      if (about) settle([toValue(about)])
      if (data !== undefined) onLoaded?.(data)
      return data
    } catch (error) {
      // What a step has changed must not stay on screen as it was.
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
