import { useTimeoutFn } from '@vueuse/core'
import { computed } from 'vue'
import type { Loader } from './loader'

/** Milliseconds after which a list shows without its head. */
const PATIENCE = 8000

/**
 * Whether what stands above or beside a view is known, so that it can show without being pushed away under the user's
 * finger. A response that takes long is not waited for.
 */
export function useSettled(...loaders: Pick<Loader<unknown>, 'state'>[]) {
  const { isPending } = useTimeoutFn(() => {}, PATIENCE)
  return computed(() => !isPending.value || loaders.every(({ state }) => state !== 'loading'))
}
