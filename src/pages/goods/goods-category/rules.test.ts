import { expect, test } from 'vitest'
import { displaced, stepAt } from './pull-switch'
import { tabsOf } from './tree'

const BOTH = { down: true, up: true }

test.each([
  [Array<number>(13).fill(10), BOTH, 86],
  [[100, -30], BOTH, 40],
  [[120], BOTH, 84],
  [[-200], BOTH, -140],
  [[100, -30], { down: true, up: false }, 40],
  [[100, -300], { down: true, up: false }, 0],
])('the moves %j displace the pane', (moves, ways, offset) => {
  expect(moves.reduce((before, distance) => displaced(before, distance, ways), 0)).toBe(offset)
})

test('a release switches from 80 px on', () => {
  expect([80, 79, -79, -80].map(stepAt)).toEqual([-1, 0, 0, 1])
})

test('the tree loses what is empty, and all banners but the first', () => {
  const entry = (name: string, hierarchy?: string) => ({ id: '9', name, hierarchy })
  const [tab, ...others] = tabsOf([
    { id: '1', name: '空', children: [{ id: '2', name: '空', type: '1', children: null }] },
    {
      id: '3',
      name: '女装',
      children: [
        { id: '4', name: '', type: '3', children: [entry('新年')] },
        { id: '5', name: '', type: 3, children: [entry('旧年')] },
        { id: '6', name: '上衣', type: '1', children: [entry('T&恤', '5'), entry('无级', '7')] },
      ],
    },
  ])
  expect(others).toEqual([])
  expect(tab.slides.map(({ name }) => name)).toEqual(['新年'])
  expect(tab.sections.flatMap(({ entries }) => entries.map(({ link }) => link))).toEqual([
    `/pages/goods/goods-list/index?categoryFifth=9&title=${encodeURIComponent('T&恤')}`,
  ])
})
