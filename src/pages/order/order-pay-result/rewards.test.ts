// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { sortRewards, valueOf } from './rewards'

test('a reward with damaged settings is passed over, and those after it still show', () => {
  const { cards, giftList, settings } = sortRewards([
    { name: 'damaged', extraInfo: '{' },
    { name: 'hidden', extraInfo: '{"isPopup":"N"}' },
    { name: 'card' },
    { name: 'first', extraInfo: '{"isPopup":"Y","rulePopTemplate":1}' },
    { name: 'second', extraInfo: '{"isPopup":"Y","rulePopTemplate":2}' },
  ])
  expect([...cards, ...giftList].map(({ name }) => name)).toEqual(['card', 'first', 'second'])
  expect(settings?.rulePopTemplate).toBe(1)
})

test.each([
  [{ couponType: 1, reduceAmount: '10.50' }, '¥10.50'],
  [{ couponType: '2', type: '5', reduceAmount: 0.85 }, '8.5折'],
  [{ couponType: '3', reduceAmount: '20' }, '20分'],
])('%o is worth %s', (reward, text) => expect(valueOf(reward)).toBe(text))
