import { expect, test } from 'vitest'
import { storeTime } from '@/utils/date'
import { iconOf, messageTime } from './messages'

test.each([
  ['2026-05-15 09:05:00', '09:05'],
  ['2026-05-12 23:00:00', '05-12'],
  ['2026-05-08 12:00:00', '05-08'],
  ['2026-05-08 11:59:59', '一周前'],
  ['soon', ''],
  [undefined, ''],
])('a message of %s reads "%s"', (time, text) => {
  expect(messageTime(time, storeTime('2026-05-15 12:00:00'))).toBe(text)
})

test("a message has its type's icon unless it brings its own", () => {
  expect(iconOf({ id: 1, type: '3', icorType: '0', icorUrl: 'own' })).toMatch(/account\.png$/)
  expect(iconOf({ id: 1, type: 3, icorType: 1, icorUrl: 'own' })).toBe('own')
  expect(iconOf({ id: 1, type: 0, icorUrl: 'own' })).toBe('own')
})
