import { expect, test } from 'vitest'
import { shareCardOf } from '@/composables/share-advert'
import { campaignOf, cellsOf } from './advert'
import { couponEntry, favouriteTag } from './entries'

test.each([
  [1, '去使用', '/pages/goods/goods-list/index?couponId=7%261'],
  ['2', '去使用', '/pages/coupon/coupon-offline-detail-plus/index?id=7%261'],
  ['3', '去领取', '/pages/coupon/coupon-detail/index?id=7%261&toUse=true&couponUser=null'],
  [9, '去使用', '/pages/coupon/coupon-detail/index?id=7%261&toUse=true&couponUser=null'],
])('a recommended coupon of type %s reads %s', (type, label, url) => {
  expect(couponEntry({ type, couponId: '7&1' })).toEqual({ label, url })
})

test('favourites are tagged by their count, compared as numbers', () => {
  expect(['150', 50, '9', undefined].map(favouriteTag)).toEqual(['有眼光', '有潜力', '有个性', '有个性'])
})

test('the first campaign advert that has goods wins over pictures', () => {
  const bargain = { type: '3', bargainInfos: [{}] }
  expect(campaignOf([{ type: 1 }, { type: '1' }, {}, { type: 2, seckillInfos: [] }])).toBeUndefined()
  expect(campaignOf([{ type: 1 }, { type: 2 }, bargain, { type: 2, seckillInfos: [{}] }])).toBe(bargain)
})

test('flash-sale cells show their discount, and link by id only when they have one', () => {
  const seckillInfos = [
    { id: '12', seckillPrice: '59', originalPrice: 100 },
    { id: 0, seckillPrice: 50, originalPrice: '100.00' },
    { seckillPrice: 5, originalPrice: 0 },
  ]
  expect(cellsOf({ type: '2', seckillInfos }).map(({ text, link }) => `${text} ${link}`)).toEqual([
    '5.9折秒 /pages/seckill/seckill-list/index?id=12',
    '5折秒 /pages/seckill/seckill-list/index',
    '秒杀 /pages/seckill/seckill-list/index',
  ])
})

test.each([
  ['/a', { id: 5, userCode: 'QH5' }, '/a?userId=5&type=1&sharer_user_code=QH5'],
  ['/a?id=1', { id: 5 }, '/a?id=1&userId=5'],
  ['/a', { id: null }, '/a'],
  ['', { id: 5 }, ''],
])('the share path of "%s" for %o', (linkUrl, user, path) => {
  expect(shareCardOf({ linkUrl }, user).path).toBe(path)
})
