import { shallowReactive, toValue, watch, type WatchSource } from 'vue'
import { isReported } from '@/api/errors'
import { beginReading, isChanging } from '@/store/steps'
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
}

type Nothing = null | undefined

/** One record from the server, for `LoadedView`. A fetcher that gives nothing means "not found". */
export function useLoader<Data>(
  fetchData: () => Promise<Data | Nothing> | Nothing,
  { restartOn, onLoaded, about, ...options }: LoaderOptions<Data> = {},
): Loader<Data> {
  const loader: Loader<Data> = shallowReactive({ data: undefined, state: 'loading', reload, restart })
  const begin = useLatest()
  let hasBegun = false

  async function reload() {
    const isLatest = begin()
    const settle = beginReading()
    hasBegun = true
    if (loader.state !== 'ready') loader.state = 'loading'
    const { data: shown } = loader
    try {
      const data = (await fetchData()) ?? undefined
      if (!isLatest()) return undefined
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
      if (isLatest() && isOutdated) loader.data = undefined
      if (isLatest() && (isOutdated || loader.state !== 'ready')) loader.state = 'failed'
      if (!isReported(error)) throw error
      return undefined
    }
  }

  function restart() {
    loader.data = undefined
    loader.state = 'loading'
    return reload()
  }

  scheduleLoad(reload, options)
  if (about) readAfterSteps(about, async () => hasBegun && reload())
  if (restartOn) watch(restartOn, restart)
  return loader
}
