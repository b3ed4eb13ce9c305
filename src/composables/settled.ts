import { readonly, ref, watch } from 'vue'

/**
 * Whether what stands above or beside a view is known, so that it can show without being pushed away under the user's
 * finger. A failure settles a loader or list too, and a later reload takes nothing back.
 */
export function useSettled(...loaders: { state: string }[]) {
  const areKnown = () => loaders.every(({ state }) => state !== 'loading')
  const isSettled = ref(areKnown())
  watch(areKnown, (known) => (isSettled.value ||= known), { flush: 'sync' })
  return readonly(isSettled)
}
