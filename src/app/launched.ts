/** A theme that is requested again is awaited at most this long. */
const TIMEOUT = 10_000

let release: (() => void) | undefined
const pending = () => new Promise<void>((resolve) => (release = resolve))

/** Resolves when the launch has fetched the theme or failed to; the designed tabs wait for it. */
export let $onLaunched = pending()

export function $isResolve() {
  release?.()
  release = undefined
}

/** The launch runs again after an account cancellation: tabs created meanwhile must wait for the new theme. */
export function awaitThemeAgain() {
  if (release) return
  $onLaunched = pending()
  setTimeout($isResolve, TIMEOUT)
}
