import { expect, test } from 'vitest'
import { apiIdle } from '../../../tests/clock'
import { at, dismiss, drag, pullDown, scrollTo, watchQueries } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import { hold } from '../../../tests/steps'

const shop = useShop()

test('the home tab shows its designed page under the themed bars', async () => {
  const page = await shop.open()

  await page.getByText('青禾百货').waitFor()
  await page.getByRole('link', { name: '新年礼遇季' }).waitFor()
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
  const picture = home.locator('#oneline-hot-zone-0-1')
  await picture.waitFor()
  await apiIdle(page)
  await scrollTo(page, 200)
  await picture.tap({ trial: true })
  const { y } = (await picture.boundingBox())!

  await picture.tap()
  await page.getByText('素织女装').waitFor()
  expect(new URL(page.url()).hash).toBe('#/pages/micro-page/index?id=2002')

  await page.getByRole('button', { name: '返回' }).tap()
  await expect.poll(() => new URL(page.url()).hash).toBe('#/pages/home/index')
  expect((await picture.boundingBox())!.y).toBe(y)
})

test.each([
  ['限时秒杀', '/pages/seckill/seckill-list/index?categoryId=1'],
  ['好友砍价', '/pages/bargain/bargain-list/index'],
])('the heading %s leads to the list of its goods', async (heading, list) => {
  const page = await shop.open()
  await page.getByRole('link', { name: heading, exact: true }).tap()
  await expect.poll(() => at(page)).toBe(list)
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
  await page.getByRole('button', { name: '重试' }).tap()
  await page.getByText('青禾百货').waitFor()
})

test("when the last run's design comes with another try, the theme does too", async () => {
  let online = false
  const page = await shop.open('', {
    async before(phone) {
      await phone.addInitScript(() =>
        localStorage.setItem('shop.tabBar', JSON.stringify([{ index: 0, pagePathId: '1001' }])),
      )
      await phone.route(/thememobile|pagedevise/, (route) => (online ? route.continue() : route.abort()))
    },
  })
  await page.getByRole('button', { name: '重试' }).waitFor()
  await dismiss(page)
  online = true
  const theme = page.waitForResponse('**/mallapi/thememobile')
  await page.getByRole('button', { name: '重试' }).tap()
  await theme
  await page.locator('header', { hasText: '青禾百货' }).waitFor()
})

test.for([
  { stored: '1001', requested: ['1001'] },
  { stored: '2002', requested: ['2002', '1001'] },
])(
  "the last run's design $stored is requested beside the theme, which decides",
  async ({ stored, requested }) => {
    const ids: (string | null)[] = []
    const page = await shop.open('', {
      async before(phone) {
        await phone.addInitScript(
          (pagePathId) => localStorage.setItem('shop.tabBar', JSON.stringify([{ index: 0, pagePathId }])),
          stored,
        )
        phone.on('request', (request) => {
          const { pathname, searchParams } = new URL(request.url())
          if (pathname.endsWith('pagedevise/detail')) ids.push(searchParams.get('id'))
        })
        await phone.route('**/mallapi/thememobile', async (route) => {
          await expect.poll(() => ids).toEqual([stored])
          await route.continue()
        })
      },
    })
    await page.getByRole('link', { name: '新年礼遇季' }).waitFor()
    expect(ids).toEqual(requested)
  },
)

test.for(['2002', '1001'])("a refusal of the last run's design %s goes unnoticed", async (stored) => {
  const page = await shop.open('', {
    async before(phone) {
      await phone.addInitScript(
        (pagePathId) => localStorage.setItem('shop.tabBar', JSON.stringify([{ index: 0, pagePathId }])),
        stored,
      )
      await phone.route(
        '**/pagedevise/detail*',
        (route) => route.fulfill({ json: { code: 1, msg: '页面不存在' } }),
        { times: 1 },
      )
    },
  })
  await page.getByRole('link', { name: '新年礼遇季' }).waitFor()
  await apiIdle(page)
  expect(await page.getByText('页面不存在').count()).toBe(0)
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
  await page.getByRole('button', { name: '重试' }).waitFor()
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
  await dismiss(page)

  online = true
  await pullDown(page)
  await page.getByText('青禾百货').waitFor()

  online = false
  await pullDown(page)
  await page.getByText('服务器维护中，请稍后再来').waitFor()
  expect(await page.getByText('青禾百货').isVisible()).toBe(true)
})

test("a member's cart is counted on the tab bar; after the sign-in has run out nobody's is", async () => {
  const page = await shop.open('', { signedIn: true })
  const badge = page.getByRole('navigation').locator('b')
  await expect.poll(() => badge.allInnerTexts()).toEqual(['7'])
  await apiIdle(page)

  // At once, or a late block's request would open the login page over the bar.
  await page.getByRole('button', { name: '青禾好物' }).evaluate((tab: HTMLElement) => {
    localStorage.setItem('shop.third_session', '"unknown"')
    tab.click()
  })
  await expect.poll(() => badge.allInnerTexts()).toEqual([])
})

test('the open-screen advert counts down over the whole screen, holds the page back, and comes once', async () => {
  const page = await shop.open('', {
    advert: true,
    before: async (phone) => {
      await phone.clock.install()
      await phone.clock.pauseAt(Date.now() + 30_000)
    },
  })
  const skip = page.locator('#home-skip-btn')
  const advert = page.locator('#home-splash-ad')
  await page.locator('#category-nav-0').waitFor()
  expect(await advert.boundingBox()).toMatchObject({ y: 0, height: 844 })
  await scrollTo(page, 500)
  expect((await page.locator('#category-nav-0').boundingBox())!.y).toBeGreaterThan(0)

  const { x, y } = (await skip.boundingBox())!
  for (const left of [3, 2, 1]) {
    expect(await skip.innerText()).toBe(`跳过${left}s`)
    expect(await page.getByText('本周上新').count()).toBe(0)
    await page.clock.runFor(1000)
  }
  await advert.waitFor({ state: 'detached' })
  await page.getByRole('navigation').waitFor()
  // It ends just as a finger comes down to skip it, over a link.
  await page.touchscreen.tap(x + 5, y + 5)
  expect(at(page)).toBe('/pages/home/index')
  await page.clock.resume()
  await page.getByText('本周上新').waitFor()

  await page.reload()
  await page.getByText('本周上新').waitFor()
  expect(await advert.count()).toBe(0)
})

const LONG_ADVERT = {
  imgUrl: '/pictures/dressing/open-screen.png',
  showMinutes: '60',
  linkUrl: '/pages/micro-page/index?id=2009',
}
const withAdvert = (data: object, stored?: object) =>
  shop.open('', {
    async before(phone) {
      await phone.route('**/advertisementinfo/detail*', (route) => route.fulfill({ json: { code: 0, data } }))
      if (stored)
        await phone.addInitScript(
          (text) => localStorage.setItem('shop.image_cache', text),
          JSON.stringify(stored),
        )
    },
  })

test('an advert whose picture does not come in time covers nothing', async () => {
  const page = await shop.open()
  await page.route('**/advertisementinfo/detail*', (route) =>
    route.fulfill({ json: { code: 0, data: LONG_ADVERT } }),
  )
  await hold(page, `**${LONG_ADVERT.imgUrl}`)
  await page.reload({ waitUntil: 'commit' })
  await page.getByText('本周上新').waitFor()
})

test('an advert whose picture is lost covers nothing, and does not count as shown', async () => {
  const page = await shop.open('', {
    advert: true,
    async before(phone) {
      const json = { code: 0, data: { ...LONG_ADVERT, intervalTime: 24, intervalNumber: 1 } }
      await phone.route('**/advertisementinfo/detail*', (route) => route.fulfill({ json }))
      await phone.route(`**${LONG_ADVERT.imgUrl}`, (route) => route.fulfill({ status: 404 }))
    },
  })
  await page.getByText('本周上新').waitFor()
  expect(await page.evaluate(() => localStorage.getItem('shop.advert-shown-screen'))).toBeNull()
})

test('an advert that comes after another page was opened does not count as shown', async () => {
  const page = await shop.open()
  const shown = () => page.evaluate(() => localStorage.getItem('shop.advert-shown-screen'))
  const before = await shown()
  const json = { code: 0, data: { ...LONG_ADVERT, intervalTime: 24, intervalNumber: 2 } }
  await page.route('**/advertisementinfo/detail*', (route) => route.fulfill({ json }))
  const release = await hold(page, `**${LONG_ADVERT.imgUrl}`)
  await page.reload({ waitUntil: 'commit' })
  await page.locator('#nav-button-0-0-0').tap()
  await expect.poll(() => at(page)).toBe('/pages/micro-page/index?id=2001')
  release()
  await page.waitForLoadState()
  await apiIdle(page)
  expect(await shown()).toBe(before)
})

test('an advert that comes in time shows before home does', async () => {
  const page = await withAdvert(LONG_ADVERT)
  const release = await hold(page, `**${LONG_ADVERT.imgUrl}`)
  // The launch screen waits for the advert, but not for long.
  await page.clock.install()
  await page.clock.pauseAt(Date.now() + 30_000)
  await page.reload({ waitUntil: 'commit' })
  await apiIdle(page)
  expect(await page.locator('.launch').count()).toBe(1)
  release()
  await page.locator('#home-splash-ad').waitFor()
})

test('the advert is skipped without opening its link, and is over when the user comes back from that', async () => {
  const skipped = await withAdvert(LONG_ADVERT)
  await skipped.locator('#home-skip-btn').tap()
  await skipped.getByRole('navigation').waitFor()
  expect(at(skipped)).toBe('/pages/home/index')

  const followed = await withAdvert(LONG_ADVERT, { imgUrl: LONG_ADVERT.imgUrl, localImgUrl: '/gone.png' })
  await followed.locator(`#home-splash-ad img[src="${LONG_ADVERT.imgUrl}"]`).tap()
  expect(await followed.evaluate(() => localStorage.getItem('shop.image_cache'))).toBeNull()
  await followed.locator('#dialog-close-btn').tap()
  await followed.getByRole('button', { name: '返回' }).tap()
  await followed.getByRole('navigation').waitFor()
  expect(await followed.locator('#home-splash-ad').count()).toBe(0)
})

test.each([320, 390, 768])(
  'at %i px a finger turns banners and icons, swaps the page and pulls it anew',
  async (width) => {
    const page = await shop.open('', { width })
    await page.getByRole('link', { name: '新年礼遇季' }).waitFor()
    const asked = watchQueries(page, '/pagedevise/detail')

    await drag(page, [width * 0.2, 160], [width * 0.6, 0])
    await page.getByRole('link', { name: '把家过成诗' }).waitFor()
    const icons = (await page.locator('#nav-button-0-0-4').boundingBox())!
    await drag(page, [width * 0.8, icons.y + 20], [-width * 0.6, 0])
    await page.locator('.cur #nav-button-1-0-0').waitFor()
    expect(at(page)).toBe('/pages/home/index')

    await page.getByRole('tab', { name: '运动' }).first().tap()
    await page.locator('#image-list-item-0 img[src*="card-5014"]').waitFor()
    expect(await page.getByText('开年动起来').count()).toBe(0)
    await pullDown(page)
    await expect.poll(() => asked.map(({ id }) => id)).toEqual(['2003', '2003'])

    await page.getByRole('tab', { name: '推荐' }).tap()
    await page.locator('#nav-button-0-0-0').waitFor()
  },
)

test.each([320, 390, 768])(
  'at %i px the tabs of the third tab stay on top, and a link chooses one',
  async (width) => {
    const page = await shop.open('/pages/third-tab/index', {
      width,
      before: (phone) => phone.addInitScript(() => localStorage.setItem('shop.tab-selectPoi', '"1"')),
    })
    await page.locator('img[src*="card-5007"]').waitFor()
    expect(await page.getByRole('tab', { selected: true }).innerText()).toBe('穿搭')

    const scrolled = () => page.locator('.scroller').evaluate(({ scrollTop }) => scrollTop)
    await expect.poll(() => scrollTo(page, 500).then(scrolled)).toBeGreaterThan(300)
    await page.getByRole('tab', { name: '家居' }).tap()
    await page.locator('img[src*="card-5024"]').waitFor()
    expect(await scrolled()).toBe(0)
  },
)

test('the blank addresses lead to the home tab', async () => {
  for (const address of ['/pages/common/blank-page/index', '/pages/home/dashboard/index']) {
    const page = await shop.open(address)
    await page.getByText('青禾百货').waitFor()
    expect(await page.locator('.page-view').count()).toBe(1)
  }
})
