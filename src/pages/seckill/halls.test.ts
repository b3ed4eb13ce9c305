import { expect, test } from 'vitest'
import type { SeckillInfo } from '@/api/campaigns'
import { nextChange, openingHall, phaseOf, soldShare } from './halls'
import { flashObstacle, flashOffer, savingOf } from './seckill-detail/offer'
import { passTime, type SaleView } from './seckill-detail/view'

test.each([
  [{ beginSecond: 1, remainSecond: 3600 }, 'announced'],
  [{ beginSecond: '0', remainSecond: '3600' }, 'running'],
  [{ beginSecond: -3600, remainSecond: 0 }, 'running'],
  [{ beginSecond: -3601, remainSecond: -1 }, 'ended'],
])('the hall %j is %s', (hours, phase) => expect(phaseOf(hours)).toBe(phase))

test('a hall changes by itself when its time has come', () => {
  const halls = [
    { beginSecond: -60, remainSecond: 90 },
    { beginSecond: 20, remainSecond: 200 },
  ]
  expect(nextChange(halls, 0)).toBe(20)
  expect(phaseOf(halls[1], 20)).toBe('running')
  expect(nextChange(halls, 20)).toBe(71)
  expect(phaseOf(halls[0], 91)).toBe('ended')
  expect(nextChange(halls, 201)).toBeUndefined()
  expect(phaseOf({ beginSecond: 20 }, 1)).toBe('announced')
})

test('the page opens with the hall of the hour, the next one, or the one that its link names', () => {
  const today = '2026-01-31'
  const halls = [8, 10, 12].map((hallTime) => ({ id: hallTime, hallDate: today, hallTime: String(hallTime) }))
  const opened = (hour: number, hallId?: string) => openingHall(halls, { today, hour, hallId })?.id
  expect([7, 10, 11, 13].map((hour) => opened(hour))).toEqual([8, 10, 12, 8])
  expect([opened(10, '12'), opened(10, '99')]).toEqual([12, 10])
  expect(openingHall([], { today, hour: 10 })).toBeUndefined()
})

test('the sold share is a whole percentage, and nothing on offer is sold out', () => {
  const shares = [
    [1, 8],
    [1, 3],
    ['8', '8'],
    [0, 0],
    [9, 8],
  ].map(([seckillNum, limitNum]) => soldShare({ id: 1, seckillNum, limitNum }))
  expect(shares).toEqual([13, 33, 100, 100, 100])
})

const item = (beginSecond: number, remainSecond: number, seckillNum = 0, stock = 5): SeckillInfo => ({
  id: 1,
  seckillHall: { id: 2, beginSecond, remainSecond },
  seckillNum,
  limitNum: 8,
  seckillPrice: '99.00',
  goodsSku: { id: 3, salesPrice: 199, stock },
})

test.each([
  ['running', item(0, 60), '立即购买', undefined],
  ['about to end', item(-60, 0), '立即购买', undefined],
  ['announced, though sold out', item(60, 3600, 8), '即将开始', '当前时间不能发起秒杀！'],
  ['sold out', item(-60, 60, 8), '已售罄', '卖出数量已达限量'],
  ['without stock', item(-60, 60, 0, 0), '立即购买', '秒杀商品库存不足'],
  ['without a price', { ...item(-60, 60), seckillPrice: undefined }, '立即购买', '该商品暂时不能购买'],
  ['ended', item(-60, -1), '已结束', '当前时间不能发起秒杀！'],
  ['ended and sold out', item(-60, -1, 8), '已售罄', '当前时间不能发起秒杀！'],
])('the button of an item that is %s', (_state, sale, text, obstacle) => {
  expect([flashOffer(sale).text, flashObstacle(sale)]).toEqual([text, obstacle])
})

test('an item without a hall sells at its retail price', () => {
  expect(flashOffer({ ...item(0, 60), seckillHall: null }).isOpen).toBe(false)
})

test('a hall begins by the clock when the server does not respond', () => {
  const view = { item: item(60, 3600), timedAt: Date.now() - 62_000 } as SaleView
  passTime(view)
  expect(view.item.seckillHall).toMatchObject({ beginSecond: -2, remainSecond: 3538 })
  expect(flashOffer(view.item).isOpen).toBe(true)
})

test('only a lower price saves something', () => {
  expect([savingOf(item(0, 60)), savingOf({ ...item(0, 60), seckillPrice: 199 })]).toEqual([
    '100.0',
    undefined,
  ])
})
