import { expect, test } from 'vitest'
import { calculateDistance, getNearestDistance } from './distance'

test('the nearest place is the first of equals; those without coordinates are passed over', () => {
  expect(calculateDistance(30, 104, 30, 104)).toBe(0)
  expect(calculateDistance(30, 104, 31, 104)).toBeCloseTo(111195, 0)

  const places = [
    { id: 1, latitude: '', longitude: '' },
    { id: 2 },
    { id: 3, latitude: '30.2', longitude: '104' },
    { id: 4, latitude: 30.1, longitude: 104 },
    { id: 5, latitude: 30.1, longitude: 104 },
  ]
  expect(getNearestDistance('30', 104, places)?.id).toBe(4)
  expect(places.map((place) => 'distance' in place)).toEqual([false, false, true, true, true])
  expect([getNearestDistance(30, 104, []), getNearestDistance(30, 104, null)]).toEqual([undefined, undefined])
})
