import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { apiIdle } from '../../../../tests/clock'
import { useShop } from '../../../../tests/shop'
import { follow, top } from '../../../../tests/steps'

const shop = useShop()
const WEB = '/pages/public/webview/webview'
const webPage = (url: string) => `${WEB}?url=${encodeURIComponent(url)}&title=x`

const frameAddress = async (page: Page) => new URL((await page.locator('iframe').getAttribute('src'))!)
const route = (page: Page) => new URL(page.url()).hash.split('?')[0]

const AGREEMENT = '/cfshop-h5/agreement/user.html'

/** What the agreement in the frame can read of the app. */
async function reached(page: Page) {
  const frame = top(page).frameLocator('iframe')
  await frame.getByText('我们收集什么').waitFor()
  return frame.locator('body').evaluate(() => {
    try {
      return parent.document.title
    } catch {
      return 'nothing'
    }
  })
}

test('a web page shows in a frame that cannot reach the app', async () => {
  const page = await shop.open(webPage(AGREEMENT), { signedIn: true })
  expect(await reached(page)).toBe('nothing')
})

/** A host with a certificate, from which the shop comes too. */
const SECURE = 'https://shop.example'

async function serveSecurely(page: Page) {
  const { origin } = new URL(page.url())
  await page.route(`${SECURE}/**`, async (route) => {
    const { pathname, search } = new URL(route.request().url())
    await route.fulfill({ response: await route.fetch({ url: origin + pathname + search }) })
  })
}

test('on a website with a certificate, a page by http: is asked for by https:', async () => {
  const page = await shop.open()
  await serveSecurely(page)
  await page.route('https://news.example/', (route) =>
    route.fulfill({ body: '<p>Article</p>', contentType: 'text/html' }),
  )
  await page.goto(`${SECURE}/#${webPage('http://news.example/')}`)
  await page.frameLocator('iframe').getByText('Article').waitFor()

  await follow(page, webPage(`http://shop.example${AGREEMENT}`))
  expect(await reached(page)).toBe('nothing')
})

test("on a phone the group's own page stays in the app, also by http:", async () => {
  const page = await shop.open('', { phone: 'android' })
  await serveSecurely(page)
  await page.goto(`${SECURE}/#${webPage(`http://shop.example${AGREEMENT}`)}`)
  expect(await reached(page)).toBe('nothing')

  // The shop itself must not open in a frame of the shop.
  await follow(page, webPage('http://shop.example/#/pages/micro-page/index?id=2008'))
  await expect.poll(() => route(page)).toBe('#/pages/micro-page/index')
  await follow(page, webPage('http://shop.example'))
  await expect.poll(() => route(page)).toBe('#/pages/home/index')
})

test.each(['javascript:document.body.remove()', 'file:///etc/hosts', 'data:text/html,x', ''])(
  '%j is no web address',
  async (url) => {
    const page = await shop.open(webPage(url))
    await page.getByText('这个网页打不开').waitFor()
    expect(await page.locator('iframe').count()).toBe(0)
  },
)

test('a link as the share menu copies it opens its page, and credits nobody', async () => {
  const page = await shop.open()
  const copied = `${new URL(page.url()).origin}/#/pages/micro-page/index?id=2008&sharer_user_code=QH1007`
  await follow(page, webPage(copied))
  await page.getByText('品牌专柜').waitFor()
  expect(new URL(page.url()).hash).toBe('#/pages/micro-page/index?id=2008')
})

test('only the lottery is told who the user is', async () => {
  const other = '/cfshop-h5/agreement/user.html?from=/cfshop-h5/activities/LuckyDraw/nineGrid/index.html'
  const page = await shop.open(webPage(other), { signedIn: true })
  expect((await frameAddress(page)).search).not.toContain('session')
})

test.each([WEB, '/pages/public/activity/webview'])('%s names the host of a stranger’s page', async (view) => {
  const host = `login.qinghe.example.${'long.'.repeat(8)}stranger.example`
  const page = await shop.open(`${view}?title=账号登录&url=${encodeURIComponent(`https://${host}/`)}`)
  const heading = page.locator('header').getByText(host)
  const end = async (element: Locator) => {
    const { y, height } = (await element.boundingBox())!
    return y + height
  }
  // What has no room is its beginning.
  expect(await end(heading)).toBeLessThan((await end(page.locator('header'))) + 1)
  expect(await page.locator('header').getByText('账号登录').count()).toBe(0)
})

test('sharing an activity loads its page again, with what the share has earned; an agreement stays', async () => {
  const asked: (string | null)[] = []
  for (const url of ['/cfshop-h5/agreement/user.html', '/cfshop-h5/agreement/user.html?id=9']) {
    const page = await shop.open(webPage(url), { signedIn: true })
    await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
    page.on('request', (request) => {
      const { pathname, searchParams } = new URL(request.url())
      if (pathname.endsWith('/actmarket/share')) asked.push(searchParams.get('actId'))
    })
    await page.frameLocator('iframe').getByText('我们收集什么').waitFor()
    await page.getByRole('button', { name: '分享' }).tap()
    if (url.includes('id=')) await page.locator('iframe[src*="id=9&times="]').waitFor()
    else await page.getByText('链接已复制').waitFor()
  }
  expect(asked).toEqual(['9'])
})

/** Opens the lottery from the home tab, as a banner does. */
async function openLottery(signedIn: boolean) {
  const page = await shop.open('', { signedIn })
  await page.getByText('青禾百货').waitFor()
  await follow(page, `${WEB}?type=nineGrid&id=9`)
  return page
}

test('the lottery knows its player, and its link opens when the player goes back', async () => {
  const page = await openLottery(true)
  await page.frameLocator('iframe').getByText('今天还可以抽 1 次').waitFor()
  const { pathname, searchParams } = await frameAddress(page)
  expect(pathname).toBe('/cfshop-h5/activities/LuckyDraw/nineGrid/index.html')
  expect(Object.fromEntries(searchParams)).toEqual({
    id: '9',
    'client-type': 'MA',
    'app-id': 'demo-app',
    'third-session': await page.evaluate(() => JSON.parse(localStorage['shop.third_session'])),
  })

  // Without an origin it could neither ask the API nor store anything.
  expect(
    await page
      .frames()
      .at(-1)!
      .evaluate(() => origin),
  ).toBe(new URL(page.url()).origin)

  // The activity's record says where to go on to.
  await apiIdle(page)
  await page.getByRole('button', { name: '返回' }).tap()
  await expect.poll(() => page.url()).toContain('#/pages/micro-page/index?id=2001')
  await page.getByRole('button', { name: '返回' }).tap()
  await expect.poll(() => route(page)).toBe('#/pages/home/index')
})

test('as the first page, the lottery opens over one that leads on to the shop', async () => {
  const page = await shop.open(`${WEB}?scene=${encodeURIComponent('nineGrid?id=9&x=1')}`, { signedIn: true })
  await page.frameLocator('iframe').getByText('今天还可以抽 1 次').waitFor()
  expect(route(page)).toBe('#/pages/public/activity/webview')
  await apiIdle(page)
  await page.getByRole('button', { name: '返回' }).tap()
  await expect.poll(() => page.url()).toContain('#/pages/micro-page/index?id=2001')
})
