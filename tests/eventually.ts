import { vi } from 'vitest'

/** Waits for a check to pass, also on a busy machine; `vi.waitFor` alone gives up after a second. */
export const eventually = <Result>(check: () => Result | Promise<Result>) =>
  vi.waitFor(check, { timeout: 20_000 })
