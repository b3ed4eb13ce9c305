import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { passTime, withClock } from '../../../tests/clock'
import { nativeSide, type Phone } from '../../../tests/native'
import { useShop } from '../../../tests/shop'
import { arrives, sees, tap, top } from '../../../tests/steps'

const shop = useShop()

const SHOP_CHAT = { corpId: 'demo-corp', url: 'https://chat.qinghe.example/shops/301' }
const PLATFORM_CHAT = { corpId: 'demo-corp', url: 'https://chat.qinghe.example/service' }

const chatApp = (openCustomerServiceChat = () => ({})) => ({
  CapacitorWechat: { initialize: () => ({}), openCustomerServiceChat },
})
const open = (url: string, plugins: Phone['plugins'], before?: (page: Page) => unknown) =>
  shop.open(`/pages/order/${url}`, { signedIn: true, phone: { system: 'android', plugins }, before })
const calls = (page: Page, plugin: string, method: string) =>
  expect.poll(() => nativeSide(page).calls(plugin, method))
const chats = (page: Page) => calls(page, 'CapacitorWechat', 'openCustomerServiceChat')

test("a reminder leads to the shop's own chat, else to the platform's; the back key closes it", async () => {
  const page = await open('order-list/index?status=1', chatApp())
  for (const index of [0, 1]) {
    await top(page).locator(`[data-index="${index}"] #btn-order-remindShipping`).tap()
    await page.locator('#btn-reminder-connect').tap()
    await chats(page).toEqual([SHOP_CHAT, PLATFORM_CHAT].slice(0, index + 1))
    await nativeSide(page).pressBack()
    await page.getByText('已发出提醒').waitFor({ state: 'hidden' })
  }
})

test("a chat that can't be opened dials the hotline, and the guide's row dials the guide", async () => {
  const page = await open(
    'order-detail/index?id=9311',
    chatApp(() => {
      throw new Error('not installed')
    }),
  )
  await tap(page, '139-0013-9001')
  await tap(page, '客服')
  await calls(page, 'AppLauncher', 'openUrl').toEqual([{ url: 'tel:13900139001' }, { url: 'tel:4000000000' }])
})

test("the refund page waits for the shop's link, and opens one chat for two taps", async () => {
  let release = () => {}
  const released = new Promise<void>((resolve) => (release = resolve))
  const page = await open('order-refunds/form/index?orderItemId=930501', chatApp(), (page) =>
    page.route(/shopinfo/, (route) => released.then(() => route.fallback())),
  )
  await page.locator('#connect-order').dispatchEvent('click')
  await page.locator('#connect-order').dispatchEvent('click')
  release()
  await chats(page).toEqual([SHOP_CHAT])
})

test('a merged payment keeps its orders while one of them runs out in the payment app', async () => {
  let finish = () => {}
  const pay = () => new Promise((resolve) => (finish = () => resolve({ resultStatus: 9000 })))
  const page = await open('order-list/index?status=0', { Alipay: { pay } }, withClock)
  for (const name of ['明前龙井', '丹东草莓'])
    await top(page).locator('.frame', { hasText: name }).getByRole('checkbox').tap()
  await tap(page, '合并付款')
  await page.getByRole('radio', { name: '支付宝支付' }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '立即支付' }).tap()
  await calls(page, 'Alipay', 'pay').toHaveLength(1)

  await passTime(page, 61_000)
  await page.getByText('交易关闭').waitFor()
  expect(await page.locator('.on-top[inert]').count()).toBe(1)
  finish()
  await arrives(page, '/pages/order/order-pay-result/index?paymentPrice=336.00')
  await sees(page, '支付成功')
})

test('a pay sheet outlives a list that has reloaded without its order, until that is paid', async () => {
  const page = await open('order-list/index?status=0', {})
  const reload = async () => {
    await nativeSide(page).toBackground()
    const response = page.waitForResponse('**/orderinfo/9001')
    await nativeSide(page).toFront()
    await response
  }
  await top(page).locator('.frame', { hasText: '打印机' }).waitFor()
  const { orders, members } = shop.store.state
  const paid = orders.get(members.first, '9001')
  await page.route('**/orderinfo/page*', async (route) => {
    const response = await route.fetch()
    const { data, ...rest } = await response.json()
    const records = data.records.filter(({ id }: { id: unknown }) => String(id) !== '9001')
    await route.fulfill({ json: { ...rest, data: { ...data, records } } })
  })
  await top(page)
    .locator('.frame', { hasText: paid.listOrderItem![0].spuName })
    .getByRole('button', { name: '立即支付' })
    .tap()
  await sees(page, '微信支付')
  await reload()
  await top(page)
    .locator('.frame', { hasText: paid.listOrderItem![0].spuName })
    .waitFor({ state: 'detached' })
  await sees(page, '微信支付')

  await page.route('**/orderinfo/9001', async (route) => {
    const response = await route.fetch()
    const { data, ...rest } = await response.json()
    await route.fulfill({ json: { ...rest, data: { ...data, isPay: '1', status: '1' } } })
  })
  await reload()
  await page.getByText('微信支付').waitFor({ state: 'hidden' })
})
