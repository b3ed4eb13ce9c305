import { expect, test } from 'vitest'
import { filterForm, floatObj, maskMiddle } from './text'

test.each([
  [filterForm({ a: '', b: null, c: 0, d: 'x' }), { c: 0, d: 'x' }],
  [floatObj.subtract(0.3, 0.1), 0.2],
  [floatObj.subtract('100.05', 100), 0.05],
  [maskMiddle('小禾苗'), '小***苗'],
])('%j is %j', (made, expected) => {
  expect(made).toEqual(expected)
})
