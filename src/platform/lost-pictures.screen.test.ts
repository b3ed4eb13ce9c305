import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { apiIdle, passTime, renderIdle, withClock } from '../../tests/clock'
import { useShop } from '../../tests/shop'
import { follow, hold, sees, top } from '../../tests/steps'

const shop = useShop()

const PICTURES = '**/pictures/**'
const GOODS = '/pages/goods/goods-detail/index?id=5001'
const cutLine = (page: Page) => page.route(PICTURES, (route) => route.abort())
const lost = (page: Page) => top(page).locator('[data-lost]')

/** The top edge of the screen, where the wallet shows nothing but the picture behind it. */
const backdrop = async (page: Page) =>
  (await page.screenshot({ clip: { x: 250, y: 0, width: 120, height: 30 } })).toString('base64')

test('pictures that a bad line has lost come by themselves when it is back', async () => {
  const page = await shop.open('', { signedIn: true })
  await page.locator('#category-nav-1').waitFor()
  await cutLine(page)
  await follow(page, GOODS)
  await lost(page).first().waitFor()
  // White words have a ground of their own until the picture behind them is there.
  const ground = top(page).locator('.awaited', { hasText: '立减' })
  await ground.waitFor()
  await page.unroute(PICTURES)
  await page.evaluate(() => dispatchEvent(new Event('online')))
  await expect.poll(() => lost(page).count()).toBe(0)
  await ground.waitFor({ state: 'detached' })
})

test('lost pictures come when the user returns to their page, also those behind elements', async () => {
  const page = await shop.open('', { signedIn: true })
  await page.locator('#category-nav-1').waitFor()
  await cutLine(page)
  await follow(page, '/pages/wallet/wallet-pages/index')
  await lost(page).first().waitFor()
  const before = await backdrop(page)
  await follow(page, '/pages/coupon/coupon-list/index')
  await sees(page, '优惠券')
  await page.unroute(PICTURES)
  await page.goBack()
  await expect.poll(() => lost(page).count()).toBe(0)
  await expect.poll(() => backdrop(page)).not.toBe(before)
})

test('pictures that fail as the app starts come back by themselves, also if its dialogs never load', async () => {
  const page = await shop.open(GOODS, {
    async before(phone) {
      await cutLine(phone)
      await phone.route('**/assets/controls-*.js', (route) => route.abort())
    },
  })
  await lost(page).first().waitFor()
  await page.unroute(PICTURES)
  await expect.poll(() => lost(page).count()).toBe(0)
})

const CARD = '/pages/wallet/upload-bank-card/index'
const card = async (page: Page) =>
  (await page.screenshot({ clip: { x: 250, y: 60, width: 110, height: 80 } })).toString('base64')

test('a lost background comes back by itself, where nothing else was lost', async () => {
  const page = await shop.open(CARD, { signedIn: true, before: cutLine })
  await sees(page, '去升级账户')
  expect(await lost(page).count()).toBe(0)
  const before = await card(page)
  await page.unroute(PICTURES)
  await expect.poll(() => card(page)).not.toBe(before)
})

test('what stands in for a lost background goes, however soon the line is back', async () => {
  const page = await shop.open('/pages/storagelocker/order', { signedIn: true, before: cutLine })
  const standIn = top(page).locator('.awaited')
  await standIn.waitFor()
  await page.unroute(PICTURES)
  await standIn.waitFor({ state: 'detached' })
})

test('what stands in for a lost background goes, also if its page was left before the line was back', async () => {
  const page = await shop.open('', { signedIn: true, before: withClock })
  await page.locator('#category-nav-1').waitFor()
  await cutLine(page)
  await follow(page, GOODS)
  const ground = page.locator('.awaited', { hasText: '立减' })
  await ground.waitFor()
  await passTime(page, 5000)
  await page.goBack()
  await ground.waitFor({ state: 'detached' })
  await renderIdle(page)
  await page.unroute(PICTURES)
  // What is tried again now is not on the screen.
  await passTime(page, 10_000)
  const release = await hold(page, '**/goodsspu/**')
  await follow(page, GOODS)
  await renderIdle(page)
  release()
  await ground.waitFor()
  await ground.waitFor({ state: 'detached' })
})

test('a lost background comes back also if another page was opened while it loaded again', async () => {
  const page = await shop.open(CARD, { signedIn: true, before: cutLine })
  await sees(page, '去升级账户')
  const before = await card(page)
  await page.unroute(PICTURES)
  const release = await hold(page, PICTURES)
  await page.waitForRequest(PICTURES)
  await follow(page, '/pages/coupon/coupon-list/index')
  await sees(page, '优惠券')
  release()
  await apiIdle(page)
  await page.goBack()
  await sees(page, '去升级账户')
  await expect.poll(() => card(page)).not.toBe(before)
})

test('a lost mark leaves readable what it stands on, and the prizes of the wheel come back', async () => {
  const page = await shop.open('/pages/coupon/coupon-user-list/index', { signedIn: true, before: cutLine })
  const mark = page.getByAltText('新到').first()
  await expect.poll(() => mark.getAttribute('data-lost')).toBe('')
  expect((await mark.boundingBox())!.height).toBeLessThan(30)

  await follow(page, '/pages/activity/lottery/index?id=3101')
  await expect.poll(() => top(page).locator('.prize[data-lost]').count()).toBe(8)
  await page.unroute(PICTURES)
  await expect.poll(() => lost(page).count()).toBe(0)
})
