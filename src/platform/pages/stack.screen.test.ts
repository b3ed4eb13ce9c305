import type { Page, Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { apiIdle, renderIdle } from '../../../tests/clock'
import { nativeSide } from '../../../tests/native'
import { useShop } from '../../../tests/shop'
import { arrives, follow, sees, signIn, tap, top } from '../../../tests/steps'

const shop = useShop()

const hash = (page: Page) => new URL(page.url()).hash.slice(1)
const MICRO = (id: number) => `/pages/micro-page/index?id=${id}`
const titled = (page: Page, title: string) =>
  page.locator('.page-view:not(.leaving) header', { hasText: title })

test('every page opens at its address; one that names no page opens the home tab', async () => {
  const cases = [
    [MICRO(2004), MICRO(2004), '把家过成诗'],
    ['/pages/third-tab/index', '/pages/third-tab/index', '精选'],
    [
      '/pages/micro-page/index?id=2004&x=%E0%A4%A',
      '/pages/micro-page/index?id=2004&x=%E0%A4%A',
      '把家过成诗',
    ],
    ['/pages/nowhere/index', '/pages/home/index', '青禾百货'],
  ]
  for (const [address, settled, title] of cases) {
    const page = await shop.open(address)
    await titled(page, title).waitFor()
    expect(hash(page)).toBe(settled)
  }
})

test('the history follows the stack: back, forward, reload and typed addresses', async () => {
  const page = await shop.open()
  await titled(page, '青禾百货').waitFor()
  await follow(page, MICRO(2003))
  await titled(page, '开年动起来').waitFor()
  await follow(page, MICRO(2004))
  await titled(page, '把家过成诗').waitFor()

  await page.goBack()
  await titled(page, '开年动起来').waitFor()
  expect(hash(page)).toBe(MICRO(2003))
  await page.goForward()
  await titled(page, '把家过成诗').waitFor()

  // After a reload only the addresses of the pages below are left: going back opens them anew.
  await page.reload()
  await titled(page, '把家过成诗').waitFor()
  await page.goBack()
  await titled(page, '开年动起来').waitFor()
  await page.goBack()
  await titled(page, '青禾百货').waitFor()
  expect(hash(page)).toBe('/pages/home/index')

  await follow(page, '/pages/nowhere/index')
  await expect.poll(() => hash(page)).toBe('/pages/home/index')
})

test("a double tap on the bar's arrow closes one page, and another one closes the next", async () => {
  const page = await shop.open()
  await titled(page, '青禾百货').waitFor()
  for (const id of [2003, 2004, 2005]) await follow(page, MICRO(id))
  await titled(page, '把家过成诗').waitFor({ state: 'attached' })
  await page.waitForTimeout(1000) // The file that catches double taps comes later than the first page.
  const { x, y } = (await top(page).getByRole('button', { name: '返回' }).boundingBox())!
  for (const id of [2004, 2003]) {
    await page.touchscreen.tap(x + 9, y + 9)
    await page.waitForTimeout(200)
    await page.touchscreen.tap(x + 9, y + 9)
    await page.waitForTimeout(600)
    expect(hash(page)).toBe(MICRO(id))
  }
})

test('while a page slides in, the one below takes neither taps nor keys', async () => {
  const page = await shop.open()
  const shortcut = page.locator('#nav-button-0-0-0')
  await shortcut.waitFor()
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  await page.getByRole('button', { name: '消息' }).focus()

  const below = await shortcut.evaluate(async (element: HTMLElement) => {
    const { x, y } = element.getBoundingClientRect()
    element.click()
    await new Promise((patched) => setTimeout(patched))
    const home = element.closest('.page-view')!
    return {
      isVisible: element.checkVisibility({ visibilityProperty: true }),
      takesTaps: home.contains(document.elementFromPoint(x + 1, y + 1)),
      takesKeys: home.contains(document.activeElement),
    }
  })
  expect(below).toEqual({ isVisible: true, takesTaps: false, takesKeys: false })
})

test('without motion a page shows at once, not level by level', async () => {
  const page = await shop.open(MICRO(2004))
  await titled(page, '把家过成诗').waitFor()
  const transitions = await page.locator('.page-view.on-top').evaluate((view: HTMLElement) => {
    view.style.visibility = 'hidden'
    return view.getAnimations({ subtree: true }).filter((each) => each instanceof CSSTransition).length
  })
  expect(transitions).toBe(0)
})

test('tabs are switched, and keep their place', async () => {
  const page = await shop.open()
  const tab = (name: string) => page.getByRole('navigation').getByRole('button', { name })
  await titled(page, '青禾百货').waitFor()
  // A block that arrives late would move the place.
  await apiIdle(page)
  const scroller = page.locator('[data-route="pages/home/index"] .scroller')
  await expect
    .poll(() => scroller.evaluate((element) => (element.scrollTo(0, 300), element.scrollTop)))
    .toBe(300)

  await tab('青禾好物').tap()
  await page.getByText('买手严选').waitFor()
  expect(hash(page)).toBe('/pages/second-tab/index')

  await tab('青禾美妆').tap()
  await titled(page, '青禾百货').waitFor()
  expect(await scroller.evaluate((element) => element.scrollTop)).toBe(300)
})

test('ten pages at the most stay open', async () => {
  const page = await shop.open('', { signedIn: true })
  await titled(page, '青禾百货').waitFor()
  for (let n = 1; n <= 11; n++) {
    await follow(page, `${MICRO(2001 + (n % 7))}&n=${n}`)
    await expect.poll(() => hash(page)).toContain(`n=${n}`)
  }
  await renderIdle(page)
  expect(await page.locator('.page-view').count()).toBe(10)

  // Nor do goods stay whose colours a shopper has looked through.
  await follow(page, '/pages/goods/goods-detail/index?id=5102')
  await top(page).getByText('种分类可选').tap()
  await tap(page, '关闭')
  await follow(page, `${MICRO(2004)}&n=12`)
  await expect.poll(() => hash(page)).toContain('n=12')
  await renderIdle(page)
  expect(await page.locator('.page-view').count()).toBe(10)
})

/** Also matches the address of a second try, since the app may have fetched the file ahead. */
const withPageFile = (respond: (route: Route) => Promise<void>) => ({
  before: (phone: Page) => phone.route('**/micro-page-*.js*', respond),
})

test('a page whose file does not come offers another try', async () => {
  let online = false
  const page = await shop.open(
    '',
    withPageFile((route) => (online ? route.continue() : route.abort())),
  )
  await page.locator('#nav-button-0-0-0').tap()
  await page.getByText('页面加载失败').waitFor()

  online = true
  await page.getByRole('button', { name: '重试' }).tap()
  await titled(page, '冬日润泽').waitFor()
})

test('a page that throws while it is created leaves an app that goes on', async () => {
  const body = "export default { setup() { throw new Error('broken') } }"
  const page = await shop.open(
    '',
    withPageFile((route) => route.fulfill({ body, contentType: 'text/javascript' })),
  )
  await page.locator('#nav-button-0-0-0').tap()
  await page.getByText('页面加载失败').waitFor()

  await page.locator('.sign').getByRole('button', { name: '返回' }).tap()
  await expect.poll(() => hash(page)).toBe('/pages/home/index')
})

test('after a reload back leads to the page before, also past one that had opened a chooser', async () => {
  const page = await shop.open('/pages/shopping-cart/index', { signedIn: true })
  await top(page)
    .getByRole('checkbox', { name: /晚樱淡香水/ })
    .tap()
  await tap(page, /^(领券)?结算$/)
  const address = top(page).getByText('柳浪小区')
  await address.tap()
  await arrives(page, 'user-address/list')
  await page.reload()
  await top(page).getByText('梧桐里').tap()
  await arrives(page, 'order-confirm')
  await sees(page, '梧桐里')
  await tap(page, '返回')
  await arrives(page, 'shopping-cart')

  // The form has none below it after the reload, and gives way to another list.
  const list = await shop.open('/pages/user/user-address/list/index', { signedIn: true })
  await tap(list, '编辑')
  await arrives(list, 'user-address/form')
  await list.reload()
  await tap(list, '立即保存')
  await arrives(list, 'user-address/list')
  await tap(list, '返回')
  await arrives(list, '/pages/home/index')
})

test('a chooser that a sign-in has opened again leads to the page that has asked, also after a reload', async () => {
  const asker = MICRO(2004)
  const page = await shop.open(`/pages/user/user-address/list/index?askedBy=${encodeURIComponent(asker)}`)
  await signIn(page)
  await sees(page, '柳浪小区')
  await page.reload()
  await sees(page, '柳浪小区')
  await tap(page, '返回')
  await expect.poll(() => hash(page)).toBe(asker)
})

test.each([
  ['/pages/shopping-cart/index', '.swipe-row [role=checkbox]'],
  ['/pages/order/order-detail/index?id=9312', '.item [role=checkbox]'],
  ['/pages/gift/give/list/index', '.choice'],
  ['/pages/invoice/invoiceCenter/onlineOrder', 'article [role=checkbox]'],
  ['/pages/invoice/invoiceCenter/offlineOrder', 'article [role=checkbox]'],
  ['/pages/invoice/parkApply/orderList', '[role=checkbox]'],
])('a look at another app leaves the ticks of %s, a look at another page clears them', async (url, boxes) => {
  const page = await shop.open(url, { signedIn: true, phone: 'ios' })
  const ticked = () => top(page).locator(`${boxes}[aria-checked=true]`).count()
  await top(page).locator(boxes).first().tap()
  await expect.poll(ticked).toBe(1)

  await nativeSide(page).toBackground()
  await nativeSide(page).toFront()
  await apiIdle(page)
  expect(await ticked()).toBe(1)

  await follow(page, '/pages/article/article-list/index')
  await tap(page, '返回')
  await top(page).locator(boxes).first().waitFor()
  await expect.poll(ticked).toBe(0)
})
