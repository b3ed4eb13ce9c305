import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { couponPage } from '../../../tests/coupons'
import { useShop } from '../../../tests/shop'
import { arrives, choose, pay, seesCashier, signIn, signInAsSecond, tap, top } from '../../../tests/steps'

const shop = useShop()

const toSheet = (page: Page) =>
  top(page).getByRole('dialog', { name: '确认支付' }).getByRole('button', { name: '确定' }).tap()

/** The sign-in has run out by the time of the next request. */
const runOut = () =>
  shop.store.setLine(() => {
    shop.store.setLine()
    return { fault: 'expired' }
  })

async function signInLeadsTo(page: Page, url: string) {
  await arrives(page, '/pages/login/index')
  await signIn(page)
  await arrives(page, url)
  await page.getByRole('alert').getByText('支付成功').waitFor()
}

test('after paying for a sign-up and signing in again, the user gets the ticket, not the form', async () => {
  const { memberActivities, members, cashier } = shop.store.state
  const signUps = () =>
    memberActivities
      .ordersOf(members.first)
      .filter(({ activity, status }) => activity.id === '409' && status < 2)
  for (const order of signUps()) order.status = 4

  const page = await shop.open('/pages/memberactivity/detail/index?id=409', { signedIn: true })
  await tap(page, '立即报名')
  await tap(page, '确认报名')
  await toSheet(page)
  await seesCashier(page)
  runOut()
  await pay(page)
  await signInLeadsTo(page, '/pages/memberactivity/application-detail/index?id=')
  expect([signUps().length, cashier.taken.length]).toEqual([1, 1])
})

test('the same for coupons, when the login page opens before they are paid', async () => {
  const page = await shop.open(couponPage('centre-details', 'id=7801'), { signedIn: true })
  await tap(page, '立即购买')
  await toSheet(page)
  await seesCashier(page)
  runOut()
  // The app comes to the front for a moment, and loads the page again.
  await page.evaluate(() => {
    for (const value of ['hidden', 'visible']) {
      Object.defineProperty(document, 'visibilityState', { value, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }
  })
  await arrives(page, '/pages/login/index')
  await pay(page)
  await signInLeadsTo(page, couponPage('user-list'))
})

test('another member who signs in then does not see what was paid', async () => {
  const page = await shop.open(couponPage('centre-details', 'id=7801'), { signedIn: true })
  await tap(page, '立即购买')
  await toSheet(page)
  await seesCashier(page)
  runOut()
  await pay(page)
  await arrives(page, '/pages/login/index')
  await signInAsSecond(page)
  await arrives(page, '/pages/home/index')
})

test('a page that sells on after a payment is where a later sign-in leads back to', async () => {
  const page = await shop.open(couponPage('centre-details', 'id=7801'), { signedIn: true })
  await tap(page, '立即购买')
  await toSheet(page)
  await pay(page)
  await choose(page, '支付成功', '继续领券')
  await top(page).getByLabel('增加数量').tap()
  runOut()
  await tap(page, '立即购买')
  await arrives(page, '/pages/login/index')
  await signIn(page)
  await arrives(page, couponPage('centre-details', 'id=7801'))
  await expect.poll(() => top(page).getByLabel('数量', { exact: true }).inputValue()).toBe('2')
})
