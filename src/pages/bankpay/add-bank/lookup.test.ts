import { expect, test } from 'vitest'
import { isNumberShown } from './lookup'

test.each([
  ['6226220012345678', true],
  ['6226 **** **** 5678', true],
  ['5678', true],
  ['6217000000005678', false],
  ['6217****5678', false],
  ['****', false],
  [undefined, false],
])('a card number that shows as %s is 6226220012345678: %s', (shown, isSame) =>
  expect(isNumberShown('6226220012345678', shown)).toBe(isSame),
)
