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
  expect.poll(() => nativeSide(page).calls(plugin, method))

test.each([
  [
    '专柜客服',
    'CapacitorWechat',
    'openCustomerServiceChat',
    { corpId: 'demo-corp', url: 'https://chat.qinghe.example/shops/301' },
  ],
  ['专柜电话', 'AppLauncher', 'openUrl', { url: 'tel:057188001301' }],
])('"%s" reaches the counter, and the back key closes only the sheet', async (way, plugin, method, call) => {
  const plugins = { CapacitorWechat: { initialize: () => ({}), openCustomerServiceChat: () => ({}) } }
  // The shop's record is late, and asked for again by the tap.
  const page = await open('goods-detail/index?id=5001', plugins, (phone) =>
    phone.route('**/shopinfo/301', () => {}, { times: 1 }),
  )
  await sees(page, '商品介绍')
  await tap(page, '客服')
  await tap(page, way)
  await calls(page, plugin, method).toMatchObject([call])

  await nativeSide(page).pressBack()
  await page.getByText('咨询商品及活动').waitFor({ state: 'hidden' })
  await arrives(page, 'id=5001')
})

test('on a dead line the group is reached in place of the counter', async () => {
  const page = await open('goods-detail/index?id=5001', {}, (phone) =>
    phone.route('**/shopinfo/301', () => {}),
  )
  await tap(page, '客服')
  await tap(page, '专柜电话')
  await calls(page, 'AppLauncher', 'openUrl').toHaveLength(1)
})

test('a purchase inside the selector is paid in the payment app', async () => {
  const page = await open('goods-detail/index?id=5016', { Alipay: { pay: () => ({ resultStatus: 9000 }) } })
  await tap(page, '立即购买')
  await sees(page, '实付')
  await page.getByRole('radio', { name: '支付宝支付' }).tap()
  await tap(page, '立即支付')
  await calls(page, 'Alipay', 'pay').toHaveLength(1)
  await arrives(page, '/pages/order/order-pay-result/index')
})

test('a minute on a goods page brings the coupon notice', async () => {
  const page = await open('goods-detail/index?id=5016', {}, withClock)
  await top(page).locator('h2').first().waitFor()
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

test('a search, its result, a share and the leaving of each page are reported once', async () => {
  const SDK = 'Sensorsdata-UniPlugin-App'
  const page = await shop.open('/pages/user/user-footprint/index', {
    signedIn: true,
    phone: { system: 'android', plugins: { [SDK]: { track: () => ({}) }, Share: { share: () => ({}) } } },
  })
  const phone = nativeSide(page)
  await top(page).locator('img').first().waitFor()
  await phone.openLink('yuexuan://pages/base/search/index')
  await top(page).locator('input').fill('口红')
  await tap(page, '搜索')
  await top(page).getByText('丝绒哑光口红 持久不沾杯').tap()
  await top(page).locator('[data-name*=分享]').first().tap()
  await page.getByText('分享给好友').tap()
  await page.getByText('分享给好友').waitFor({ state: 'hidden' })
  await phone.pressBack()
  await arrives(page, 'goods-list')
  await phone.pressBack()

  const search = { search_keyword: '口红', keyword_type: '自定义' }
  const goods = { goods_id: '5001', source_module: '商品单行列表' }
  await calls(page, SDK, 'track').toMatchObject([
    { event: 'SearchStart', properties: { ...search, search_keyword: '店铺id:;搜索内容:口红' } },
    { event: 'SearchResultClick', properties: { ...search, goods_id: '5001' } },
    { event: 'GoodsDetailPageView', properties: goods },
    { event: 'GoodsShareOrCollect', properties: { ...goods, click_content: '分享' } },
    { event: 'GoodsDetailPageLeave', properties: { ...goods, stay_duration: expect.any(Number) as number } },
    { event: 'SearchResultPageLeave', properties: search },
  ])
})
