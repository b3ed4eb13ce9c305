import { expect, test } from 'vitest'
import type { ParkingOrder } from '@/api/parking'
import type { Query } from '@/platform/pages'
import {
  calculateFinalAmount,
  calculateTotalDebts,
  computedIntegralOptions,
  formatDetails,
  getDeductionAmount,
  isFeeUnknown,
} from './fee'
import { passOf } from './gate'
import { calculateParkingDuration, formatMinutesToDHM, parkedFor } from './times'

const order = (fields: Partial<ParkingOrder>): ParkingOrder => ({ orderId: '1', ...fields })
const off = (money: number | string, deductMode = '1', deductSource = 'S') => ({
  deductMode,
  deductSource,
  deductName: '减免',
  money,
})

test.each<[string, Partial<ParkingOrder>, number]>([
  ['a fee alone', { totalFee: '12.00', details: null, debts: null }, 12],
  ['sums whose floating-point rest is no refund', { totalFee: 2.3, details: [off(1.5)], prePaid: 0.8 }, 0],
  ['a debt that comes as text', { totalFee: 18, debts: [{ parkFee: '8.00' }, { parkFee: 1.5 }] }, 27.5],
  ['more paid in advance than due', { totalFee: '6.00', prePaid: '20' }, -14],
])('what is due for %s', (_name, fields, due) => expect(calculateFinalAmount(order(fields))).toBe(due))

test.each<[string, Partial<ParkingOrder>, boolean]>([
  ['a free hour alone', { details: [off(6)] }, true],
  ['money paid in advance alone', { totalFee: '', prePaid: 5 }, true],
  ['nothing at all', {}, false],
  ['an earlier stay that is still to be paid', { debts: [{ parkFee: 8 }], details: [off(6)] }, false],
  ['a fee below what was paid in advance', { totalFee: 0, prePaid: 5 }, false],
])('whether the fee must be asked for again: %s', (_name, fields, isUnknown) =>
  expect(isFeeUnknown(order(fields))).toBe(isUnknown),
)

test('deductions of one mode and source make one line, and the order keeps its own', () => {
  const details = [off('0.10'), off(5, '12', '1'), off(0.2), off(5, '1', '21')]
  const merged = formatDetails(details)
  expect(merged.map(({ money }) => money)).toEqual(['0.30', 5, 5])
  expect(details[0].money).toBe('0.10')
  expect(getDeductionAmount(order({ details }), { integral: 100, money: 0.6 })).toBe(10.9)
})

test.each<[string, Partial<ParkingOrder>, [integral: number, money: number][]]>([
  [
    'as many as the member has',
    { totalFee: 10, pointMoney: 2, pointRate: 100, point: 350 },
    [
      [100, 2],
      [200, 4],
      [300, 6],
    ],
  ],
  [
    'one step past the fee, into the debts',
    { totalFee: 4, debts: [{ parkFee: 6 }], pointMoney: 2, pointRate: 100, point: 900 },
    [
      [100, 2],
      [200, 4],
      [300, 6],
    ],
  ],
  [
    'a step that is worth more than the fee',
    { totalFee: 3, pointMoney: 5, pointRate: 100, point: 900 },
    [[100, 3]],
  ],
  [
    'steps of a tenth',
    { totalFee: 0.3, pointMoney: 0.1, pointRate: 10, point: 90 },
    [
      [10, 0.1],
      [20, 0.2],
      [30, 0.3],
    ],
  ],
  ['nothing due', { totalFee: 6, details: [off(6)], pointMoney: 2, pointRate: 100, point: 900 }, []],
  ['no rate', { totalFee: 6, pointMoney: 2, point: 900 }, []],
])('points for %s', (_name, fields, options) =>
  expect(computedIntegralOptions(order(fields)).map(({ integral, money }) => [integral, money])).toEqual(
    options,
  ),
)

test('times parked', () => {
  expect([0, 60, 1441, 1500, 'x', null].map((minutes) => formatMinutesToDHM(minutes))).toEqual([
    '0分钟',
    '1小时',
    '1天1分钟',
    '1天1小时',
    '0分钟',
    '0分钟',
  ])
  expect([59, 60, 125].map(parkedFor)).toEqual(['59 分钟', '1小时0分', '2小时5分'])
  expect(calculateParkingDuration('2026-12-20 08:00:00', '2026-12-21 09:30:59')).toBe('1天1小时30分钟')
  expect(calculateParkingDuration('soon', undefined)).toBe('0分钟')
  expect(calculateTotalDebts(order({}))).toBe(0)
})

test.each([
  ['a link', { q: 'https://qinghe.example/park/gate/P201/2/3' }],
  ['a link that is encoded twice', { q: encodeURIComponent('https://qinghe.example/park/gate/P201/2/3') }],
  ['a scene of pairs', { scene: 'id=1&c=P201/2/3' }],
  ['a scene that is a list', { scene: JSON.stringify(['', '', '', '', '', 'P201', '2', '3']) }],
  ['a bare code', { c: 'P201/2/3' }],
])('a gate code as %s', (_name, options) =>
  expect(passOf(options)).toMatchObject({ parkCode: '201', passType: '2', passWay: '3' }),
)

test.each<Query>([
  {},
  { q: '' },
  { c: 'P201/2' },
  { c: 'P/1/3' },
  { c: 'P201//3' },
  { scene: '{"a":1}' },
  { scene: '[null]' },
])('half a gate code lets nobody in: %o', (options) => expect(passOf(options)).toBeUndefined())
