import { expect, test, vi } from 'vitest'
import { maskSecrets } from '@/utils/secrets'
import { afterTap, filterFields, type Arrangement, type Control } from './gift-card/filters'
import { viewOf } from './give/receive/view'
import { queriedActivations, scannedActivation } from './new-card/activation'
import { readPayment } from './pay-notices'

vi.mock('@/platform/system', async (original) => ({
  ...(await original<object>()),
  ownOrigin: () => 'https://shop.example',
}))

const LINK = 'https://shop.example/cfshop-h5/ma/giftCardActivation'

test.each<[Control[], object]>([
  [['price'], { columns: 'price_down', sortType: 1 }],
  [['price', 'price'], { columns: 'price_down', sortType: '0' }],
  [['price', 'price', 'price'], {}],
  [['price', 'price', 'sales'], { columns: 'sale_num', sortType: '0' }],
  [['sales', 'sales'], { columns: 'sale_num', sortType: 1 }],
  [['price', 'stock'], { ifAvailable: '0' }],
  [['stock', 'stock'], {}],
])('the taps %j ask for %j', (taps, fields) => {
  const arrangement = taps.reduce<Arrangement>(afterTap, '')
  expect(filterFields(0, arrangement)).toEqual(fields)
  expect(filterFields(2, arrangement)).toEqual({ ...fields, type: 2 })
})

test.each([
  [{}, []],
  [{ q: `${LINK}?id=7&shopid=12` }, ['7@12']],
  [{ q: `${LINK}?id=7&shopid=12`, id: '7' }, ['7@12']],
  [{ q: `${LINK}?id=7&shopid=12`, id: '8' }, ['7@12', '8@']],
  [{ q: `${LINK}?id=7&shopid=x` }, ['7@']],
  [{ q: `${LINK}?id=abc` }, []],
  [{ id: 'abc', shopid: '3' }, ['abc@3']],
])('the query %j binds %j', (query, bound) => {
  const activations = queriedActivations(query as Record<string, string>)
  expect(activations.map(({ id, shopid }) => `${id}@${shopid}`)).toEqual(bound)
})

test('a scan counts only as an activation link of our own site', () => {
  expect(scannedActivation(`${LINK}?id%3D7%26shopid%3D12`)).toEqual({ id: '7', shopid: '12' })
  expect(scannedActivation('https://other.example/cfshop-h5/ma/giftCardActivation?id=7')).toBeUndefined()
  expect(scannedActivation('6900000050019')).toBeUndefined()
})

test('error records keep no activation id', () => {
  const bindPage = '/pages/gift/new-card/index?shopid=12&id=660001'
  const login = `/pages/login/index?reUrl=${encodeURIComponent(bindPage)}`
  const record = JSON.stringify(
    maskSecrets([
      { route: 'pages/gift/new-card/index', options: { id: '660001', q: `${LINK}?id=660001` } },
      { route: 'pages/login/index', options: { reUrl: bindPage } },
      { params: { url: `${LINK}?id=660001&shopid=12` }, message: login },
      { route: 'pages/micro-page/index', options: { id: '2701' } },
    ]),
  )
  expect(record).not.toContain('660001')
  expect(record).toContain('2701')
})

test.each([undefined, '', '{"amount":', '{}', '[]', '"paid"'])('the notice %j is no payment', (content) => {
  expect(readPayment(content)).toBeUndefined()
})

test.each([
  ['0', '1', { role: 'giver', statusText: '取消转赠', picture: 'gift/unclaimed-status.png' }],
  [0, 3, { role: 'receiver', asks: true, isOpened: true }],
  ['1', '2', { role: 'receiver', isOpened: true, statusText: '已领取' }],
  ['2', '2', { role: 'receiver', statusText: '已拒绝', picture: 'gift/refuse-img.png' }],
  ['1', '3', { role: 'late', notice: '您来晚了，该链接已失效！', picture: 'gift/unclaimed.png' }],
  ['9', '2', { role: 'receiver' }],
])('a transfer of status %j, seen by viewer %j', (status, userStatus, view) => {
  expect(viewOf({ id: 1, status, userStatus })).toEqual(view)
})
