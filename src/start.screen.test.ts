import type { Page } from 'playwright-core'
import { expect, test, vi } from 'vitest'
import { apiIdle } from '../tests/clock'
import { useShop } from '../tests/shop'
import { sees } from '../tests/steps'

const shop = useShop()

/** The endpoints that the page asks, each with the user's token. */
function watchCalls(page: Page) {
  const calls: { endpoint: string; token?: string }[] = []
  page.on('request', (request) => {
    const [, endpoint] = request.url().match(/\/mallapi\/([^?]+)/) ?? []
    if (endpoint) calls.push({ endpoint, token: request.headers()['third-session'] })
  })
  return calls
}

const HOME = ['thememobile', 'pagedevise/detail', 'advertisementinfo/detail']

test.for<{ name: string; address: string; system?: 'ios'; asks: string[] }>([
  { name: 'the home tab', address: '', asks: HOME },
  // The phone reports its network first, and the app launches a moment later.
  { name: "an iPhone's home tab", address: '', system: 'ios', asks: HOME },
  {
    name: 'a designed page',
    address: '/pages/micro-page/index?id=2002',
    asks: ['thememobile', 'pagedevise/detail'],
  },
  {
    name: 'a shared goods page',
    address: '/pages/goods/goods-detail/index?id=5001&sharer_user_code=U7&gdt_vid=ad',
    asks: ['thememobile', 'goodsspu/getGoodsById'],
  },
])('what $name needs is asked for once, before the app has come', async ({ address, asks, system }) => {
  let calls: ReturnType<typeof watchCalls> = []
  const page = await shop.open(address, {
    signedIn: true,
    phone: system,
    async before(phone) {
      // Not the first start, which also looks for what an earlier installation has stored.
      await phone.addInitScript(() => localStorage.setItem('shop-kept', '1'))
      calls = watchCalls(phone)
      await phone.route('**/assets/start-*.js', async (route) => {
        await expect.poll(() => calls.map(({ endpoint }) => endpoint)).toEqual(asks)
        await route.continue()
      })
    },
  })
  await page.locator('.page-view img').first().waitFor()
  await apiIdle(page)
  const token = await page.evaluate(() => JSON.parse(localStorage.getItem('shop.third_session')!) as string)
  const early = calls.filter(({ endpoint }) => asks.includes(endpoint))
  expect(early).toEqual(asks.map((endpoint) => ({ endpoint, token })))
  // When the browser scrolls something into view, it could push the whole app up.
  expect(await page.evaluate(() => document.documentElement.scrollHeight - innerHeight)).toBe(0)
})

test('the home tab of an iPhone that names its network late can be scrolled', async () => {
  const getStatus = async () => {
    await new Promise((late) => setTimeout(late, 1000))
    return { connected: true, connectionType: 'wifi' }
  }
  const page = await shop.open('', { phone: { system: 'ios', plugins: { Network: { getStatus } } } })
  await page.getByRole('link', { name: '新年礼遇季' }).waitFor()
  await page.locator('.still').waitFor({ state: 'detached' })
})

test('what got no response before the app had come is asked for again', async () => {
  const page = await shop.open('', {
    before: (phone) => phone.route(/thememobile|pagedevise/, (route) => route.abort(), { times: 2 }),
  })
  await page.getByRole('link', { name: '新年礼遇季' }).waitFor()
  expect(await page.getByRole('dialog').count()).toBe(0)
})

test('nobody is shown an old response, also where a gateway lets browsers keep them', async () => {
  const { handle, state } = shop.store
  vi.spyOn(shop.store, 'handle').mockImplementation((request, response, next) => {
    response.setHeader('Cache-Control', 'max-age=60')
    return handle(request, response, next)
  })
  const { first } = state.members
  const page = await shop.open('/pages/order/order-detail/index?id=9002', { signedIn: true })
  await sees(page, '待付款')
  state.orders.cancel(first, state.orders.get(first, '9002'))
  await page.reload()
  await sees(page, '交易关闭')
})

test('a refusal right at the start shows its dialog, also if the request for the dialog got lost', async () => {
  const page = await shop.open('/pages/user/user-address/list/index', {
    signedIn: true,
    async before(phone) {
      await phone.route('**/assets/controls-*.js', (route) => route.abort(), { times: 1 })
      await phone.route('**/useraddress/page*', (route) => route.fulfill({ status: 502 }))
    },
  })
  await page.getByRole('dialog').getByText('服务器维护中').waitFor()
})

test.for(['start-*.js', '*.css'])('a start without its %s says so, and can be tried again', async (file) => {
  let isLost = true
  const page = await shop.open('', {
    before: (phone) =>
      phone.route(`**/assets/${file}`, (route) =>
        isLost ? route.fulfill({ status: 404 }) : route.continue(),
      ),
  })
  await page.getByText('加载失败，请检查网络后再试').waitFor()
  isLost = false
  await page.getByRole('button', { name: '重新加载' }).tap()
  await page.getByRole('link', { name: '新年礼遇季' }).waitFor()
})

test.for(['<script src="/added.js"></script>', '<link rel="stylesheet" href="/added.css" />'])(
  'what somebody else has added to the page may fail: %s',
  async (added) => {
    const page = await shop.open('', {
      async before(phone) {
        await phone.route('**/added.*', (route) => route.abort())
        await phone.route(/\/$/, async (route) => {
          const response = await route.fetch()
          const html = await response.text()
          await route.fulfill({
            response,
            body: html.replace('<style>', `${added}$&`),
          })
        })
      },
    })
    await page.getByRole('link', { name: '新年礼遇季' }).waitFor()
  },
)
