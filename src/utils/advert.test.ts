import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { clearStorage } from '@/platform/storage'
import { isShowAdvert } from './advert'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('an advert shows as often as it may', () => {
  clearStorage()
  const shown = () => isShowAdvert('24', 2, 'screen')
  expect([shown(), shown(), shown()]).toEqual([true, true, false])
  expect(isShowAdvert(24, 1, 'advert')).toBe(true)
  vi.advanceTimersByTime(24 * 60 * 60 * 1000)
  expect(shown()).toBe(true)
  expect(isShowAdvert(undefined, undefined, 'screen')).toBe(true)
})
