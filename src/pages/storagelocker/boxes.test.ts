import { expect, test } from 'vitest'
import { COLUMNS, groupNumberIn, SCREEN } from './boxes'

test.each([
  ['XL-A07', 'XL-A07'],
  ['https://qinghe.example/ma/locker?equipmentNo=XL-A07', 'XL-A07'],
  ['https://qinghe.example/ma/locker?from=code&equipmentNo=XL%2DA07#top', 'XL-A07'],
])('the code %j names a group', (code, number) => expect(groupNumberIn(code)).toBe(number))

test('a group has 21 boxes around its screen', () => {
  const ids = COLUMNS.flat().map(({ id }) => id)
  expect(ids).toHaveLength(22)
  expect(ids).toContain(SCREEN)
  expect(new Set(ids).size).toBe(22)
})
