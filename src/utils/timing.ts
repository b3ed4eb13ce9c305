type Task = (...values: never[]) => unknown

/*
 * Both tell callers apart by the function they pass, so pass a named function, not one made for the call. Something
 * that is no function is skipped.
 */
const lastRuns = new WeakMap<Task, number>()
const waiting = new WeakMap<Task, ReturnType<typeof setTimeout>>()

/** Kept for taps that no `useSubmit` guards: runs the function, unless it ran within the last `interval` ms. */
export function throttle<Values extends never[]>(
  task: ((...values: Values) => unknown) | unknown,
  interval: number,
  ...values: Values
) {
  if (typeof task !== 'function') return
  const now = Date.now()
  // The phone's clock may have been set back since.
  if (Math.abs(now - (lastRuns.get(task as Task) ?? -Infinity)) < interval) return
  lastRuns.set(task as Task, now)
  task(...values)
}

/** Kept for fields that search while one types: runs the function once calls have stopped for `interval` ms. */
export function debounce(task: unknown, interval: number) {
  if (typeof task !== 'function') return
  clearTimeout(waiting.get(task as Task))
  waiting.set(
    task as Task,
    setTimeout(() => task(), interval),
  )
}

/** A form of the function that runs once its calls have stopped for `interval` ms, with the last call's values. */
export function debounceGet<Values extends unknown[]>(
  task: (...values: Values) => unknown,
  interval: number,
) {
  let timer: ReturnType<typeof setTimeout> | undefined
  return (...values: Values) => {
    clearTimeout(timer)
    timer = setTimeout(() => task(...values), interval)
  }
}

const REPEATED_TAP = 800

/** Calls the handler, unless a tap just did. */
export const noMultipleClicks = <Value>(handler: (value: Value) => unknown, value: Value) =>
  throttle(handler, REPEATED_TAP, value as never)
