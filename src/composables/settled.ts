import { readonly, ref, watch } from 'vue'
import type { Loader } from './loader'

/**
 * Whether what stands above or beside a view is known, so that it can show without being pushed away under the user's
 * finger. A failure settles a loader too, and a later reload takes nothing back.
 */
export function useSettled(...loaders: Pick<Loader<unknown>, 'state'>[]) {
  const areKnown = () => loaders.every(({ state }) => state !== 'loading')
  const isSettled = ref(areKnown())
  watch(areKnown, (known) => (isSettled.value ||= known), { flush: 'sync' })
  return readonly(isSettled)
}
