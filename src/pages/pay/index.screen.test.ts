import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { apiIdle } from '../../../tests/clock'
import { nativeSide } from '../../../tests/native'
import { useShop } from '../../../tests/shop'
import { arrives, sees, top, watchBodies } from '../../../tests/steps'

const shop = useShop()

const open = (id: string, visit: Parameters<typeof shop.open>[1] = {}) =>
  shop.open(`/pages/pay/index?id=${id}`, { signedIn: true, ...visit })
const payButton = (page: Page) => top(page).getByRole('button', { name: '立即付款' })

function orderOf(id: string) {
  const { orders, members } = shop.store.state
  return orders.get(members.first, id)
}

const changeOrder = (page: Page, changes: object) =>
  page.route('**/mallapi/orderinfo/9002', async (route) => {
    const json = (await (await route.fetch()).json()) as { data: object }
    await route.fulfill({ json: { ...json, data: { ...json.data, ...changes } } })
  })

test("a refused payment can be tried again, and names the order's items without a price", async () => {
  const page = await open('9001', {
    phone: { system: 'android', plugins: { Alipay: { pay: () => ({ resultStatus: 9000 }) } } },
  })
  const bodies = watchBodies(page, 'payOrder-zt')
  await page.route('**/payOrder-zt', (route) => route.fulfill({ json: { code: 1, msg: '请稍后再试' } }), {
    times: 1,
  })
  await page.getByRole('radio', { name: '支付宝支付' }).tap()
  await payButton(page).tap()
  await page.getByText('请稍后再试').waitFor()
  await nativeSide(page).pressBack()
  await payButton(page).tap()

  const { orderMainId, listOrderItem } = orderOf('9001')
  await arrives(page, `orderMainId=${orderMainId}`)
  expect(bodies[1]).toMatchObject({ listOrderInfo: listOrderItem.map(({ id }) => ({ id })) })
  expect(bodies[1]).not.toHaveProperty('paymentPrice')
})

test('an order that was closed while the app was away is no longer offered', async () => {
  const page = await open('9003', { phone: 'android' })
  await payButton(page).waitFor()
  await nativeSide(page).toBackground()
  orderOf('9003').status = '5'
  await nativeSide(page).toFront()
  await payButton(page).waitFor({ state: 'detached' })
})

test('the end of the count-down ends the offer, unless only the clock was set forward', async () => {
  const changes = { outTime: 120, status: '' }
  const page = await open('9002', {
    before: (page) => Promise.all([page.clock.install(), changeOrder(page, changes)]),
  })
  await sees(page, '超时订单将自动取消')
  await apiIdle(page)
  const readAgain = page.waitForResponse('**/mallapi/orderinfo/9002')
  await page.clock.fastForward(125_000)
  await readAgain
  await apiIdle(page)
  await sees(page, /^01$/)
  expect(await payButton(page).count()).toBe(1)

  Object.assign(changes, { outTime: 0, status: '5' })
  await page.clock.fastForward(125_000)
  await sees(page, '订单已超时取消')
  expect(await payButton(page).count()).toBe(0)
})

test.each([
  ['no time left', { outTime: '0' }, 0],
  ['a bargain', { outTime: null, paymentType: null, orderType: '1', bargainId: '7204' }, 1],
  ['a payment', { isPay: '1' }, 0],
])('an order with %s shows no count-down and no transfer', async (_name, changes, buttons) => {
  const page = await open('9002', {
    before: (page) => changeOrder(page, { paymentType: '1', ...changes }),
  })
  await top(page).locator('.price').waitFor()
  expect(await top(page).innerText()).not.toMatch(/请在|对公转账/)
  expect(await payButton(page).count()).toBe(buttons)
})
