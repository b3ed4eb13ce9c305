import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { withClock } from '../../../../tests/clock'
import { nativeSide } from '../../../../tests/native'
import { watchQueries } from '../../../../tests/phone'
import { useShop } from '../../../../tests/shop'
import { arrives, cancelPayment, confirm, pay, sees, tap, top, watchBodies } from '../../../../tests/steps'

const shop = useShop()

const LIST = '/pages/order/order-list/index'
const open = (query: string, before?: (page: Page) => unknown) =>
  shop.open(`/pages/order/order-detail/index?${query}`, { signedIn: true, before })

test('a payment that is given up leads to the unpaid orders; a second try pays with Alipay', async () => {
  const page = await open('id=9003')
  await tap(page, '立即付款')
  await tap(page, '立即支付')
  await cancelPayment(page)
  await arrives(page, `${LIST}?status=0&orderType=0`)

  const payments = watchBodies(page, '/payOrder-zt')
  await top(page).getByText('明前龙井').tap()
  await tap(page, '立即付款')
  await page.getByRole('radio', { name: '支付宝支付' }).tap()
  await tap(page, '立即支付')
  await pay(page)
  await arrives(page, 'order-pay-result/index?paymentPrice=268.00&orderMainId=M9003')
  expect(payments).toEqual([
    { listOrderInfo: [expect.objectContaining({ id: '900301' })], paymentType: 1, paymentWay: 'ALI_APP' },
  ])
})

test('`callPay` shows the transfer sheet of an unpaid order, and starts nothing for a paid one', async () => {
  await sees(await open('id=9302&callPay=1'), '订单收款账号')

  const paid = await open('id=9303&callPay=1', withClock)
  const payments = watchBodies(paid, '/payOrder-zt')
  await sees(paid, '待发货')
  await paid.clock.runFor(5000)
  await tap(paid, '客服')
  await confirm(paid, '请拨打')
  expect(payments).toEqual([])
})

test('the end of the count-down reloads the order once, even when no time is left in the response', async () => {
  const times = [5, 0]
  const page = await open('id=9001', async (page) => {
    await withClock(page)
    await page.route('**/orderinfo/9001', async (route) => {
      const json = await (await route.fetch()).json()
      await route.fulfill({ json: { ...json, data: { ...json.data, outTime: times.shift() } } })
    })
  })
  await sees(page, '内付款，超时订单将自动取消')
  await page.clock.runFor(8000)
  await page.getByText('内付款').waitFor({ state: 'detached' })
  const reloads = watchQueries(page, '/orderinfo/9001')
  await page.clock.runFor(10_000)
  expect(reloads).toEqual([])
})

test('follows the parcel, copies the number, previews the code and confirms the receipt', async () => {
  const page = await open(`q=${encodeURIComponent('https://qinghe.example/order?id=9310')}`)
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await page.locator('#search-order-logistics').tap()
  await sees(page, '商家已发货，等待快递员揽收')
  await page.goBack()

  await tap(page, '复制')
  await page.getByText('复制成功').waitFor()
  expect(await page.evaluate(() => navigator.clipboard.readText())).toMatch(/^\d+9310$/)
  await tap(page, '会员群二维码')
  await page.getByRole('dialog', { name: '图片预览' }).locator('img').first().tap()

  await tap(page, '确认收货')
  await confirm(page, '是否确认收货吗？')
  await tap(page, '评价')
  await arrives(page, '/pages/appraises/form/index?orderId=9310')
})

test('the order of a won prize, which the prize’s id opens, shows what its buttons have changed', async () => {
  const page = await open('id=7202', (phone) =>
    phone.route('**/orderinfo/7202*', async (route) =>
      route.fulfill({ response: await route.fetch({ url: route.request().url().replace('7202', '9312') }) }),
    ),
  )
  await tap(page, '确认收货')
  await confirm(page, '是否确认收货吗？')
  await top(page).getByRole('button', { name: '确认收货' }).waitFor({ state: 'detached' })
})

test('an e-card has no state, and another buyer gets no actions', async () => {
  const card = await open('id=9308')
  await sees(card, '自动发货')
  expect(await card.getByText('待发货').count()).toBe(0)

  const other = await open('id=9330')
  await sees(other, '彩虹软骨风筝')
  expect(await other.locator('[role=checkbox], #refund-apply, .bottom-bar').count()).toBe(0)
})

test('a long after-sale state stays inside its card', async () => {
  const page = await shop.open('/pages/order/order-detail/index?id=9312', {
    signedIn: true,
    width: 320,
    before: (tab) =>
      tab.route('**/orderinfo/9312*', async (route) => {
        const text = await (await route.fetch()).text()
        const statusDesc = '"statusDesc":"商家已同意退货，等待买家寄回商品"'
        await route.fulfill({ json: JSON.parse(text.replaceAll(/"statusDesc":"[^"]*"/g, statusDesc)) })
      }),
  })
  const state = (await page.locator('#refund-detail').boundingBox())!
  const item = (await page.locator('.detail-item', { has: page.locator('#refund-detail') }).boundingBox())!
  expect(state.x + state.width).toBeLessThanOrEqual(item.x + item.width + 1)
})

test('an unknown order, a missing id and a deletion with no page below all lead to the list', async () => {
  await arrives(await open('id=404'), LIST)
  await arrives(await open(''), LIST)
  const page = await open('id=9316')
  await tap(page, '删除订单')
  await confirm(page, '确认删除该订单吗？')
  await arrives(page, LIST)
})

test('on a phone the number is dialled without its dash, and a long press offers to save the group code', async () => {
  const page = await shop.open('/pages/order/order-detail/index?id=9305', {
    signedIn: true,
    phone: { system: 'android' },
  })
  await page.locator('#orderLogistics-telNum').tap()
  await expect
    .poll(() => nativeSide(page).calls('AppLauncher', 'openUrl'))
    .toEqual([{ url: 'tel:057188886666' }])

  await page.getByLabel('会员群二维码').dispatchEvent('pointerdown')
  await page.getByText('保存图片').waitFor()
})

test('the shop row and an item lead to their own pages', async () => {
  const page = await open('id=9303')
  await top(page).locator('#shop-detail').tap()
  await arrives(page, '/pages/shop/shop-detail/index?id=301')
  await page.goBack()
  await top(page).locator('.detail-item .picture').tap()
  await arrives(page, '/pages/goods/goods-detail/index?id=5002')
  await sees(page, '加入购物车')
})
