import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { onAppShow } from '@/platform/launch'
import { useStoreDay, whenDue } from './when-due'

vi.mock('@/platform/launch', () => ({ onAppShow: vi.fn(() => () => {}) }))

const MINUTE = 60_000
const DAY = 24 * 60 * MINUTE

beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-12-28T23:50:00+08:00') }))
afterEach(() => void vi.useRealTimers())

/** No timer runs meanwhile. */
function sleep(duration: number) {
  vi.setSystemTime(Date.now() + duration)
  for (const [show] of vi.mocked(onAppShow).mock.calls) show()
  vi.advanceTimersByTime(0)
}

test('each moment comes once, however far off, and also while the phone sleeps', async () => {
  const start = Date.now()
  const next = ref<number | undefined>(start + 40 * DAY)
  const due = vi.fn(() => (next.value = undefined))
  const scope = effectScope()
  scope.run(() => whenDue(() => next.value, due))
  vi.advanceTimersByTime(40 * DAY - 1)
  expect(due).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1)
  expect(due.mock.calls).toEqual([[start + 40 * DAY]])

  next.value = Date.now() + MINUTE
  await nextTick()
  sleep(DAY)
  expect(due).toHaveBeenCalledTimes(2)
  await nextTick()
  sleep(DAY)
  expect(due).toHaveBeenCalledTimes(2)

  next.value = Date.now() + MINUTE
  await nextTick()
  scope.stop()
  vi.advanceTimersByTime(DAY)
  expect(due).toHaveBeenCalledTimes(2)
})

test('the day of the stores turns at their midnight', async () => {
  const day = effectScope().run(useStoreDay)!
  const shown = () => new Date(day.value).toISOString()
  vi.advanceTimersByTime(10 * MINUTE - 1)
  expect(shown()).toBe('2026-12-27T16:00:00.000Z')
  vi.advanceTimersByTime(1)
  expect(shown()).toBe('2026-12-28T16:00:00.000Z')
  await nextTick()
  sleep(2 * DAY)
  expect(shown()).toBe('2026-12-30T16:00:00.000Z')
})
