import { onScopeDispose, readonly, ref, watch } from 'vue'
import { scheduleLoad } from './load-on'

/** How many ms the page's main content waits for what is above it. */
export const HEAD_TIMEOUT = 1500

/**
 * Whether everything above or beside some content has loaded or failed, so that nothing pushes the content away under
 * the user's finger any more. Once true, it stays true. After a time-out it is true anyway. Use `useHeadAdvert` for an
 * advert, which doesn't show when it comes too late.
 */
export const useSettled = (...loaders: { state: string }[]) => useSettledWithin(HEAD_TIMEOUT, ...loaders)

/** As `useSettled`, with another time-out, for something that is only requested after another response. */
export function useSettledWithin(timeout: number, ...loaders: { state: string }[]) {
  const areKnown = () => loaders.every(({ state }) => state !== 'loading')
  const isSettled = ref(areKnown())
  watch(areKnown, (known) => (isSettled.value ||= known), { flush: 'sync' })

  let timer: ReturnType<typeof setTimeout> | undefined
  scheduleLoad(() => (timer ??= setTimeout(() => (isSettled.value = true), timeout)), {})
  onScopeDispose(() => clearTimeout(timer))
  return readonly(isSettled)
}
