import { expect, test } from 'vitest'
import { routes } from './routes'

test('every page stands once', () => {
  expect(new Set(routes.map(({ path }) => path)).size).toBe(routes.length)
})

test('back leads to pages that exist', () => {
  const paths = routes.map(({ path }) => path)
  expect(paths).toEqual(expect.arrayContaining(routes.flatMap(({ backTo }) => backTo ?? [])))
})
