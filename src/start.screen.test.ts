import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { apiIdle } from '../tests/clock'
import { useShop } from '../tests/shop'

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

test.for([
  { address: '', asks: ['thememobile', 'pagedevise/detail', 'advertisementinfo/detail'] },
  { address: '/pages/micro-page/index?id=2002', asks: ['thememobile', 'pagedevise/detail'] },
  {
    address: '/pages/goods/goods-detail/index?id=5001&sharer_user_code=U7&gdt_vid=ad',
    asks: ['thememobile', 'goodsspu/getGoodsById'],
  },
])('what the page "$address" needs is asked for once, before the app has come', async ({ address, asks }) => {
  let calls: ReturnType<typeof watchCalls> = []
  const page = await shop.open(address, {
    signedIn: true,
    async before(phone) {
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
  // What is scrolled into view could otherwise push the whole app up.
  expect(await page.evaluate(() => document.documentElement.scrollHeight - innerHeight)).toBe(0)
})

test('what got no response before the app had come is asked for again', async () => {
  const page = await shop.open('', {
    before: (phone) => phone.route(/thememobile|pagedevise/, (route) => route.abort(), { times: 2 }),
  })
  await page.getByRole('link', { name: '新年礼遇季' }).waitFor()
  expect(await page.getByRole('dialog').count()).toBe(0)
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
