import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { debounce, debounceGet, noMultipleClicks, throttle } from './timing'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('throttle, debounce and the repeat-tap guard run a function once in their time', () => {
  const load = vi.fn()
  const other = vi.fn()
  throttle(load, 1500)
  throttle(load, 1500)
  throttle(other, 1500)
  throttle(undefined, 1500)
  expect([load, other].map((task) => task.mock.calls.length)).toEqual([1, 1])
  vi.advanceTimersByTime(1500)
  throttle(load, 1500)
  expect(load).toHaveBeenCalledTimes(2)

  const search = vi.fn()
  const typed = debounceGet(search, 1000)
  for (const word of ['口', '口红']) typed(word)
  debounce(other, 2000)
  debounce(other, 2000)
  vi.advanceTimersByTime(2000)
  expect(search.mock.calls).toEqual([['口红']])
  expect(other).toHaveBeenCalledTimes(2)

  const tapped = vi.fn()
  noMultipleClicks(tapped, 'a')
  noMultipleClicks(tapped, 'b')
  // The phone's clock was two days ahead, and somebody has put it right.
  vi.setSystemTime(Date.now() - 48 * 3600_000)
  noMultipleClicks(tapped, 'c')
  expect(tapped.mock.calls).toEqual([['a'], ['c']])
})
