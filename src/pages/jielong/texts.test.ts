import { expect, test } from 'vitest'
import { storeTime } from '@/utils/date'
import { getDaysAgo, releaseText } from './texts'

const NOW = storeTime('2026-06-15 12:00:00')
const ago = (amount: number, unit: 'second' | 'minute' | 'hour' | 'day') =>
  NOW.subtract(amount, unit).format('YYYY-MM-DD HH:mm:ss')

test.each([
  [ago(-30, 'second'), '刚下单'],
  [ago(60, 'second'), '刚下单'],
  [ago(61, 'second'), '1分钟前'],
  [ago(90, 'minute'), '1小时前'],
  [ago(7, 'day'), '7天前'],
  [ago(8, 'day'), '1周前'],
  [ago(30, 'day'), '4周前'],
  [ago(45, 'day'), '1月前'],
  [ago(90, 'day'), '3月前'],
  [ago(100, 'day'), '2026-3-7'],
  ['', '刚下单'],
])('an order of %s was placed %s', (createTime, text) => {
  expect(getDaysAgo(createTime, NOW.valueOf())).toBe(text)
})

test('a hall says when it was announced', () => {
  const text = (hours: number, isAnnounced = false) =>
    releaseText(ago(hours, 'hour'), isAnnounced, NOW.valueOf())
  expect([text(3), text(30), text(-10, true)]).toEqual(['今天发布', '1天前发布', '1天后发布'])
})
