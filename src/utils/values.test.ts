import { expect, test } from 'vitest'
import { barCodeUrl } from './codes/bar-code'
import { qrCodeUrl } from './codes/qr-code'
import { accMul } from './money'
import { parseJson } from './values'

test('parseJson gives records and lists, and undefined for anything else', () => {
  expect(['{"a":1}', '[1]', { a: 1 }].map(parseJson)).toEqual([{ a: 1 }, [1], { a: 1 }])
  for (const text of ['{"a":', '', 'null', '5', null, undefined]) expect(parseJson(text)).toBeUndefined()
})

test.each([
  [19.9, 3, 59.7],
  ['0.07', '100', 7],
  [1.1, 1.1, 1.21],
  ['-8.2', 0.85, -6.97],
  [null, 3, 0],
  ['none', 3, 0],
])('%s times %s is exactly %s', (a, b, product) => expect(accMul(a, b)).toBe(product))

test('a text that no code can hold gives no picture', () => {
  const urls = [qrCodeUrl(null), qrCodeUrl('x'.repeat(5000)), barCodeUrl(''), barCodeUrl('会员')]
  expect(urls).toEqual(['', '', '', ''])
})
