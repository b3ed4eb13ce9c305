import type { Page } from 'playwright-core'
import { describe, expect, test } from 'vitest'
import { sessionOf } from '../../tests/browser'
import { nativeSide } from '../../tests/native'
import { at, drag } from '../../tests/phone'
import { useShop } from '../../tests/shop'
import { follow } from '../../tests/steps'

const shop = useShop()

const HOME = '/pages/home/index'
const MICRO = '/pages/micro-page/index?id=2003'
const ADDRESSES = '/pages/user/user-address/list/index'
const loginFor = (url: string) => `/pages/login/index?reUrl=${encodeURIComponent(url)}`
const webPage = (url: string) => `/pages/public/webview/webview?url=${encodeURIComponent(url)}`

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const expectAt = (page: Page, url: string) => expect.poll(() => at(page)).toBe(url)
const homeShows = (page: Page) => page.locator('header', { hasText: '青禾百货' }).waitFor()

/** Opens a page over the home tab. */
async function openOverHome(url: string, visit: Parameters<typeof shop.open>[1] = {}) {
  const page = await shop.open('', visit)
  await homeShows(page)
  await follow(page, url)
  await page.locator(`[data-route="${url.slice(1).split('?')[0]}"]`).waitFor()
  return page
}

async function askToDeleteAddress(page: Page) {
  await page.getByRole('button', { name: '编辑' }).first().tap()
  await button(page, '删除').tap()
  await button(page, '确定').waitFor()
}

describe('launch', () => {
  /** Stores a signed-in member whose token the server refuses with every request. */
  const expired = {
    signedIn: true,
    before: (page: Page) =>
      page.route('**/mallapi/**', (route) =>
        route.request().headers()['third-session']
          ? route.fulfill({ json: { code: 60001 } })
          : route.fallback(),
      ),
  }

  test.each([
    ['', undefined, HOME],
    [MICRO, undefined, MICRO],
    ['', { system: 'android', launchUrl: `yuexuan:/${MICRO}` }, MICRO],
    ['', { system: 'ios', launchUrl: `yuexuan:/${MICRO}` }, MICRO],
  ] as const)('an expired sign-in at %j, %j leads to the login page', async (address, phone, wanted) => {
    const page = await shop.open(address, { ...expired, phone })
    await expectAt(page, loginFor(wanted))
    expect(await page.locator('.page-view').count()).toBe(1)
    await follow(page, HOME)
    await homeShows(page)
  })

  test("a launch link's query is read, and a link to the running app opens at once", async () => {
    const launchUrl = 'yuexuan://pages/redirect/index?nGo=2&sf=CH9'
    const page = await shop.open('', { phone: { system: 'android', launchUrl } })
    await expectAt(page, loginFor('/pages/user/user-address/form/index?nGo=2'))
    await nativeSide(page).openLink(`chengfeng:/${MICRO}`)
    await expectAt(page, MICRO)
  })

  test('a link opens its page once, also when the phone reloads the app', async () => {
    const page = await shop.open('', { phone: { system: 'ios', launchUrl: `yuexuan:/${MICRO}` } })
    await expectAt(page, MICRO)
    await follow(page, HOME)
    await homeShows(page)
    await page.reload()
    await homeShows(page)
    await nativeSide(page).openLink(`yuexuan:/${MICRO}`)
    await expectAt(page, MICRO)
    await page.getByRole('button', { name: '返回' }).tap()
    await expectAt(page, HOME)
  })

  test.each([
    ['white where its page reaches under it', 24, 'DARK'],
    ['black where an older web view ends below it', 0, 'LIGHT'],
  ] as const)('on Android the text of the status bar is %s', async (_where, top, style) => {
    async function before(tab: Page) {
      const session = await tab.context().newCDPSession(tab)
      await session.send('Emulation.setSafeAreaInsetsOverride', { insets: { top } })
    }
    const page = await shop.open('/pages/shop/shop-detail/index?id=301', { phone: 'android', before })
    await expect
      .poll(() => nativeSide(page).calls('SystemBars', 'setStyle'))
      .toEqual([{ style, bar: 'StatusBar' }])
  })

  test('a web view that is too old says so', async () => {
    const before = (page: Page) => page.addInitScript('delete CanvasRenderingContext2D.prototype.roundRect')
    const page = await shop.open('', { phone: 'android', before })
    await page.getByText('系统版本过低').waitFor()
    await expect.poll(() => nativeSide(page).calls('SplashScreen', 'hide')).toHaveLength(1)
  })
})

const PICKUP_POINTS = '/pages/user/user-hold-address/index?shopId=301'

test("on Android the web view finds the position, without Google's services", async () => {
  const granted = () => ({ location: 'granted' })
  const Geolocation = {
    checkPermissions: granted,
    requestPermissions: granted,
    getCurrentPosition: () => ({}),
  }
  const page = await shop.open(PICKUP_POINTS, {
    phone: { system: 'android', plugins: { Geolocation } },
    signedIn: true,
    before: (tab) =>
      tab.addInitScript('navigator.geolocation.getCurrentPosition = () => (window.asked = true)'),
  })
  await page.waitForFunction('window.asked')
  expect(nativeSide(page).calls('Geolocation', 'getCurrentPosition')).toEqual([])
})

test('an Android phone whose location is switched off is not waited for', async () => {
  const off = () => Promise.reject({ code: 'OS-PLUG-GLOC-0007' })
  const page = await shop.open(PICKUP_POINTS, {
    phone: {
      system: 'android',
      plugins: { Geolocation: { checkPermissions: off, requestPermissions: off } },
    },
    signedIn: true,
    before: (tab) => tab.addInitScript('navigator.geolocation.getCurrentPosition = () => {}'),
  })
  await page.getByText('无法获取当前位置').waitFor()
})

test('an iPhone that was not found once is found the next time', async () => {
  let state: 'lost' | 'silent' | 'found' = 'lost'
  const Geolocation = {
    // As the plug-in does: after a failure it answers nothing until a watch is cleared.
    getCurrentPosition() {
      if (state === 'found') return { coords: { latitude: 30.2595, longitude: 120.153 } }
      if (state === 'silent') return new Promise(() => {})
      state = 'silent'
      throw { code: 'OS-PLUG-GLOC-0002' }
    },
    clearWatch: () => void (state = 'found'),
  }
  const page = await shop.open(PICKUP_POINTS, {
    phone: { system: 'ios', plugins: { Geolocation } },
    signedIn: true,
  })
  await page.getByText('无法获取当前位置').waitFor()
  await page.getByText('重新定位').tap()
  await page.getByRole('button', { name: /^距离最近/ }).waitFor()
})

test.each(['android', 'ios'] as const)('on %s a DELETE without a response times out', async (phone) => {
  const page = await shop.open(ADDRESSES, { phone, signedIn: true, before: (tab) => tab.clock.install() })
  await askToDeleteAddress(page)
  await page.route('**/useraddress/**', () => {})
  const sent = page.waitForRequest((request) => request.method() === 'DELETE')
  await button(page, '确定').tap()
  await sent
  await page.clock.fastForward(60_000)
  await page.getByText('网络超时，请检查网络').waitFor()
})

describe.each(['android', undefined] as const)('the back key on %s', (phone) => {
  const back = (page: Page) => (phone ? nativeSide(page).pressBack() : page.evaluate(() => history.back()))

  test('cancels a dialog before it closes the page', async () => {
    const page = await shop.open(ADDRESSES, { phone, signedIn: true })
    const methods: string[] = []
    page.on('request', (request) => methods.push(request.method()))
    await askToDeleteAddress(page)
    const form = at(page)
    await back(page)
    await button(page, '确定').waitFor({ state: 'hidden' })
    await expectAt(page, form)
    await back(page)
    await expectAt(page, ADDRESSES)
    expect(methods).not.toContain('DELETE')
  })

  test('closes a dialog that has no cancel button', async () => {
    const before = (tab: Page) => tab.route('**/useraddress/page*', (route) => route.fulfill({ status: 502 }))
    const page = await openOverHome(ADDRESSES, { phone, signedIn: true, before })
    await page.getByText('服务器维护中').waitFor()
    await back(page)
    await page.getByText('服务器维护中').waitFor({ state: 'hidden' })
    await expectAt(page, ADDRESSES)
  })

  test('closes an action sheet and a preview before the page', async () => {
    const page = await shop.open('/workshop/index', { phone, signedIn: true })
    await button(page, 'services').tap()
    for (const [opener, view] of [
      ['upload', page.locator('.van-action-sheet')],
      ['preview', page.getByRole('dialog', { name: '图片预览' })],
    ] as const) {
      await page.getByRole('button', { name: opener }).first().tap()
      await view.waitFor()
      await back(page)
      await view.waitFor({ state: 'hidden' })
      await expectAt(page, '/workshop/services')
    }
  })
})

test('on an iPhone a swipe from the left edge goes back, and no other drag does', async () => {
  const page = await openOverHome(MICRO, { phone: 'ios' })
  await page.getByText('开年动起来').first().waitFor()
  // Turns off Chromium's own swipe through the history, which the iOS shell does not have.
  await page.addStyleTag({ content: '* { touch-action: pan-y !important }' })
  await drag(page, [100, 500], [250, 0])
  await drag(page, [5, 500], [10, -200])
  expect(at(page)).toBe(MICRO)
  await drag(page, [5, 400], [250, 0])
  await expectAt(page, HOME)
})

test('on an iPhone the gallery under a swipe from the edge stays still, and follows other drags', async () => {
  const page = await openOverHome('/pages/goods/goods-detail/index?id=5002', { phone: 'ios' })
  const track = page.locator('.on-top .carousel .track').first()
  await track.locator('img').first().waitFor()
  await page.addStyleTag({ content: '* { touch-action: pan-y !important }' })
  const session = sessionOf(page)
  const offset = () =>
    track.evaluate((element) => {
      const { left } = element.getBoundingClientRect()
      return Math.round(left - element.closest('.page-view')!.getBoundingClientRect().left)
    })
  async function dragTo(...places: number[]) {
    for (const [turn, x] of places.entries()) {
      const type = turn ? 'touchMove' : 'touchStart'
      await session.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x, y: 250 }] })
    }
    const moved = await offset()
    await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
    await expect.poll(offset).toBe(0)
    return moved
  }
  expect(await dragTo(10, 15, 25, 60, 120, 60, 30)).toBe(0)
  // It ends backwards, or a fast one would turn to the next picture.
  expect(await dragTo(100, 105, 150, 220, 190, 160, 130)).toBeGreaterThan(0)
})

test.each([
  ['the back key', 'android', (page: Page) => nativeSide(page).pressBack()],
  ['a swipe', 'ios', (page: Page) => drag(page, [5, 400], [250, 0])],
  ["the browser's back", undefined, (page: Page) => page.evaluate(() => history.back())],
  ['the arrow of the bar', undefined, (page: Page) => button(page, '返回').tap()],
] as const)(
  '%s leads from a paid gift to the orders, not back to the purchase',
  async (_way, phone, goBack) => {
    const page = await openOverHome('/pages/gift/diy/gift/index', { phone, signedIn: true })
    await page.getByText('请从订单列表打开这份礼物').waitFor()
    await page.addStyleTag({ content: '* { touch-action: pan-y !important }' })
    await goBack(page)
    await expectAt(page, '/pages/order/order-list/index')
    expect(await page.locator('.page-view').count()).toBe(1)
  },
)

test('while a page is dragged, the one below takes no taps, also when the dragged page did not slide in', async () => {
  const page = await openOverHome(MICRO, { phone: 'ios' })
  // On a full stack, the last of these replaces the top page.
  for (let n = 0; n < 9; n++) {
    await follow(page, `${MICRO}&n=${n}`)
    await expectAt(page, `${MICRO}&n=${n}`)
  }
  await page.locator('.on-top:not(.arriving)').waitFor()
  await page.addStyleTag({ content: '* { touch-action: pan-y !important }' })
  const session = sessionOf(page)
  for (const x of [5, 50, 100]) {
    const type = x === 5 ? 'touchStart' : 'touchMove'
    await session.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x, y: 400 }] })
  }
  await expect.poll(() => page.locator('.page-view:not(.covered)').count()).toBe(2)
  expect(await page.evaluate(() => document.elementFromPoint(20, 300)!.matches('.on-top'))).toBe(true)
})

describe('web pages', () => {
  const OURS = '/cfshop-h5/agreement/user.html'
  const BANK = 'https://bank.example/pay'
  const nativeUrls = (page: Page) =>
    nativeSide(page)
      .calls('InAppBrowser', 'openInWebView')
      .map(({ url }) => url)

  async function followLinkInFrame(page: Page, url: string) {
    const frame = page.frameLocator('iframe')
    await frame.getByText('我们收集什么').waitFor()
    await frame.locator('body').evaluate((body, href) => (body.innerHTML = `<a href="${href}">link</a>`), url)
    await frame.getByText('link').tap()
  }

  test("on a phone a stranger's page opens in a native web view, never in an iframe", async () => {
    const page = await openOverHome(webPage(BANK), { phone: 'ios' })
    await expect.poll(() => nativeUrls(page)).toEqual([BANK])
    expect(await page.locator('iframe').count()).toBe(0)
    await nativeSide(page).emit('InAppBrowser', 'browserClosed')
    await expectAt(page, HOME)
  })

  test("a phone's own browser shows a page by http:, which the native web view refuses", async () => {
    const url = 'http://news.example/'
    const page = await openOverHome(webPage(url), { phone: 'android' })
    await expect.poll(() => nativeSide(page).calls('AppLauncher', 'openUrl')).toEqual([{ url }])
    await expectAt(page, HOME)
  })

  test('the native web view closes when another page comes to the top', async () => {
    const page = await openOverHome(webPage(BANK), { phone: 'android' })
    await expect.poll(() => nativeUrls(page)).toEqual([BANK])
    await nativeSide(page).openLink(`yuexuan:/${MICRO}`)
    await expectAt(page, MICRO)
    await expect.poll(() => nativeSide(page).calls('InAppBrowser', 'close')).toHaveLength(1)
    await nativeSide(page).pressBack()
    await expectAt(page, HOME)
  })

  test("on a phone a link in one of our pages can't bring a stranger's page into the iframe", async () => {
    const page = await openOverHome(webPage(OURS), { phone: 'ios' })
    await followLinkInFrame(page, BANK)
    await expect.poll(() => nativeUrls(page)).toEqual([expect.stringContaining(OURS)])
    expect(await page.locator('iframe').count()).toBe(0)
  })

  test.each([true, false])('links in a web page leave no entries (Navigation API: %s)', async (hasApi) => {
    const before = (tab: Page) => hasApi || tab.addInitScript('window.navigation = undefined')
    const page = await openOverHome(MICRO, { before })
    await follow(page, webPage(OURS))
    await followLinkInFrame(page, `${OURS}?next`)
    await page.frameLocator('iframe').getByText('我们收集什么').waitFor()
    await page.locator('.page-view.on-top').getByRole('button', { name: '返回' }).tap()
    await expectAt(page, MICRO)
    await page.evaluate(() => history.back())
    await expectAt(page, HOME)
  })
})
