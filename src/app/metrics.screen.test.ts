import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { useShop } from '../../tests/shop'
import { arrives, follow, tap, tapText, top } from '../../tests/steps'

const shop = useShop()
const signedIn = true

/** Turns the phone, and waits until the page is laid out for it. */
async function turn(page: Page) {
  const { width, height } = page.viewportSize()!
  await page.setViewportSize({ width: height, height: width })
  const bar = top(page).locator('[data-bar]')
  await expect.poll(() => bar.evaluate((element) => element.clientWidth)).toBe(height)
}

test('a purchase goes on when the phone is turned, and is paid once', async () => {
  const { carts, members, orders } = shop.store.state
  const ordersBefore = orders.of(members.first).length
  carts.add(members.first, '501601')
  const page = await shop.open('/pages/shopping-cart/index', { signedIn })
  await top(page).getByRole('checkbox', { name: /篮球/ }).tap()
  await turn(page)
  await tap(page, /^(领券)?结算$/)
  await tapText(page, '柳浪小区')
  await tapText(page, '梧桐里')
  await arrives(page, 'order-confirm')
  await top(page).getByLabel('备注').fill('请放前台')
  await turn(page)
  await tap(page, '提交订单')
  const pay = page.getByRole('button', { name: '确认支付' })
  await pay.waitFor()
  await turn(page)
  await pay.tap()
  await arrives(page, 'order-pay-result')
  const [order, ...others] = orders.of(members.first)
  expect(others).toHaveLength(ordersBefore)
  expect(order).toMatchObject({ isPay: '1', userMessage: '请放前台' })
  expect(JSON.stringify(order)).toContain('梧桐里')
})

test('a picture can be looked at in landscape, over a form that keeps its text and its way back', async () => {
  const page = await shop.open('/pages/goods/goods-detail/index?id=5016', { signedIn })
  await follow(page, '/pages/user/user-address/form/index')
  const field = top(page).getByPlaceholder('请输入街道、楼牌号等')
  await field.fill('梧桐街 250 号')
  await turn(page)
  expect(await field.inputValue()).toBe('梧桐街 250 号')
  await tap(page, '返回')
  await arrives(page, 'goods-detail')

  await top(page).locator('.carousel img').first().tap()
  const preview = page.getByRole('dialog', { name: '图片预览' })
  await preview.waitFor()
  await turn(page)
  await preview.getByRole('button', { name: '关闭' }).tap()
  await preview.waitFor({ state: 'detached' })
})
