import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { storeTime } from '@/utils/date'
import { apiIdle, passTime, passUntil, withClock } from '../../../tests/clock'
import { nativeSide } from '../../../tests/native'
import { pullDown, smallControls, watchQueries } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import { arrives, hold, sees, seesCashier, tap, top } from '../../../tests/steps'

const shop = useShop()

const LIST = '/pages/seckill/seckill-list/index'
const DETAIL = '/pages/seckill/seckill-detail/index'

const row = (page: Page, name: string) => top(page).locator('.sale', { hasText: name })
const tab = (page: Page, name: string | RegExp) => top(page).getByRole('tab', { name })
const handOver = (page: Page) =>
  page.evaluate(() => JSON.parse(localStorage.getItem('shop.param-orderConfirm')!) as unknown)

/**
 * Sets when the hall begins that the store's clock would otherwise open: so many seconds after each question, however
 * slow the test is.
 */
function beginIn(seconds: number) {
  shop.store.state.flashSales.hall('802').hours = () => {
    const begins = storeTime().add(seconds, 'second')
    return { begins, ends: begins.add(1, 'hour') }
  }
}

test('a hall begins on screen, and what is bought at its price counts as sold', async () => {
  beginIn(60)
  const { flashSales } = shop.store.state
  const shoe = flashSales.items.find(({ id }) => id === '85014')!
  Object.assign(shoe, { limit: 200, sold: 199 })
  const page = await shop.open(`${LIST}?categoryId=1`, { signedIn: true, before: withClock })
  await row(page, '跑鞋').getByText('100%').waitFor()
  expect(await row(page, '跑鞋').getByText('售罄').count()).toBe(0)
  expect(await smallControls(page)).toEqual([])
  await tab(page, '鲜选').tap()
  await row(page, '脐橙').waitFor()
  await tab(page, '品牌').tap()
  await row(page, '跑鞋').waitFor()

  await tab(page, /即将开始/).tap()
  await row(page, '口红').getByText('0%').waitFor()
  beginIn(-1)
  await passUntil(tab(page, /抢购中/).nth(1))
  await row(page, '羽毛球拍').tap()
  await sees(page, '距离结束')
  await tap(page, '立即购买')
  await arrives(page, '/pages/order/order-confirm/index')
  expect(await handOver(page)).toMatchObject({ source: 3, shoppingCarItemIds: '85017', relationId: '802' })
  await tap(page, '提交订单')
  await seesCashier(page)
  expect(flashSales.soldOf(flashSales.items.find(({ id }) => id === '85017')!)).toBe(1)
})

test('without categories the hours stay in place while goods load, or the hours themselves', async () => {
  const page = await shop.open(LIST, {
    before: (phone) =>
      phone.route('**/seckillcategory/list', (route) => route.fulfill({ json: { code: 0, data: [] } })),
  })
  await row(page, '跑鞋').waitFor()
  const place = await tab(page, /点场/).last().boundingBox()
  await hold(page, '**/seckillinfo/page*')
  await tab(page, /点场/).last().tap()
  await row(page, '跑鞋').waitFor({ state: 'detached' })
  expect(await tab(page, /点场/).last().boundingBox()).toEqual(place)

  await hold(page, '**/seckillhall/**')
  await pullDown(page)
  await tab(page, /点场/).first().waitFor({ state: 'detached' })
  const caption = top(page).getByText('不能错过')
  await expect.poll(async () => (await caption.boundingBox())!.y).toBeLessThan(place!.y + place!.height)
})

test('a share is reported when its sheet opens, and not again when it is done', async () => {
  const SDK = 'Sensorsdata-UniPlugin-App'
  const page = await shop.open(`${DETAIL}?seckillHallInfoId=8015002`, {
    signedIn: true,
    phone: { system: 'android', plugins: { [SDK]: { track: () => ({}) }, Share: { share: () => ({}) } } },
  })
  await top(page).locator('[data-name*=分享]').first().tap()
  await page.getByText('分享给好友').tap()
  await page.getByText('分享给好友').waitFor({ state: 'hidden' })
  await nativeSide(page).pressBack()
  const events = async () =>
    (await nativeSide(page).calls(SDK, 'track')).map((call) => (call as { event: string }).event)
  await expect.poll(events).toContain('GoodsDetailPageLeave')
  expect((await events()).filter((event) => event === 'GoodsShareOrCollect')).toHaveLength(1)
})

test('a shared list opens the category on screen, and not a hall that is gone tomorrow', async () => {
  const page = await shop.open(`${LIST}?id=85002&seckillHallId=801&categoryId=1`, {
    phone: { system: 'android', plugins: { Share: { share: () => ({}) } } },
  })
  await tab(page, '鲜选').tap()
  await row(page, '脐橙').waitFor()
  await top(page).getByRole('button', { name: '分享', exact: true }).tap()
  const { calls } = nativeSide(page)
  await expect.poll(() => calls('Share', 'share')).toMatchObject([{ title: '鲜选秒杀列表' }])
  const [{ url }] = calls('Share', 'share') as { url: string }[]
  expect(url.split('#')[1]).toBe(`${LIST}?categoryId=2`)
})

test('time in the background is no part of the reported stay', async () => {
  const SDK = 'Sensorsdata-UniPlugin-App'
  const page = await shop.open(LIST, {
    phone: { system: 'android', plugins: { [SDK]: { track: () => ({}) } } },
    before: withClock,
  })
  const phone = nativeSide(page)
  await tab(page, /抢购中/)
    .first()
    .waitFor()
  await phone.toBackground()
  await passTime(page, 200_000)
  await phone.toFront()
  await phone.pressBack()
  const stays = () => JSON.stringify(phone.calls(SDK, 'track')).match(/(?<="stay_duration":)\d+/g)
  await expect.poll(stays).not.toBeNull()
  expect(Number(stays()![0])).toBeLessThan(200)
})

test('after a night the sales are those of the new day', async () => {
  const page = await shop.open(LIST, { before: withClock })
  await tab(page, /抢购中/)
    .first()
    .waitFor()
  await apiIdle(page)
  await page.route('**/seckillhall/list*', (route) => route.fulfill({ json: { code: 0, data: [] } }))
  const asked = watchQueries(page, '/seckillhall/list')
  const morning = storeTime().startOf('day').add(33, 'hour')
  // The phone has slept: its clock has gone on, and its timers have not.
  await page.clock.setSystemTime(morning.time)
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await expect.poll(() => asked.map(({ curDate }) => curDate)).toEqual([morning.format('YYYY-MM-DD')])
  await tab(page, /抢购中/)
    .first()
    .waitFor({ state: 'detached' })
})

test('before the hall begins, the item is bought at its retail price', async () => {
  beginIn(600)
  const page = await shop.open(`${DETAIL}?seckillHallInfoId=8025001`, { signedIn: 'second' })
  await sees(page, '距离开始')
  expect(await smallControls(page)).toEqual([])
  expect(await top(page).getByRole('button', { name: '即将开始' }).isDisabled()).toBe(true)
  await tap(page, '领券')
  await top(page).getByRole('button', { name: '立即领取' }).first().tap()
  await page.getByText('领取成功').waitFor()
  await tap(page, '确定')
  await tap(page, '秒杀规则')
  await sees(page, '售完即止')
  await tap(page, '关闭')
  await tap(page, /零售价购买/)
  await arrives(page, '/pages/order/order-confirm/index')
  expect(await handOver(page)).toMatchObject({
    source: 2,
    shoppingCarItemIds: { spuId: '5001', skuId: '500101', quantity: 1, specInfo: '正红 #520' },
  })
})

test('a hall that begins under the checkout disturbs nobody there', async () => {
  beginIn(60)
  const page = await shop.open(`${DETAIL}?seckillHallInfoId=8025001`, { signedIn: true, before: withClock })
  await sees(page, '距离开始')
  await tap(page, /零售价购买/)
  await arrives(page, '/pages/order/order-confirm/index')
  await sees(page, '提交订单')
  const asked: string[] = []
  page.on('request', (request) => asked.push(request.url()))
  await passTime(page, 90_000, 'runFor')
  expect(asked.filter((url) => url.includes('/seckillinfo/'))).toEqual([])
  await hold(page, '**/seckillinfo/*')
  await tap(page, '返回')
  await expect.poll(() => asked.some((url) => url.includes('/seckillinfo/'))).toBe(true)
  // The goods can be bought at once, also while the store is too busy to respond.
  await top(page).getByRole('button', { name: '立即购买' }).waitFor()
})

test('when a hall begins or ends, all phones ask for little, and ever less often', async () => {
  const page = await shop.open(`${DETAIL}?seckillHallInfoId=8025001`, {
    before: (opened) => {
      beginIn(5)
      return withClock(opened)
    },
  })
  await sees(page, '商品信息')
  await apiIdle(page)
  const asked: string[] = []
  page.on('request', (request) => request.url().includes('/mallapi/') && asked.push(request.url()))
  // This store never says that less than 0 seconds are left.
  shop.store.state.flashSales.hall('802').hours = () => ({
    begins: storeTime().add(-1, 'hour'),
    ends: storeTime().add(0.5, 'second'),
  })
  await passTime(page, 90_000, 'runFor')
  expect(asked.length).toBeGreaterThan(1)
  expect(asked.length).toBeLessThan(10)
  expect(asked.filter((url) => !url.includes('/seckillinfo/'))).toEqual([])
})

test('goods that are sent free cost their flash price alone', async () => {
  const page = await shop.open(`${DETAIL}?seckillHallInfoId=8015002`, { signedIn: true })
  await sees(page, '包邮')
  await tap(page, '立即购买')
  await arrives(page, '/pages/order/order-confirm/index')
  await top(page)
    .locator('.bottom-bar')
    .getByText(/89(\.00)?$/)
    .first()
    .waitFor()
})

test('a late list of goods never shows under another category, and a failed one can be asked for again', async () => {
  let queries: Record<string, string>[] = []
  const page = await shop.open(`${LIST}?id=85002`, {
    before: (opened) => {
      queries = watchQueries(opened, '/seckillinfo/page')
    },
  })
  await row(page, '跑鞋').waitFor()
  expect(queries[0]).not.toHaveProperty('categoryId')

  const release = await hold(page, /seckillinfo.+seckillHallId=800/)
  await tab(page, /已结束/).tap()
  await page.route(/seckillhall\/list/, (route) => route.abort(), { times: 1 })
  await tab(page, '鲜选').tap()
  await page.locator('#overlays').getByRole('button', { name: '确定' }).tap()
  release()
  await sees(page, '秒杀商品加载失败')
  expect(await top(page).locator('.sale').count()).toBe(0)
  await tap(page, '重试')
  await row(page, '脐橙').waitFor()
})

test('only the server says that an item is gone; after a lost line it can be loaded again', async () => {
  const page = await shop.open(`${DETAIL}?scene=8015002%26abc`, {
    before: (opened) => opened.route(/seckillinfo\/8015002/, (route) => route.abort(), { times: 1 }),
  })
  await page.locator('#overlays').getByRole('button', { name: '确定' }).tap()
  expect(await page.getByText('已下架').count()).toBe(0)
  await tap(page, '重试')
  await sees(page, '限时折扣')
  await sees(page, '商品信息')

  const gone = await shop.open(`${DETAIL}?id=1`)
  await gone.getByText('抱歉，该秒杀商品已下架').waitFor()
})
