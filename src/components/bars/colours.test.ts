import { expect, test } from 'vitest'
import { unlike } from './colours'

test.each([
  ['#FFF', '#fff', '#333333'],
  ['#abc', '#AABBCC', '#333333'],
  ['#333', '#333333', '#ffffff'],
  ['#ffffff', '#000', '#000'],
  ['bg-red', '', ''],
])('on %j, %j is drawn as %j', (background, colour, drawn) => {
  expect(unlike(background, colour)).toBe(drawn)
})
