import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { endpointOf, type Trouble } from '@demo/line'
import { apiIdle } from '../../tests/clock'
import { couponPage, held } from '../../tests/coupons'
import { useShop } from '../../tests/shop'
import { arrives, confirm, follow, hold, sees, signIn, tap, top, watchBodies } from '../../tests/steps'

/* Each test repeats the faults with which a random bad connection has once found a bug. */

const shop = useShop()
const signedIn = true
const NO_RESPONSE = '网络连接失败'

/** The faults of the next calls, by the end of their endpoint. Later calls succeed. */
function breakCalls(faults: Record<string, Trouble['fault'][]>) {
  shop.store.setLine((call) => ({
    fault: Object.entries(faults)
      .find(([name]) => endpointOf(call).endsWith(name))?.[1]
      .shift(),
  }))
}

/** Returns a function that lists the orders placed from now on. */
function watchOrders() {
  const { orders, members } = shop.store.state
  const earlier = new Set(orders.of(members.first))
  return () => orders.of(members.first).filter((order) => !earlier.has(order))
}

/** Taps twice at the same time. */
async function doubleTap(button: Locator) {
  const idle = button.and(button.page().locator(':not([aria-busy=true])'))
  await idle.tap({ trial: true })
  await idle.evaluate((element: HTMLElement) => [element.click(), element.click()])
}

const button = (page: Page, name: string) => top(page).getByRole('button', { name, exact: true })

/** Opens the checkout from a cart that holds one line. */
async function checkOutCart() {
  const { carts, members } = shop.store.state
  carts.remove(
    members.first,
    carts.of(members.first).map(({ id }) => id),
  )
  carts.add(members.first, '500102')
  const page = await shop.open('/pages/shopping-cart/index', { signedIn })
  await sees(page, '豆沙')
  await top(page).getByRole('checkbox', { name: /全选/ }).tap()
  await top(page)
    .getByRole('button', { name: /^(领券)?结算/ })
    .tap()
  await arrives(page, 'order-confirm')
  return page
}

test('a remark outlasts an expired sign-in, and a lost submit leads to its one order', async () => {
  const placed = watchOrders()
  const page = await checkOutCart()
  breakCalls({ orderSubGeneral: ['expired', 'lost'] })
  await top(page).getByLabel('备注').fill('请放前台')
  await doubleTap(button(page, '提交订单'))
  await signIn(page)

  await doubleTap(button(page, '提交订单'))
  await arrives(page, 'order-list')
  expect(placed()).toMatchObject([{ userMessage: '请放前台', isPay: '0' }])
})

test('a form comes back as it was typed when the sign-in expires on saving', async () => {
  breakCalls({ useraddress: ['expired'], goodsappraises: ['expired'] })
  const page = await shop.open('/pages/user/user-address/list/index', { signedIn })
  await tap(page, '编辑')
  await top(page).getByPlaceholder('请输入姓名').fill('小禾妈妈')
  await tap(page, '立即保存')
  await signIn(page)
  await tap(page, '立即保存')
  await sees(page, '小禾妈妈')

  const appraisals = watchBodies(page, '/goodsappraises')
  await follow(page, '/pages/appraises/form/index?orderId=9314')
  await top(page).getByPlaceholder('说说你的使用心得吧').first().fill('颜色很正')
  for (const next of [signIn, () => arrives(page, 'order-list')]) {
    await tap(page, '确认并提交')
    await confirm(page, '确认提交评价吗？')
    await next(page)
  }
  expect(appraisals[1]).toMatchObject([{ content: '颜色很正' }, {}])
})

test('an order that is placed after the back key is announced, and leaves the cart', async () => {
  const placed = watchOrders()
  const page = await checkOutCart()
  const release = await hold(page, '**/orderSubGeneral')
  await Promise.all([page.waitForRequest('**/orderSubGeneral'), tap(page, '提交订单')])
  await Promise.all([page.waitForResponse(/shoppingcart\/page/), page.goBack()])
  await page.getByText('订单确认').waitFor({ state: 'detached' })
  release()
  await page.getByText('订单已提交，请到“我的订单”支付').waitFor()
  await top(page).getByText('豆沙').waitFor({ state: 'detached' })
  expect(placed()).toMatchObject([{ isPay: '0' }])
})

test('a sign-in that expires between order and payment goes on at the order, not at the goods', async () => {
  const placed = watchOrders()
  breakCalls({ 'payOrder-zt': ['expired'] })
  const page = await shop.open('/pages/goods/goods-detail/index?id=5001', { signedIn })
  await tap(page, '立即购买')
  await sees(page, '实付')
  const pay = top(page).locator('[data-name=立即支付]')
  await doubleTap(pay)
  await signIn(page)
  await arrives(page, '/pages/order/order-list/index')
  expect(placed()).toHaveLength(1)
})

test('a coupon whose response was lost is shown before points are spent again', async () => {
  const { points, members } = shop.store.state
  const balance = points.balance(members.first)
  const coupons = held(shop.store, '停车券').length
  breakCalls({ 'exec.submit': ['lost'] })
  const page = await shop.open(couponPage('centre-details', 'id=7804'), { signedIn })
  await doubleTap(button(page, '立即兑换'))
  await apiIdle(page)
  expect(held(shop.store, '停车券')).toHaveLength(coupons + 1)
  expect(points.balance(members.first)).toBe(balance - 200)
})

test('a gift keeps its card and words over an expired sign-in, and is found after a lost response', async () => {
  const { giftCards, members } = shop.store.state
  const usable = giftCards.usable(members.first).length
  breakCalls({ 'gifttransfer/launch': ['expired', 'lost'] })
  const page = await shop.open('/pages/gift/give/list/index', { signedIn })
  await top(page).locator('.choice').first().tap()
  await top(page).getByText('短信赠送').tap()
  await top(page).getByPlaceholder('点此处输入').fill('常回来看看')
  await top(page).getByPlaceholder('输入赠送好友电话').fill('13800138001')
  await doubleTap(button(page, '确认'))
  await signIn(page)

  await doubleTap(button(page, '确认'))
  await sees(page, '赠送成功')
  expect(giftCards.usable(members.first)).toHaveLength(usable - 1)
})

test('a card that is given after the back key is announced, and leaves the list', async () => {
  const page = await shop.open('/pages/gift/give/list/index', { signedIn })
  const release = await hold(page, '**/gifttransfer/launch')
  await top(page).locator('.choice').first().tap()
  const count = Number(/\d+/.exec(await top(page).getByText('礼品卡数量').innerText()))
  await top(page).getByText('微信赠送').tap()
  await top(page).getByPlaceholder('点此处输入').fill('常回来看看')
  await Promise.all([page.waitForRequest('**/gifttransfer/launch'), tap(page, '确认')])
  await Promise.all([page.waitForResponse(/giftCard\/list/), page.goBack()])
  release()
  await page.getByText('礼品卡已送出').waitFor()
  await sees(page, `礼品卡数量：${count - 1}张`)
})

test('wallet change whose SMS code was taken without a response can pay', async () => {
  const page = await shop.open('/pages/goods/goods-detail/index?id=5001', { signedIn })
  await tap(page, '立即购买')
  await top(page).getByRole('button', { name: '去使用' }).tap()
  await tap(page, '获取验证码')
  await sees(page, '秒后重试')
  breakCalls({ authorizeAgreementPayment: ['lost'] })
  await top(page).getByPlaceholder('请输入验证码').fill(shop.store.state.members.lastCode)
  await tap(page, '验证')
  await confirm(page, NO_RESPONSE)
  await top(page)
    .getByRole('button', { name: /^零钱.*−/ })
    .waitFor()
})
