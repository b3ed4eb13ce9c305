import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { useShop } from '../../../tests/shop'

const shop = useShop()

test('the home tab shows its designed page under the themed bars', async () => {
  const page = await shop.open()

  await page.getByText('青禾百货').waitFor()
  await page.locator('#image-list-item-0 img').first().waitFor()
  expect(await page.locator('nav button').allInnerTexts()).toEqual([
    '青禾美妆',
    '青禾好物',
    '逛逛',
    '购物车',
    '我的',
  ])
  expect(new URL(page.url()).hash).toBe('#/pages/home/index')
})

test('a tapped picture opens its page, and back leads to the same place on the home tab', async () => {
  const page = await shop.open()
  const home = page.locator('[data-route="pages/home/index"]')
  const picture = home.locator('#image-list-item-3')
  await picture.scrollIntoViewIfNeeded()
  const { y } = (await picture.boundingBox())!

  await picture.tap()
  await page.getByText('开年动起来').waitFor()
  expect(new URL(page.url()).hash).toBe('#/pages/micro-page/index?id=2003')

  await page.getByRole('button', { name: '返回' }).tap()
  await expect.poll(() => new URL(page.url()).hash).toBe('#/pages/home/index')
  expect((await picture.boundingBox())!.y).toBe(y)
})

test('without the theme the tab says so, and another try brings its page', async () => {
  let online = false
  const page = await shop.open('', {
    before: (phone) =>
      phone.route('**/mallapi/thememobile', (route) => (online ? route.continue() : route.abort())),
  })
  await page.getByText('接口请求出错：网络连接失败').waitFor()
  await page.getByRole('button', { name: '确定' }).tap()

  online = true
  await page.getByRole('button', { name: '重新加载' }).tap()
  await page.getByText('青禾百货').waitFor()
})

test('a theme that never comes is not waited for without end', async () => {
  const page = await shop.open('', {
    before: async (phone) => {
      await phone.clock.install()
      await phone.route('**/mallapi/thememobile', () => {})
    },
  })
  await page.getByLabel('加载中').waitFor()
  await page.clock.fastForward(10_000)
  await page.getByRole('button', { name: '重新加载' }).waitFor()
})

test('a page that could not be fetched comes with the next pull, and a drawn one outlives a failed pull', async () => {
  let online = false
  const page = await shop.open('', {
    before: (phone) =>
      phone.route('**/pagedevise/detail*', (route) =>
        online ? route.continue() : route.fulfill({ status: 502 }),
      ),
  })
  await page.getByText('页面加载失败').waitFor()
  await page.getByRole('button', { name: '确定' }).tap()
  await page.locator('.van-overlay').waitFor({ state: 'hidden' })

  online = true
  await pullDown(page)
  await page.getByText('青禾百货').waitFor()

  await page.locator('.pull').waitFor({ state: 'detached' })
  online = false
  await pullDown(page)
  await page.getByText('服务器维护中，请稍后再来').waitFor()
  expect(await page.getByText('青禾百货').isVisible()).toBe(true)
})

test("a member's cart is counted on the tab bar; after the sign-in has run out nobody's is", async () => {
  const page = await shop.open('', { signedIn: true })
  const badge = page.getByRole('navigation').locator('b')
  await expect.poll(() => badge.allInnerTexts()).toEqual(['3'])

  await page.evaluate(() => localStorage.setItem('shop.third_session', '"unknown"'))
  await page.getByRole('button', { name: '青禾好物' }).tap()
  await expect.poll(() => badge.allInnerTexts()).toEqual([])
})

/** Pulls the page down with a finger, far enough to refresh it. */
async function pullDown(page: Page) {
  const session = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: y === undefined ? [] : [{ x: 200, y }] })
  await touch('touchStart', 200)
  for (let y = 220; y <= 360; y += 20) await touch('touchMove', y)
  await touch('touchEnd')
}
