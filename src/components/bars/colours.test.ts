import { expect, test } from 'vitest'
import { unlike, visibleOn } from './colours'

test.each([
  ['#FFF', '#fff', '#333333'],
  ['#abc', '#AABBCC', '#333333'],
  ['#333', '#333333', '#ffffff'],
  ['#ffffff', '#000', '#000'],
  ['bg-red', '', ''],
])('on %j, %j is drawn as %j', (background, colour, drawn) => {
  expect(unlike(background, colour)).toBe(drawn)
})

test.each([
  ['#f5f5f5', '#ffffff', '#333333'],
  ['#F5F5F5FF', '#fff', '#333333'],
  ['rgba(255, 250, 240, 1)', '#ffffff', '#333333'],
  ['bg-white', '#ffffff', '#333333'],
  ['#222', '#333333', '#ffffff'],
  // What can be seen stays as it was designed.
  ['#d7262f', '#ffffff', '#ffffff'],
  ['#f27a1a', '#ffffff', '#ffffff'],
  ['#f5f5f5', '#d7262f', '#d7262f'],
  // So does what stands on an unknown ground.
  ['bg-red', '#ffffff', '#ffffff'],
  ['', '#ffffff', '#ffffff'],
  ['#ffffff', 'var(--ink)', 'var(--ink)'],
])('an icon on %j, designed as %j, is %j', (background, colour, drawn) => {
  expect(visibleOn(background, colour)).toBe(drawn)
})
