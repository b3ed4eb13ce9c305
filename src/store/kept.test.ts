import { beforeEach, expect, test } from 'vitest'
import { goHome, leadHome } from '@/app/navigate'
import { leavePage, navigateTo, reLaunch, switchTab } from '@/platform/pages'
import { standAllPages, standAtDepth } from '../../tests/pages'
import { handOvers } from './hand-overs'
import { draftKey, findKept, forgetAllKept, keep } from './kept'

const REVIEW = draftKey('/pages/appraises/form/index?orderId=9319', 'text')
const GOODS = draftKey('/pages/goods/goods-detail/index?id=5016', 'choices')
const orders = handOvers<string>('order')

beforeEach(() => {
  standAllPages()
  standAtDepth(3)
  forgetAllKept()
})

test.each<[string, () => unknown, string?]>([
  ['a home button', goHome],
  ['a page that leads home by itself', leadHome, 'chosen'],
  ['the tab bar', () => switchTab('/pages/tab-personal/index'), 'chosen'],
  ['a link to a tab', () => navigateTo('/pages/home/index'), 'chosen'],
  ['a link that closes all pages', () => reLaunch('/pages/article/article-list/index'), 'chosen'],
  ['the back arrow', leavePage, 'chosen'],
])('what %s leaves of what was begun on pages from before a reload', (_name, leave, left) => {
  keep({ key: GOODS, owner: '', value: 'chosen' })
  keep({ key: REVIEW, owner: '', value: 'typed', isLasting: true })
  orders.write('1', 'handed over')
  leave()
  expect([findKept(GOODS), findKept(REVIEW), orders.read('1')]).toEqual([left, 'typed', 'handed over'])
})
