import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { at, dismiss } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import { arrives, follow, loseResponse, pay, sees, tap, top } from '../../../tests/steps'

const shop = useShop()

const total = async (page: Page) => (await top(page).locator('p.total').innerText()).replace(/\s/g, '')

test('a friend pays a shared order once, and the same amount', async () => {
  const { members, orders } = shop.store.state
  const order = orders.get(members.first, '9002')
  const buyer = await shop.open('/pages/order/order-detail/index?id=9002', { signedIn: true })
  await buyer.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await tap(buyer, '立即付款')
  await buyer.getByRole('radio', { name: '找人代付' }).tap()
  await tap(buyer, '立即支付')
  await arrives(buyer, `/pages/prepaid/pay-me/index?price=`)
  await tap(buyer, '微信')
  await tap(buyer, '取消')
  expect(await buyer.getByText('发起成功，待付款').count()).toBe(0)
  await tap(buyer, '微信')
  await tap(buyer, '复制链接')
  await sees(buyer, '发起成功，待付款')
  const link = await buyer.evaluate(() => navigator.clipboard.readText())
  expect(link).toContain(`prepay/index?orderOn=${order.orderMainId}&orders=9002`)

  const friend = await shop.open(link.split('#')[1], { signedIn: 'second' })
  await sees(friend, '帮付订单信息')
  const price = order.paymentPrice.toFixed(2)
  expect(await total(friend)).toContain(price)
  await loseResponse(friend, '**/payOrder-zt')
  await tap(friend, '好友帮付')
  await dismiss(friend)
  await tap(friend, '好友帮付')
  await friend.getByRole('dialog', { name: '微信支付' }).getByText(`¥${price}`).waitFor()
  await friend.getByRole('button', { name: '支付失败' }).tap()
  await friend.getByText('支付失败').first().waitFor()
  await tap(friend, '好友帮付')
  await pay(friend)
  await friend.getByText('支付成功').waitFor()
  await top(friend).getByRole('button', { name: '好友帮付' }).waitFor({ state: 'detached' })
  expect(order.status).toBe('1')
  expect(at(friend)).toContain('/pages/prepaid/prepay/index')

  await tap(buyer, '查看订单')
  await sees(buyer, '待发货')
})

test('of a purchase from two shops, a friend pays the order of the link, and later what is left', async () => {
  const { members, orders } = shop.store.state
  const [asked, other] = orders.place(members.first, { lines: [{ skuId: '520101' }, { skuId: '520201' }] })
  const purchase = `/pages/prepaid/prepay/index?orderOn=${asked.orderMainId}`
  const friend = await shop.open(`${purchase}&orders=${asked.id}`, { signedIn: 'second' })
  await sees(friend, '帮付订单信息')
  expect(await total(friend)).toContain(asked.paymentPrice.toFixed(2))
  // The phone knows of the payment before the store does.
  const { cashier } = shop.store.state
  cashier.hearsAfter = Infinity
  await tap(friend, '好友帮付')
  await pay(friend)
  await sees(friend, '支付结果确认中')
  expect(await top(friend).getByRole('button', { name: '好友帮付' }).count()).toBe(0)
  cashier.taken.at(-1)!.paid()
  await sees(friend, '订单已支付')
  expect([asked.isPay, other.isPay]).toEqual(['1', '0'])

  await follow(friend, purchase)
  await top(friend).getByRole('button', { name: '好友帮付' }).waitFor()
  expect(await total(friend)).toContain(other.paymentPrice.toFixed(2))
  orders.cancel(members.first, other)
  await follow(friend, `${purchase}&orders=${other.id}`)
  await sees(friend, '订单已关闭')
})

test('a friend pays an order of coupons by its link, and not one that was cancelled', async () => {
  const link = (id: string) => `/pages/prepaid/prepay/index?orderOn=${id}&orders=${id}`
  const friend = await shop.open(link('78010002'), { signedIn: 'second' })
  await sees(friend, '订单已关闭')
  await follow(friend, link('78009001'))
  await tap(friend, '好友帮付')
  await pay(friend)
  await sees(friend, '订单已支付')
})
