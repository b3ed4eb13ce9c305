import { expect, test } from 'vitest'
import { clockText } from './clock'

test.each([
  [3725.9, '01:02:05', '62:05'],
  [4500, '01:15:00', '75:00'],
  [26 * 3600 + 9, '26:00:09', '1560:09'],
  [-5, '00:00:00', '00:00'],
])('%d seconds are %j, without hours %j', (seconds, full, short) => {
  expect([clockText(seconds), clockText(seconds, { hours: false })]).toEqual([full, short])
})
