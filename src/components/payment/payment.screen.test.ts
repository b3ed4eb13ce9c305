import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { apiIdle } from '../../../tests/clock'
import { useShop } from '../../../tests/shop'
import { follow, hold, sees, seesCashier } from '../../../tests/steps'

const shop = useShop()

const open = (query: string) => shop.open(`/workshop/payment?${query}`, { signedIn: true })
const tap = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).tap()
const address = (page: Page) => decodeURIComponent(new URL(page.url()).hash)

test('in a browser a sheet of our own takes the payment, and only it marks the order paid', async () => {
  const page = await open('order=9001')
  await tap(page, /立即支付/)
  const sheet = page.getByRole('dialog', { name: '微信支付' })
  // The store names the price, whatever the app says.
  await sheet.getByText('¥228.90').waitFor()
  await tap(page, '取消支付')
  await expect.poll(() => address(page)).toBe('#/pages/order/order-list/index?status=0&orderType=0')

  const again = await open('order=9001')
  await tap(again, /立即支付/)
  await tap(again, '确认支付')
  await expect
    .poll(() => address(again))
    .toBe('#/pages/order/order-pay-result/index?paymentPrice=99.90&orderMainId=M9001&paymentType=1')

  const paid = await open('order=9001')
  await tap(paid, /立即支付/)
  await paid.getByText('订单已支付').waitFor()
})

test('the buyer hears of rewards that the store gives once it knows of the payment', async () => {
  const target = 'order 9303'
  const paying = { at: Date.now(), phase: 'paying', note: { targets: [target], isTold: true } }
  let release!: () => void
  let questions = 0
  const page = await shop.open('/pages/order/order-pay-result/index?orderMainId=M9303', {
    signedIn: true,
    async before(phone) {
      release = await hold(phone, '**/orderinfo/9303*')
      await phone.route('**/giveUserRecord/*', (route) =>
        questions++ ? route.fallback() : route.fulfill({ json: { code: 0, data: [] } }),
      )
      await phone.addInitScript(
        (steps) => localStorage.setItem('shop.stepsOnTheirWay', steps),
        JSON.stringify({ [target]: paying }),
      )
    },
  })
  await expect.poll(() => questions).toBe(1)
  release()
  await sees(page, '获得支付奖励')
})

test('the rewards of an earlier purchase are not asked for while the next one is paid', async () => {
  let questions = 0
  const page = await shop.open('/pages/order/order-pay-result/index?orderMainId=M9303', {
    signedIn: true,
    before: (phone) =>
      phone.route('**/giveUserRecord/*', (route) =>
        questions++ ? route.abort() : route.fulfill({ json: { code: 0, data: [] } }),
      ),
  })
  await expect.poll(() => questions).toBe(1)
  await follow(page, '/pages/goods/goods-detail/index?id=5016')
  await tap(page, '立即购买')
  await tap(page, '立即支付')
  await seesCashier(page)
  await apiIdle(page)
  expect(questions).toBe(1)
})

test('a payment that fails says so, and the back key cancels', async () => {
  const page = await open('order=9002&business=PARK')
  await page.getByRole('radio', { name: '支付宝支付' }).tap()
  await tap(page, /立即支付/)
  await page.getByRole('dialog', { name: '支付宝支付' }).getByText('停车缴费').waitFor()
  await tap(page, '支付失败')
  await page.getByText('支付未成功').waitFor()
  await tap(page, '确定')
  await expect.poll(() => address(page)).toBe('#/pages/parkinglot/fast-fee/fast-fee')

  const left = await shop.open('/workshop/index', { signedIn: true })
  await tap(left, 'payment')
  await tap(left, /立即支付/)
  await left.getByRole('dialog', { name: '微信支付' }).getByText('¥').waitFor()
  await left.goBack()
  await expect.poll(() => address(left)).toBe('#/pages/order/order-list/index?status=0&orderType=0')
})

test('taps are ignored while the request runs, until the back key leaves the page', async () => {
  const page = await shop.open('/workshop/index', { signedIn: true })
  await page.route('**/payOrder-zt', () => {})
  await tap(page, 'payment')
  const bar = (await page.getByRole('button', { name: '返回' }).last().boundingBox())!
  await tap(page, /立即支付/)
  await page.getByText('加载中').waitFor()
  await page.touchscreen.tap(bar.x + bar.width / 2, bar.y + bar.height / 2)
  expect(await page.locator('.on-top[inert]').count()).toBe(1)
  expect(address(page)).toContain('/workshop/payment')
  await page.goBack()
  await expect.poll(() => page.locator('.on-top[inert]').count()).toBe(0)
})

test('the back key closes the transfer sheet without reloading the app', async () => {
  const page = await shop.open('/workshop/index', { signedIn: true })
  await page.evaluate(() => (document.body.dataset.loaded = 'once'))
  await tap(page, 'payment')
  await page.getByRole('radio', { name: /对公转账/ }).tap()
  await tap(page, /立即支付/)
  await page.getByText('订单收款账号').waitFor()
  await page.goBack()
  await expect.poll(() => address(page)).toContain('/pages/order/order-list/index')
  await page.goBack()
  await expect.poll(() => address(page)).toContain('/workshop/index')
  expect(await page.evaluate(() => document.body.dataset.loaded)).toBe('once')
})
