// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { goodsFields, readEntry, relationIdOf, shopToRemark } from './entry'

const BARGAIN = { source: 1, bargainId: '4', relationId: '5', bargainHallId: '6' }
const RELAY = { source: 6, groupPurchaseIds: ['2'], groupPurchaseHallId: '3', shoppingCarItemIds: ['2'] }

test.each([
  [{ prizeId: '8' }, '', { source: 8, prizeId: '8' }],
  [{ id: '7' }, '', { source: 1, shoppingGuideOrderId: '7' }],
  [{ scene: 'sf=x&id=9', id: '7' }, 'sayPos', { source: 1, shoppingGuideOrderId: '9' }],
  [{ scene: 'sf=sayPos&id=9' }, '', { source: 1, shoppingGuideOrderId: '9' }],
  [{ scene: 'id=9', sf: 'sayPos' }, '', { source: 1, shoppingGuideOrderId: '9' }],
  [{ scene: 'id=9' }, '', BARGAIN],
])('the query %o with the launch source "%s" opens %o', (query, launchSource, entry) => {
  expect(readEntry(query, BARGAIN, launchSource)).toEqual(entry)
})

test('each source names its goods in its own field', () => {
  expect([goodsFields(BARGAIN), relationIdOf(BARGAIN)]).toEqual([{ bargainId: '4' }, '5'])
  expect(goodsFields({ ...RELAY, type: 1 })).toHaveProperty('groupPurchaseIds')
  expect(goodsFields({ ...RELAY, type: 2 })).toEqual({
    shoppingCarItemIds: ['2'],
    groupPurchaseHallId: '3',
    distributionMode: 1,
  })
  expect(goodsFields(readEntry({}, {}))).toEqual({})
})

test('a remark is owed to every shop that sells goods which need one', () => {
  const shops = ['5205', '5001', '5205'].map((spuId, shopId) => ({
    shopId,
    spuList: [{ spuId, quantity: 1 }],
  }))
  const missing = (remarks: Record<number, string>) =>
    shopToRemark({ goodsIds: ['5205'] }, shops, remarks)?.shopId
  expect(missing({ 0: '一班', 1: '二班', 2: ' ' })).toBe(2)
  expect(missing({ 0: '一班', 2: '二班' })).toBeUndefined()
})
