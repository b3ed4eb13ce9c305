import { onScopeDispose, readonly, ref, watch } from 'vue'
import { scheduleLoad } from './load-on'

/** Milliseconds that the user's own records wait for what stands above them. */
export const HEAD_TIMEOUT = 1500

/**
 * Whether what stands above or beside a view is known, so that it can show without being pushed away under the user's
 * finger. A failure settles a loader or list too, and a later reload takes nothing back. A slow one is not waited for:
 * use `useHeadAdvert` for an advert, which then stays out.
 */
export const useSettled = (...loaders: { state: string }[]) => useSettledWithin(HEAD_TIMEOUT, ...loaders)

/** The same for a head that is asked for once another response has come, and so needs more time. */
export function useSettledWithin(timeout: number, ...loaders: { state: string }[]) {
  const areKnown = () => loaders.every(({ state }) => state !== 'loading')
  const isSettled = ref(areKnown())
  watch(areKnown, (known) => (isSettled.value ||= known), { flush: 'sync' })

  let timer: ReturnType<typeof setTimeout> | undefined
  scheduleLoad(() => (timer ??= setTimeout(() => (isSettled.value = true), timeout)), {})
  onScopeDispose(() => clearTimeout(timer))
  return readonly(isSettled)
}
