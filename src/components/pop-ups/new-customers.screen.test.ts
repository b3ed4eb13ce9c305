import { expect, test } from 'vitest'
import { useShop } from '../../../tests/shop'
import { arrives, sees, seesCashier, tap, top } from '../../../tests/steps'

const shop = useShop()

test('a new customer pays what the pop-up has promised', async () => {
  const page = await shop.open('/pages/micro-page/index?id=2009', { signedIn: 'second' })
  const offer = page.locator('#new-customer-goods-0')
  const promised = Number((await offer.locator('b').innerText()).slice(1))
  await offer.tap()
  await arrives(page, '/pages/goods/goods-detail/index')
  await sees(page, '新客专享')
  await tap(page, '立即购买')
  await top(page).locator('[data-name=立即支付]').tap()
  await seesCashier(page)
  const { members, orders } = shop.store.state
  expect(orders.of(members.second)[0].paymentPrice).toBe(promised)
})
