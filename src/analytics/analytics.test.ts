import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, effectScope } from 'vue'
import { startConfig } from '@/config/start-settings'
import { getCurrentPages, navigateBack, navigateTo, reLaunch, topPage } from '@/platform/pages'
import { PAGE } from '@/platform/pages/hooks'
import { runHooks } from '@/platform/pages/stack'
import { removeSharerUserCode, saveSharerUserCode } from '@/store/sharer'
import { saveGuest, saveUser } from '@/store/user'
import { standAllPages } from '../../tests/pages'
import { useActivityStay } from './activity'
import { handleSenOrder, type CreatedOrder } from './orders'
import * as sdk from './sdk'
import { getCurrentTitle, pageNameStack } from './titles'
import { senGoods, senLogin, senTrack } from './track'

const events: { event: string; properties: Record<string, unknown> }[] = []
const named: unknown[] = []

beforeEach(() => {
  events.length = named.length = 0
  startConfig.isSen = true
  vi.spyOn(sdk, 'withSdk').mockImplementation((use) => {
    void use({
      track: async (event: never) => void events.push(event),
      login: async ({ id }: { id: unknown }) => void named.push(id),
    } as never)
  })
  standAllPages()
  removeSharerUserCode()
  reLaunch('/pages/home/index')
})

test('events carry what is known of the user', () => {
  senTrack('None', { is_login: 'own' })
  saveGuest()
  senTrack('Guest', { is_login: 'own' })
  saveUser({ id: 1, erpCid: 7, erpCustTypename: '金卡会员' })
  senTrack('Member', {})
  expect(events.map(({ properties }) => properties)).toEqual([
    { is_login: 'own' },
    { is_login: false, vip_card_level: undefined },
    { is_login: true, vip_card_level: '金卡会员' },
  ])
})

test('only members are named', () => {
  for (const user of [undefined, { id: 1 }, { id: 1, erpCid: 0 }, { id: 1, erpCid: 7 }]) senLogin(user)
  expect(named).toEqual(['7'])
})

test('goods events describe the goods, under what the caller says', () => {
  senGoods('Seen', { goods_sale: 1 }, { id: 5, name: '口红', inventoryState: '1', isPresale: 1, saleNum: 9 })
  expect(events[0].properties).toMatchObject({
    goods_id: 5,
    goods_status: '售罄',
    is_pre_sale: true,
    goods_brand_id: '',
    goods_sale: 1,
  })
})

test('pages are called by their title, and designed pages by their name', () => {
  const [home] = getCurrentPages()
  expect(getCurrentTitle()).toBe('微页面')
  pageNameStack.push(home, 1, '旧名')
  pageNameStack.push(home, 1, '冬日')
  expect(getCurrentTitle()).toBe('冬日')

  navigateTo('/pages/goods/goods-detail/index')
  expect(getCurrentTitle()).toBe('冬日 - 商品详情')
  expect(getCurrentTitle(1)).toBe('冬日')
  pageNameStack.pop(home)
  expect(getCurrentTitle()).toBe('商品详情')

  // Pages without a title, or below the first, go by the sharer's code. An empty title stays empty.
  saveSharerUserCode({ sharer_user_code: 'QH1' })
  expect(getCurrentTitle(2)).toBe('QH1')
  navigateTo('/pages/login/index')
  expect(getCurrentTitle()).toBe('QH1')
  navigateTo('/pages/message/list/index')
  expect(getCurrentTitle()).toBe('')
})

test('an activity begins a new stay whenever it shows, and reports each leaving once, under its own title', () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  navigateTo('/pages/bargain/bargain-list/index')
  const page = topPage.value!
  const scope = effectScope(true)
  createApp({})
    .provide(PAGE, page)
    .runWithContext(() =>
      scope.run(() => useActivityStay('砍价', () => ({ activity_id: 5 }), { beginOn: 'show' })),
    )
  vi.advanceTimersByTime(60_000)
  runHooks(page, 'show')
  vi.advanceTimersByTime(4900)
  navigateBack()
  scope.stop()
  vi.useRealTimers()
  const title = '砍价列表'
  expect(events).toMatchObject([
    {
      event: 'ActivityPageLeave',
      properties: { page_name: title, forward_source: title, activity_id: 5, stay_duration: 4 },
    },
  ])
})

const item = (spuId: string, skuId: string, detail?: string) => ({
  orderMainId: 'main',
  spuId,
  skuId,
  spuName: spuId,
  quantity: '2',
  salesPrice: '10.5',
  paymentPrice: 9,
  paymentPromotionsPrice: 0,
  paymentCouponPrice: 0,
  paymentCouponDetail: detail,
})

const order = (listOrderItem: CreatedOrder['listOrderItem']): CreatedOrder => ({
  id: 'order',
  deliveryWay: '2',
  salesPrice: '21',
  paymentPrice: '18',
  paymentPromotionsPrice: '0',
  paymentCouponPrice: '0',
  listOrderItem,
})

test('a created order is reported whole and item by item', () => {
  saveSharerUserCode({ source_module: '瀑布流' })
  handleSenOrder(order([item('a', '1', '{"7":1}'), item('a', '2', '{"7":1,"8":2}')]), 5, '33')
  expect(events.map(({ event }) => event)).toEqual(['SubmitOrder', 'SubmitOrderDetail', 'SubmitOrderDetail'])
  expect(events[0].properties).toMatchObject({
    online_order_source_module_list: ['瀑布流'],
    delivery_method: '上门自提',
    pay_method_list: [''],
    activity_id_list: ['33'],
    goods_id_number: 1,
    sku_id_number: 2,
    goods_amount: 4,
    goods_crossed_price: 21,
    coupon_id_number: 2,
  })
  expect(events[2].properties).toMatchObject({
    sku_id: '2',
    goods_amount: 2,
    goods_crossed_price: 10.5,
    coupon_id_list: ['7', '8'],
    is_flash_sale: true,
  })
})

test('nothing is sent of an order that is empty or damaged, nor while analytics is off', () => {
  handleSenOrder(order([]), 1)
  handleSenOrder(order([item('a', '1', '{broken')]), 1)
  startConfig.isSen = false
  handleSenOrder(order([item('a', '1')]), 1)
  senTrack('Off', {})
  senLogin({ id: 1, erpCid: 7 })
  expect([...events, ...named]).toEqual([])
})
