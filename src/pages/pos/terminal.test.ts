import { expect, test } from 'vitest'
import { nameOf, terminalOf } from './terminal'

const till = { authKey: 'a+b', buildCode: 'XL', entId: undefined, manaUnit: undefined, termNo: undefined }

test.each([
  ['a scanned URL', { q: 'https://x.example/pos?type=%E9%80%80%E8%B4%A7&authkey=a%2Bb&buildcode=XL' }],
  ['printed keys', { authkey: 'a+b', buildcode: 'XL', type: '退货' }],
  ['the app’s own link', { authKey: 'a+b', buildCode: 'XL', type: '退货' }],
])('a till is read from %s', (_name, options) =>
  expect(terminalOf(options)).toEqual({ terminal: till, type: '退货' }),
)

test('a till is named by its number, never by a text in its place', () => {
  expect(nameOf({ ...till, termNo: 'B1-006' })).toBe('收银机 B1-006')
  expect(nameOf({ ...till, termNo: '您的账户已冻结' })).toBe('这台收银机')
  expect(nameOf(till)).toBe('这台收银机')
})
