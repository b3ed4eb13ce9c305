import { expect, test } from 'vitest'
import {
  accMul,
  difference,
  exactYuan,
  isSamePrice,
  splitAmount,
  splitPrice,
  sumOf,
  withCents,
  yuan,
} from './money'

const written = ({ integer, decimal }: { integer: string; decimal: string }) => integer + decimal

test('a price reads exactly, in every form in which it is sent', () => {
  const prices = new Map<unknown, string>([
    [12, '12.00'],
    ['8.8', '8.80'],
    ['1299.00', '1299.00'],
    [12.345, '12.345'],
    ['.5', '0.50'],
    [-5, '-5.00'],
    [-0.5, '-0.50'],
    [0, '0.00'],
    ['0.0', '0.00'],
    ['-0.00', '0.00'],
    ['-.5', '-0.50'],
    ['', '0.00'],
    [null, '0.00'],
    [undefined, '0.00'],
    ['面议', '0.00'],
    [59.699999999999996, '59.70'],
    ['59.699999999999996', '59.70'],
    [0.1 + 0.2 - 0.3, '0.00'],
  ])
  for (const [price, text] of prices) expect(written(splitPrice(price as never)), String(price)).toBe(text)
})

test('a card shows no more decimals than a price has, or as many as it is told', () => {
  const cases: [unknown, number | undefined, string][] = [
    [9.9, undefined, '9.9'],
    [10, undefined, '10'],
    ['10.00', undefined, '10.00'],
    [12.345, undefined, '12.34'],
    [59.699999999999996, undefined, '59.7'],
    ['12', undefined, '12'],
    ['', undefined, '0'],
    [NaN, undefined, '0'],
    [0, 2, '0.00'],
    [3.5, 2, '3.50'],
    ['abc', 2, '0.00'],
    [3.99, 0, '3'],
    [null, 0, '0'],
  ]
  for (const [value, decimals, text] of cases)
    expect(written(splitAmount(value as never, decimals)), `${value} ${decimals}`).toBe(text)
})

test('cents have both their digits', () => {
  expect([89.9, '89.9', '89.90', 129, '129.00', 0.1 + 0.2, null].map(withCents)).toEqual([
    '89.90',
    '89.90',
    '89.90',
    '129',
    '129.00',
    '0.30',
    '',
  ])
})

test('sums are made in cents, and prices are the same whatever their zeros', () => {
  expect(sumOf(0.1, '0.2', '', null)).toBe(0.3)
  expect(difference('100', 79.9)).toBe(20.1)
  expect(isSamePrice('129.00', 129)).toBe(true)
  expect(isSamePrice(undefined, '')).toBe(false)
})

test.each([
  [12, '¥12.00', '¥12'],
  ['8.50', '¥8.50', '¥8.50'],
  ['-5', '−¥5.00', '−¥5'],
  [-0.5, '−¥0.50', '−¥0.50'],
  [-0, '¥0.00', '¥0'],
  [59.699999999999996, '¥59.70', '¥59.70'],
  [null, '--', '--'],
  ['', '--', '--'],
])('%j reads %j in a text, or %j', (amount, toTheCent, exact) => {
  expect([yuan(amount), exactYuan(amount)]).toEqual([toTheCent, exact])
})

test.each([
  [19.9, 3, 59.7],
  ['0.07', '100', 7],
  [1.1, 1.1, 1.21],
  ['-8.2', 0.85, -6.97],
  [null, 3, 0],
  ['none', 3, 0],
])('%s times %s is exactly %s', (a, b, product) => expect(accMul(a, b)).toBe(product))
