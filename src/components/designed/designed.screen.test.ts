import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { apiIdle, passTime, passUntil, renderIdle, withClock } from '../../../tests/clock'
import { at, designPage, dismiss, drag, pullDown, scrollTo, watchQueries } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import { follow, hold, tap, top } from '../../../tests/steps'

const shop = useShop()
const MICRO = (id: number) => `/pages/micro-page/index?id=${id}`
const band = (title: string) => ({ componentName: 'headdivComponent', data: { title } })
const NOTICE = { componentName: 'noticeComponent', data: {} }
/** Only pages that have it fetch its file, while the app itself fetches some others after its start. */
const SWIPER = { componentName: 'swiperComponent', data: {} }
const SWIPER_FILE = '**/DivSwiper-*.js*'
const END = 1e6

test('of a hundred blocks only those near the screen are drawn, and the rest as the page is scrolled', async () => {
  const bands = Array.from({ length: 100 }, (_, index) => band(`第${index + 1}块`))
  const page = await shop.open(MICRO(1), { before: (phone) => designPage(phone, 1, bands) })
  await page.getByText('第21块').waitFor()
  await renderIdle(page)
  expect(await page.locator('.band').count()).toBeLessThan(50)

  await expect.poll(() => scrollTo(page, END).then(() => page.getByText('第100块').count())).toBe(1)
})

test('poor records, unknown types and lost pictures leave the page standing', async () => {
  const page = await shop.open('/workshop/blocks')
  const errors: string[] = []
  page.on('pageerror', ({ message }) => errors.push(message))
  page.on(
    'console',
    (line) => line.type() === 'error' && !line.text().includes('404') && errors.push(line.text()),
  )

  await expect.poll(() => scrollTo(page, END).then(() => page.getByText('到底了').count())).toBe(2)
  await page.locator('#anchor-hot-zone-0-0').tap()
  expect(at(page)).toBe('/workshop/blocks')
  expect(await page.locator('.scroller').evaluate(({ scrollWidth }) => scrollWidth)).toBe(390)
  expect(errors).toEqual([])
})

test('a block whose file is late holds up only what is below it', async () => {
  let release!: () => void
  const page = await shop.open(MICRO(1), {
    async before(phone) {
      await designPage(phone, 1, [band('第一块'), NOTICE, band('第三块')])
      release = await hold(phone, '**/DivNotice-*.js')
    },
  })
  await page.getByText('第一块').waitFor()
  expect(await page.getByText('第三块').count()).toBe(0)
  release()
  await page.getByText('第三块').waitFor()
})

test.each<[string, (page: Page) => unknown]>([
  ['when the line is back', (page) => page.evaluate(() => window.dispatchEvent(new Event('online')))],
  ['at a pull', pullDown],
  ['when the page is scrolled to it', (page) => scrollTo(page, END)],
])('the file of a block that a bad line has lost is fetched again %s', async (_when, act) => {
  const above = Array.from({ length: 25 }, (_, index) => band(`第${index + 1}块`))
  const page = await shop.open(MICRO(1), {
    async before(phone) {
      await withClock(phone)
      await designPage(phone, 1, [...above, SWIPER, band('最后一块')])
      await phone.route(SWIPER_FILE, (route) => route.abort())
    },
  })
  await page.getByText('第25块').waitFor()
  // In its first seconds, the page fetches the files of all blocks ahead.
  await passTime(page, 5000, 'runFor')
  await apiIdle(page)
  await page.unroute(SWIPER_FILE)
  expect(await page.getByText('最后一块').count()).toBe(0)
  await act(page)
  await page.getByText('最后一块').waitFor()
})

/** Opens a page whose second block has lost its file, and counts how often that is asked for. */
async function openWithoutSwiper(failures = Infinity) {
  const lost = { count: 0 }
  const page = await shop.open(MICRO(1), {
    async before(phone) {
      await withClock(phone)
      await designPage(phone, 1, [band('第一块'), SWIPER, band('第三块')])
      await phone.route(SWIPER_FILE, (route) => (lost.count++ < failures ? route.abort() : route.continue()))
    },
  })
  await page.getByText('第一块').waitFor()
  return { page, lost }
}

test('the file of a block that the user waits for is fetched until it comes', async () => {
  const { page } = await openWithoutSwiper(6)
  await passUntil(page.getByText('第三块'))
})

test('a file that stays lost is fetched ever less often, and the user can load the app again', async () => {
  const { page, lost } = await openWithoutSwiper()
  const failed = top(page).getByText('页面加载失败')
  await passUntil(failed)
  const { count } = lost
  await passTime(page, 20_000)
  expect(lost.count).toBe(count)

  await page.context().setOffline(true)
  await tap(page, '重试')
  await expect.poll(() => lost.count).toBeGreaterThan(count)
  await page.getByText('网络连接失败').waitFor()
  expect(await failed.isVisible()).toBe(true)

  await page.context().setOffline(false)
  await Promise.all([page.waitForEvent('load'), tap(page, '重试')])
  await page.unroute(SWIPER_FILE)
  await passUntil(page.getByText('第三块'))
})

test('no lost file is fetched for a page that is covered', async () => {
  const { page, lost } = await openWithoutSwiper()
  await designPage(page, 2, [band('另一页')])
  await passUntil(page.getByText('页面加载失败'))
  const { count } = lost
  await follow(page, MICRO(2))
  await top(page).getByText('另一页').waitFor()
  await passTime(page, 60_000)
  await apiIdle(page)
  expect(lost.count).toBe(count)
})

test('a micro-page that never arrived comes with a pull, and one that stands is not fetched again', async () => {
  let online = false
  const page = await shop.open('/pages/micro-page/index?scene=2001%26more', {
    before: (phone) =>
      phone.route('**/pagedevise/detail*', (route) => (online ? route.continue() : route.abort())),
  })
  await dismiss(page)
  const asked = watchQueries(page, '/pagedevise/detail')
  online = true
  await pullDown(page)
  await page.getByText('青禾美妆馆').waitFor()
  await pullDown(page)
  await page.locator('.pull').waitFor({ state: 'detached' })
  expect(asked).toEqual([{ pageType: '3', id: '2001' }])
})

test.each([320, 390, 768])('at %i px the end of the page brings further articles', async (width) => {
  const page = await shop.open('/pages/third-tab/index', {
    width,
    before: (phone) =>
      phone.route('**/articleinfo/page*', (route) => {
        const size = route.request().url().includes('current=1') ? 10 : 3
        const records = Array.from({ length: size }, (_, index) => ({
          id: `${size}-${index}`,
          articleTitle: '文章',
          picUrl: '',
        }))
        return route.fulfill({ json: { code: 0, data: { records } } })
      }),
  })
  const articles = page.locator('article')
  await expect.poll(() => articles.count()).toBe(10)
  await expect.poll(() => drag(page, [150, 700], [0, -600]).then(() => articles.count())).toBe(13)
})

test.each([320, 390, 768])('at %i px pop-ups come one at a time, by priority', async (width) => {
  const page = await shop.open('/workshop/pop-ups', { width, signedIn: 'second', before: withClock })
  await page.getByRole('dialog').waitFor()
  await apiIdle(page)
  // The flash sale's dialog joins the queue half a second after its response.
  await passTime(page, 500)
  const seen: string[] = []
  while (await page.getByRole('dialog').count()) {
    seen.push(await page.getByRole('dialog').getByRole('heading').innerText())
    await page.getByRole('button', { name: '关闭' }).tap()
  }
  // Which comes first is a race; the order of those that waited is not.
  const ORDER = [
    'divNewCostomerDialog',
    'divRedPacketDialog',
    'divSeckillDialog',
    'PopLottery',
    'divCouponnumDialog',
    'divDistributionDialog',
  ]
  // The birthday gift and the advert are left out: which of the two comes depends on earlier visits.
  const waited = seen.slice(1).filter((name) => ORDER.includes(name))
  expect(waited).toEqual(ORDER.filter((name) => name !== seen[0]))
})

test('zones lie where their fractions say, the later one on top; a timer zone leads nowhere', async () => {
  const hotZones = [
    { leftPer: 0.25, topPer: 0.1, widthPer: 0.5, heightPer: 0.3, pageUrl: MICRO(2001) },
    {
      leftPer: 0.5,
      topPer: 0.1,
      widthPer: 0.5,
      heightPer: 0.3,
      pageUrl: '/pages/goods/goods-detail/index?id=5',
    },
    { topPer: 0.6, widthPer: 0.1, heightPer: 0.4, pageUrl: 'customcomponentseckilltimer' },
  ]
  const advert = {
    componentName: 'advertComponent',
    data: { height: 200, swiperList: [{ imageUrl: '', hotZones }] },
  }
  const page = await shop.open(MICRO(1), {
    width: 375,
    before: (phone) => designPage(phone, 1, [band('标题'), advert]),
  })
  const top = 45
  expect(await page.locator('#swiper-hot-zone-0').boundingBox()).toEqual({
    x: 93.75,
    y: top + 20,
    width: 187.5,
    height: 60,
  })
  expect((await page.locator('#swiper-hot-zone-2').boundingBox())!.width).toBe(375)

  await page.touchscreen.tap(300, top + 180)
  expect(at(page)).toBe(MICRO(1))
  await page.touchscreen.tap(250, top + 50)
  await expect
    .poll(() => decodeURIComponent(at(page)))
    .toBe('/pages/goods/goods-detail/index?id=5&source_module=热区组件')
})

test('anchor tabs bring their section under the bar; swiper tabs and swipes keep in step', async () => {
  let showPictures!: () => void
  const guide = await shop.open(MICRO(2008), {
    before: async (page) => (showPictures = await hold(page, '**/shelves/*')),
  })
  // As in Safari, which lets late pictures push away what is on screen.
  await top(guide)
    .locator('.scroller')
    .evaluate((scroller) => (scroller.style.overflowAnchor = 'none'))
  await guide.locator('#tab-icon-2').tap()
  const section = guide.locator('#section2')
  const isUnderBar = () =>
    expect.poll(async () => Math.abs((await section.boundingBox())!.y - 45)).toBeLessThan(1)
  await isUnderBar()
  const { height } = (await section.boundingBox())!
  showPictures()
  await expect.poll(async () => (await section.boundingBox())!.height).toBeGreaterThan(height)
  await isUnderBar()

  const home = await shop.open()
  await home.locator('#nav-button-0-0-0').waitFor()
  await expect.poll(() => scrollTo(home, 900).then(() => home.locator('#tab-icon-3').count())).toBe(1)
  await home.locator('#tab-icon-3').tap()
  const goods = home.locator('.cur').getByText('速干短袖')
  await goods.scrollIntoViewIfNeeded()
  await drag(home, [320, (await goods.boundingBox())!.y], [-250, 0])
  await home.locator('[aria-selected="true"] #tab-icon-0').waitFor()
  await home.locator('.cur .ranking').getByText('赣南脐橙').waitFor()
})

test('on an iPhone, lost pictures that come back leave the chosen section in its place', async () => {
  let isLineBad = true
  const guide = await shop.open(MICRO(2008), {
    async before(page) {
      await page.addInitScript(() => (CSS.supports = () => false))
      await page.route('**/shelves/*', (route) => (isLineBad ? route.abort() : route.fallback()))
    },
  })
  await top(guide)
    .locator('.scroller')
    .evaluate((scroller) => (scroller.style.overflowAnchor = 'none'))
  const lost = top(guide).locator('[data-lost]')
  await expect.poll(() => lost.count()).toBeGreaterThan(2)
  await guide.locator('#tab-icon-2').tap()
  isLineBad = false
  await guide.evaluate(() => dispatchEvent(new Event('online')))
  await expect.poll(() => lost.count()).toBe(0)
  await renderIdle(guide)
  expect((await guide.locator('#section2').boundingBox())!.y).toBeCloseTo(45, 0)
})

test('a preselected tab far along its row is brought into sight', async () => {
  const navButtons = Array(12).fill({ navName: '页签', itemWidth: 70, isNewPage: 0, pageUrl: MICRO(2001) })
  const tabs = { componentName: 'goodsCategoryComponent', data: { navButtons, selectPoi: 9 } }
  const page = await shop.open(MICRO(1), { before: (phone) => designPage(phone, 1, [tabs]) })
  await expect.poll(async () => (await page.locator('#category-nav-9').boundingBox())!.x).toBeLessThan(300)
})
