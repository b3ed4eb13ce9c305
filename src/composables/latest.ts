import { onScopeDispose } from 'vue'

/**
 * Guards against late responses. Call the returned function when a request starts; the check that it gives back
 * turns false once a newer request has started or the component is gone.
 */
export function useLatest() {
  let latest = 0
  onScopeDispose(() => latest++, true)

  return function begin() {
    const mine = ++latest
    return () => mine === latest
  }
}
