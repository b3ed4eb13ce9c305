import { expect, test } from 'vitest'
import { keepPrice, lengthOf, orderRule, rentStateOf } from './rentals'
import { markersOf, zoomFor } from './stores'

test('the length of a rental counts hours beyond a day', () => {
  const rentTime = '2026-01-06 10:00:00'
  expect(lengthOf({ orderNo: '1', rentTime, returnTime: '2026-01-10 14:00:00' })).toBe('100:00:00')
  expect(lengthOf({ orderNo: '1', rentTime })).toBe('00:00:00')
})

test('an order is billed by the rule of its tier', () => {
  const vipRule = JSON.stringify({ 101: { freeMinutes: 5 }, 102: { freeMinutes: 30 } })
  expect(orderRule({ orderNo: '1', vipRule, custType: 102 })).toEqual({ freeMinutes: 30 })
  expect(orderRule({ orderNo: '1', vipRule })).toEqual({ freeMinutes: 5 })
  expect(orderRule({ orderNo: '1', vipRule: '{' })).toEqual({})
})

test('a power bank is kept for its deposit, also where none was paid', () => {
  expect(keepPrice({ orderNo: '1', depositPaid: '69', depositAmount: 99 })).toBe('69')
  expect(keepPrice({ orderNo: '1', depositPaid: 0, depositAmount: 99 })).toBe(99)
  expect(keepPrice({ orderNo: '1' })).toBeUndefined()
})

test.each([
  [1, true, true],
  ['3', true, true],
  [0, false, true],
  [2, false, false],
  [9, false, false],
])('the state %j runs: %j, shows its rules: %j', (rentStatus, isRunning, isOpen) =>
  expect(rentStateOf({ orderNo: '1', rentStatus })).toMatchObject({ isRunning, isOpen }),
)

test('stores with long ids have markers of their own', () => {
  const stores = ['1871200000000000201', '1871200000000000202'].map((id) => ({
    id,
    latitude: '30.2',
    longitude: 120.1,
  }))
  const markers = markersOf([...stores, { id: '3' }])
  expect(markers.map(({ id, store }) => [id, store.id])).toEqual([
    [0, stores[0].id],
    [1, stores[1].id],
  ])
  expect(zoomFor(markers)).toBeLessThan(13)
})
