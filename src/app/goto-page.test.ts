import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import * as track from '@/analytics/track'
import * as dialogs from '@/platform/dialogs'
import { getCurrentPages, topPage } from '@/platform/pages'
import { clearStorage, readStorage } from '@/platform/storage'
import { EventBus } from '@/store/event-bus'
import { globalData } from '@/store/global-data'
import { saveToken, saveUser } from '@/store/user'
import { useBackend } from '../../tests/backend'
import { eventually } from '../../tests/eventually'
import { standAllPages, standAtDepth } from '../../tests/pages'
import { gotoCategoryPage, gotoPage, openLink } from './goto-page'

vi.mock('@/platform/dialogs')

const GOODS = '/pages/goods/goods-detail/index'
const WEB = '/pages/public/webview/webview?url='
const encoded = encodeURIComponent('https://shop.example/pages/home/index?a=1&b=2')
const program = (link: object) => `mpUrl:${JSON.stringify(link)}`
const top = () => topPage.value!.fullPath

function signIn() {
  saveUser({ id: 5, erpCid: 7 })
  saveToken('token')
}

// The links that take a coupon load it on the first tap.
beforeAll(() => import('./coupon-links'))

beforeEach(() => {
  vi.clearAllMocks()
  vi.spyOn(track, 'senTrack').mockImplementation(() => {})
  standAllPages()
  standAtDepth(1)
  clearStorage()
  globalData.gdtVid = ''
})

test.each([
  [`${GOODS}?id=5`, `${GOODS}?id=5&source_module=${encodeURIComponent('热区组件')}`],
  [`customUrl:${GOODS}?id=5`, `${GOODS}?id=5`],
  ['customUrl:https://shop.example/pages/home/index?a=1&b=2', WEB + encoded],
  ['https://shop.example/pages/home/index?a=1&b=2', WEB + encoded],
  [program({ type: 1, pageUrl: '/pages/article/article-list/index' }), '/pages/article/article-list/index'],
  ['', '/pages/home/index'],
  ['customUrl:', '/pages/home/index'],
  ['mpUrl:', '/pages/home/index'],
  ['mpUrl:{"type":1,', '/pages/home/index'],
  ['mpUrl:null', '/pages/home/index'],
  ['/pages/nowhere/index', '/pages/home/index'],
  ['customUrl:javascript:alert(1)', '/pages/home/index'],
  ['customUrl:file:///etc/hosts', '/pages/home/index'],
])('%s opens %s', (link, opened) => {
  gotoPage(link)
  expect(top()).toBe(opened)
})

test('goods that an advert or a message opens do not count as coming from a designed page', () => {
  openLink(`${GOODS}?id=5`)
  expect(top()).toBe(`${GOODS}?id=5`)
})

test.each([
  ['/pages/third-tab/index?selectPoi=2&x=3', 'third-tab', '2'],
  ['customUrl:/pages/third-tab/index?selectPoi=a=b', 'third-tab', 'a=b'],
  [program({ type: '1', pageUrl: '/pages/shopping-cart/index?selectPoi=4' }), 'shopping-cart', '4'],
  ['/pages/second-tab/index?selectPoi', 'second-tab', undefined],
])('%s switches to its tab and leaves the parameter there', (link, tab, value) => {
  standAtDepth(8)
  gotoPage(link)
  expect(getCurrentPages().map(({ route }) => route)).toEqual([`pages/${tab}/index`])
  expect(readStorage('tab-selectPoi') ?? undefined).toBe(value)
})

test('a tab reads the parameter at once if the link stands on the tab itself', () => {
  gotoPage('/pages/third-tab/index')
  const shown = vi.fn()
  topPage.value!.hooks.show.add(shown)
  gotoPage('/pages/third-tab/index?selectPoi=2')
  expect(shown).toHaveBeenCalledTimes(1)
})

const PAGE = '/pages/article/article-list/index'
const WEB_LINK = 'customUrl:https://shop.example'
test.each([
  [PAGE, [5, 7, 8, 10]],
  [WEB_LINK, [6, 7, 10]],
  [program({ type: 1, pageUrl: PAGE }), [8, 10]],
])('%s replaces the page at depths %j', (link, replacing) => {
  for (let depth = 2; depth <= 10; depth++) {
    standAtDepth(depth)
    gotoPage(link)
    expect([depth, getCurrentPages().length]).toEqual([depth, replacing.includes(depth) ? depth : depth + 1])
  }
  standAtDepth(2)
  gotoPage(link, 2, { force: true })
  expect(getCurrentPages()).toHaveLength(2)
})

test('a category without a link of its own leads to the goods list', () => {
  gotoCategoryPage('')
  expect(top()).toBe('/pages/goods/goods-list/index')
  gotoCategoryPage(`${GOODS}?id=5`)
  expect(top()).toBe(`${GOODS}?id=5`)
})

test.each([
  ['api:receiveCoupon?type=1&id=88', ['领取成功']],
  ['api:receiveCoupon?type=1&id=none', ['请先配置优惠券链接']],
  ['api:receiveCoupon?type=1&id', ['请先配置优惠券链接']],
  ['api:receiveCoupon?id=88', []],
])('%s says %j', async (link, said) => {
  const sent = useBackend({ '/mallapi/couponuser': { code: '0', data: { id: 88 } } })
  gotoPage(link)
  await eventually(() => expect(vi.mocked(dialogs.showToast).mock.calls.map(([text]) => text)).toEqual(said))
  expect(sent.map(({ body }) => JSON.parse(body!).couponId)).toEqual(said[0] === '领取成功' ? ['88'] : [])
})

test('a store coupon that was taken leads to those of the shop on top, or the user’s; a refusal says why', async () => {
  const path = '/vrm-activity-api/rest'
  const sent = useBackend({ [path]: { code: 0, data: {} } })
  gotoPage('api:receiveOfflineCoupon?type=1&id=9')
  await eventually(() => expect(top()).toContain('/pages/login/index'))
  expect(sent).toEqual([])

  signIn()
  gotoPage('api:receiveOfflineCoupon?type=1&id=9')
  await eventually(() => expect(top()).toBe('/pages/coupon/coupon-user-list/index?navTabCur=1'))

  const shopCoupon = vi.fn()
  topPage.value!.methods.shopCoupon = shopCoupon
  gotoPage('api:receiveOfflineCoupon?type=1&id=9')
  await eventually(() => expect(shopCoupon).toHaveBeenCalled())

  useBackend({ [path]: { code: 90001, msg: '您有未支付的券订单' } })
  gotoPage('api:receiveOfflineCoupon?type=1&id=9')
  await eventually(() =>
    expect(dialogs.showModal).toHaveBeenCalledWith(
      expect.objectContaining({ content: '您有未支付的券订单' }),
    ),
  )
  expect(shopCoupon).toHaveBeenCalledTimes(1)
})

test('a coupon is asked for once at a time, and without a response the store is asked what came of it', async () => {
  let respond!: (response: object) => void
  const sent = useBackend({ '/mallapi/couponuser': () => new Promise((resolve) => (respond = resolve)) })
  const link = 'api:receiveCoupon?type=1&id=88'
  for (let tap = 0; tap < 2; tap++) gotoPage(link)
  await eventually(() => expect(sent).toHaveLength(1))
  respond({ code: 0, data: { id: 88 } })
  await eventually(() => expect(dialogs.showToast).toHaveBeenCalledTimes(1))
  expect(sent).toHaveLength(1)

  const copy = { couponId: 88, status: '0' }
  useBackend({
    '/mallapi/couponuser': new Error('offline'),
    '/mallapi/couponinfo/88': { code: 0, data: { id: 88, couponUser: copy } },
  })
  gotoPage(link)
  await eventually(() => expect(dialogs.showToast).toHaveBeenCalledTimes(2))
  expect(dialogs.showToast).toHaveBeenLastCalledWith('领取成功', { icon: 'success' })
})

test('where the store can not tell, the user is led to the coupon list', async () => {
  signIn()
  vi.mocked(dialogs.showModal).mockResolvedValue(true)
  useBackend({ '/vrm-activity-api/rest': new Error('offline') })
  gotoPage('api:receiveOfflineCoupon?type=1&id=9')
  await eventually(() => expect(top()).toBe('/pages/coupon/coupon-user-list/index?navTabCur=1'))
})

test('the business circle signs a guest in and binds a member', async () => {
  const sent = useBackend()
  const link = program({ type: 1, pageUrl: 'plugin://business-circle-plugin/index?mch_id=' })
  gotoPage(link)
  expect(dialogs.showToast).toHaveBeenCalledWith('请给链接添加商户号')
  expect(top()).toBe('/pages/login/index?fromChannel=SMART&&reUrl=business-circle-plugin')

  standAtDepth(1)
  signIn()
  gotoPage(link)
  await eventually(() => expect(sent.map(({ query }) => query)).toEqual([{ channelId: 'SMART' }]))
  expect(top()).toBe('/pages/home/index')
})

test('a live show that an advert led to is reported, and the dialog link only sends its event', async () => {
  const sent = useBackend()
  const pageUrl = 'plugin-private:///pages/live-player-plugin?room_id=1'
  gotoPage(program({ type: 3, pageUrl }))
  expect(dialogs.showToast).not.toHaveBeenCalled()
  globalData.gdtVid = 'ad'
  // The shop's mini program shows it, which no browser can open.
  gotoPage(program({ type: 1, pageUrl }))
  expect(dialogs.showToast).toHaveBeenCalledWith('请在手机APP中打开')
  await eventually(() =>
    expect(sent.map(({ query }) => query)).toEqual([{ action: 'LIVE_STREAM', clickId: 'ad' }]),
  )

  const listener = vi.fn()
  EventBus.on('dialog:showNortheastActivity', listener)
  gotoPage('dialog:showNortheastActivity')
  expect(listener).toHaveBeenCalledTimes(1)
})
