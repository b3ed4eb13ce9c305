import { expect, test } from 'vitest'
import { rangeText } from './guess'

test.each([
  [{ type: '0', min: 3, max: 5 }, '3-5'],
  [{ type: 1, max: 5 }, '5 以上'],
  [{ type: 0, max: 5 }, '5'],
  [{ type: 1 }, '— —'],
])('the range %o reads %s', (option, text) => {
  expect(rangeText(option)).toBe(text)
})
