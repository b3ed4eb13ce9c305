import { expect, test } from 'vitest'
import type { Query } from '@/platform/pages'
import { openingTab } from './exchange'

test.each<[string | number | undefined, Query, string]>([
  ['-2', { tabindex: '0' }, '-2'],
  [0, { tabindex: '-1' }, '0'],
  [undefined, { tabindex: '0' }, '0'],
  ['', { scene: 'sf%3D1%26tabindex%3D-1' }, '-1'],
  [undefined, { tabindex: '7' }, '1'],
  [undefined, {}, '1'],
])('theme %s with query %o opens tab %s', (integralTab, query, tab) => {
  expect(openingTab(integralTab, query)).toBe(tab)
})
