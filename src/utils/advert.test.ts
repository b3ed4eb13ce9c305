import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { clearStorage } from '@/platform/storage'
import { isShowAdvert } from './advert'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('an advert shows as often as it may', () => {
  clearStorage()
  const shown = () => isShowAdvert('24', 2)
  expect([shown(), shown(), shown()]).toEqual([true, true, false])
  const shownOn = (page: number) => isShowAdvert(24, 1, page)
  expect([shownOn(7), shownOn(8), shownOn(7)]).toEqual([true, true, false])
  vi.advanceTimersByTime(24 * 60 * 60 * 1000)
  expect(shown()).toBe(true)
  expect(isShowAdvert(undefined, undefined)).toBe(true)
})
