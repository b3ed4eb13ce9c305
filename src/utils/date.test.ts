import { expect, test } from 'vitest'
import { dayjs, sayTime } from './date'

test.each([
  ['2026-03-05 09:08:07', '今天 09:08'],
  ['2026-03-04 23:59:59', '昨天 23:59'],
  ['2026-01-31 08:00:00', '1月31日 08:00'],
  ['2025-12-31 23:00:00', '2025年12月31日'],
  ['长期有效', '长期有效'],
  [null, ''],
])('%j is said as %j', (text, said) => {
  expect(sayTime(text, dayjs('2026-03-05 10:00:00'))).toBe(said)
})
