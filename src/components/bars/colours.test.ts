import { expect, test } from 'vitest'
import { isClear, unlike, visibleOn } from './colours'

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
  ['#07c160', '#ffffff', '#ffffff'],
  ['#8cd62e', '#ffffff', '#ffffff'],
  ['rgb(7 193 96)', '#ffffff', '#ffffff'],
  ['#ff9aa2', '#ffffff', '#ffffff'],
  // So does what stands on an unknown ground.
  ['bg-red', '#ffffff', '#ffffff'],
  ['', '#ffffff', '#ffffff'],
  ['rgba(255, 255, 255, 0)', '#ffffff', '#ffffff'],
  ['#ffffff00', '#ffffff', '#ffffff'],
  ['rgb(100%, 100%, 100%)', '#ffffff', '#ffffff'],
  ['var(--green-255-255)', '#ffffff', '#ffffff'],
  ['#ffffff', 'var(--ink)', 'var(--ink)'],
])('an icon on %j, designed as %j, is %j', (background, colour, drawn) => {
  expect(visibleOn(background, colour)).toBe(drawn)
})

test('a colour is clear only where it is written without any opacity', () => {
  const clear = ['', 'transparent', '#1d1b1f00', 'rgba(255, 255, 255, 0)', 'rgb(0 0 0 / 0.0)']
  const seen = [
    '#000',
    '#000000',
    '#ffffff0a',
    'rgb(0, 0, 0)',
    'rgba(0, 0, 0, 0.1)',
    'bg-white',
    'var(--ink)',
  ]
  expect([...clear, ...seen].filter(isClear)).toEqual(clear)
})
