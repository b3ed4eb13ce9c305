import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { nativeSide } from '../../../tests/native'
import { at, drag } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import { arrives, confirm, hold, sees, tap, top, watchMethod } from '../../../tests/steps'

const shop = useShop()

const ORDERS = '/pages/coupon/coupon-nopay-list/index'

const open = (url: string, pay: () => unknown = () => ({}), system: 'android' | 'ios' = 'android') =>
  shop.open(url, { signedIn: true, phone: { system, plugins: { Alipay: { pay } } } })
const payments = (page: Page) => nativeSide(page).calls('Alipay', 'pay').length

/** Opens the pay panel of an unpaid coupon order, and confirms it. */
async function payCoupon(page: Page, button: string) {
  await tap(page, button)
  await page.getByRole('radio', { name: '支付宝支付' }).tap()
  await tap(page, '确定')
}

test('a payment that was backed out of does not start, and the panel pays again at once', async () => {
  const page = await open(ORDERS, () => ({ resultStatus: 6001 }))
  const respond = await hold(page, '**/payOrder-zt')
  await payCoupon(page, '去支付')
  await page.locator('.on-top[inert]').waitFor()
  await nativeSide(page).pressBack()
  await page.getByText('确认支付').waitFor({ state: 'hidden' })

  await payCoupon(page, '去支付')
  await page.locator('.on-top[inert]').waitFor()
  respond()
  await page.getByText('支付失败').waitFor()
  expect(payments(page)).toBe(1)
})

test('where the chosen way to pay is not to be had, the panel says so', async () => {
  const page = await open(ORDERS)
  await tap(page, '去支付')
  await page.getByRole('radio', { name: '微信支付' }).tap()
  await tap(page, '确定')
  await page.getByText('当前版本不支持微信支付').waitFor()
})

test("a plug-in's own reason, which is in English, stays unsaid", async () => {
  const page = await open(ORDERS, () => {
    throw new Error('Failed to send the request')
  })
  await payCoupon(page, '去支付')
  await page.getByText('支付失败').waitFor()
})

test('an uncertain payment is not called failed, and the order is read again', async () => {
  const page = await open(ORDERS, () => ({ resultStatus: 8000 }))
  await payCoupon(page, '去支付')
  await page.getByText('不要重复支付').waitFor()
  const reads = watchMethod(page, 'exec.getorderdetail')
  await confirm(page, '不要重复支付')
  await page.getByText('确认支付').waitFor({ state: 'hidden' })
  await sees(page, '支付结果确认中')
  await expect.poll(() => reads.length).toBeGreaterThan(0)
  expect(await page.getByText('支付失败').count()).toBe(0)
})

test('a success that comes after its page was left shows, and the list on screen loads again', async () => {
  let finish = () => {}
  const page = await open(
    ORDERS,
    () => new Promise((resolve) => (finish = () => resolve({ resultStatus: 9000 }))),
  )
  await top(page).getByRole('heading', { level: 3 }).first().tap()
  await arrives(page, 'nopay-details')
  await payCoupon(page, '支付')
  await expect.poll(() => payments(page)).toBe(1)
  await nativeSide(page).toBackground()
  await nativeSide(page).toFront()
  await nativeSide(page).pressBack()
  await nativeSide(page).pressBack()
  await arrives(page, ORDERS)
  await top(page).getByRole('button', { name: '去支付' }).first().waitFor()

  const lists = watchMethod(page, 'exec.getorderlist')
  finish()
  await page.getByText('支付成功').waitFor()
  await expect.poll(() => lists.length).toBeGreaterThan(0)
})

test('a success that comes under the page of a link is told there, and its result waits below', async () => {
  let finish = () => {}
  const page = await open(
    '/pages/order/order-list/index?status=0',
    () => new Promise((resolve) => (finish = () => resolve({ resultStatus: 9000 }))),
  )
  await top(page).locator('.frame').getByRole('button', { name: '立即支付' }).first().tap()
  await page.getByRole('radio', { name: '支付宝支付' }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '立即支付' }).tap()
  await expect.poll(() => payments(page)).toBe(1)
  await nativeSide(page).openLink('yuexuan://pages/article/article-list/index')
  await arrives(page, 'article-list')
  finish()
  await page.locator('#overlays').getByText('支付成功').waitFor()
  await nativeSide(page).pressBack()
  await arrives(page, 'order-pay-result')
})

test('an iPhone leaves a payment without a response by the swipe from the edge, or by a link', async () => {
  const page = await open('/pages/order/order-list/index?status=0', undefined, 'ios')
  await hold(page, '**/payOrder-zt')
  await top(page).locator('.frame').first().tap()
  await arrives(page, 'order-detail')
  await tap(page, '立即付款')
  await page.getByRole('dialog').getByRole('button', { name: '立即支付' }).tap()
  await page.locator('.on-top[inert]').waitFor()

  await nativeSide(page).openLink('yuexuan://pages/article/article-list/index')
  await arrives(page, 'article-list')
  expect(await page.locator('.on-top[inert]').count()).toBe(0)
  await drag(page, [5, 400], [300, 0])
  await arrives(page, 'order-detail')
  await page.locator('.on-top[inert]').waitFor()

  await drag(page, [5, 400], [300, 0])
  await top(page).getByRole('dialog').waitFor({ state: 'hidden' })
  await drag(page, [5, 400], [300, 0])
  await expect.poll(() => at(page)).toContain('order-list')
})

test('only the buyer closes the account for a transfer', async () => {
  const page = await open('/pages/pay/index?id=9302')
  await tap(page, /立即付款/)
  await sees(page, '订单收款账号')
  await page.route(/orderinfo\/9302/, async (route) => {
    const response = await route.fetch()
    const { data, ...rest } = await response.json()
    await route.fulfill({ json: { ...rest, data: { ...data, isPay: '1', status: '1' } } })
  })
  await nativeSide(page).toBackground()
  await nativeSide(page).toFront()
  await top(page)
    .getByRole('button', { name: /立即付款/ })
    .waitFor({ state: 'detached' })
  await sees(page, '订单收款账号')
  await nativeSide(page).pressBack()
  await arrives(page, 'order-list')
})
