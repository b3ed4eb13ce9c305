import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { passTime, withClock } from '../../../tests/clock'
import { nativeSide, type Phone } from '../../../tests/native'
import { useShop } from '../../../tests/shop'
import { arrives, sees, tap, top } from '../../../tests/steps'

const shop = useShop()

const open = (url: string, plugins: Phone['plugins'] = {}, before?: (page: Page) => unknown) =>
  shop.open(`/pages/goods/${url}`, { signedIn: true, phone: { system: 'android', plugins }, before })
const calls = (page: Page, plugin: string, method: string) =>
  expect.poll(() => nativeSide(page).calls(plugin, method), { timeout: 15_000 })

test.each([
  ['专柜客服', 'CapacitorWechat', 'openCustomerServiceChat', { corpId: 'test-corp' }],
  ['专柜电话', 'AppLauncher', 'openUrl', { url: expect.stringMatching(/^tel:\d+$/) as string }],
])('"%s" reaches the counter, and the back key closes only the sheet', async (way, plugin, method, call) => {
  const page = await open('goods-detail/index?id=5001', {
    CapacitorWechat: { initialize: () => ({}), openCustomerServiceChat: () => ({}) },
  })
  await sees(page, '商品介绍')
  await tap(page, '客服')
  await tap(page, way)
  await calls(page, plugin, method).toMatchObject([call])

  await nativeSide(page).pressBack()
  await page.getByText('咨询商品及活动').waitFor({ state: 'hidden' })
  await arrives(page, 'id=5001')
})

test('a purchase inside the selector is paid in the payment app', async () => {
  const page = await open('goods-detail/index?id=5016', { Alipay: { pay: () => ({ resultStatus: 9000 }) } })
  await tap(page, '立即购买')
  await sees(page, '实付')
  await page.getByRole('radio', { name: '支付宝支付' }).tap()
  await page.locator('.selector #wxTemplate').tap()
  await calls(page, 'Alipay', 'pay').toHaveLength(1)
  await arrives(page, '/pages/order/order-pay-result/index')
})

test('a minute on a goods page brings the coupon notice', async () => {
  const page = await open('goods-detail/index?id=5016', {}, withClock)
  await top(page).locator('h1').waitFor()
  const asked = page.waitForRequest(/scenefeed\/pop.+triggerType=3/)
  await passTime(page, 60_000)
  await asked
})

test('the camera asks for its permission, and its photo is searched with', async () => {
  let allow = () => {}
  const page = await open('goods-category/index', {
    Camera: {
      checkPermissions: () => ({ camera: 'prompt' }),
      requestPermissions: () => new Promise((resolve) => (allow = () => resolve({ camera: 'granted' }))),
      getPhoto: () => ({ webPath: '/pictures/orders/member-group.png' }),
    },
  })
  await tap(page, '拍照搜索')
  await tap(page, '拍摄')
  await sees(page, '拍照需要授权相机权限')
  await calls(page, 'Camera', 'requestPermissions').toHaveLength(1)
  allow()
  await sees(page, '件相似商品')
})
