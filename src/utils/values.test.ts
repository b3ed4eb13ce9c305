import { expect, test } from 'vitest'
import { parseJson } from './values'

test('parseJson gives records and lists, and undefined for anything else', () => {
  expect(['{"a":1}', '[1]', { a: 1 }].map(parseJson)).toEqual([{ a: 1 }, [1], { a: 1 }])
  for (const text of ['{"a":', '', 'null', '5', null, undefined]) expect(parseJson(text)).toBeUndefined()
})
