import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { storeTime } from '@/utils/date'
import { apiIdle, passTime, withClock } from '../../../tests/clock'
import { nativeSide } from '../../../tests/native'
import { smallControls } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import {
  arrives,
  confirm,
  expireNext,
  hold,
  loseResponse,
  press,
  refuseOnce,
  sees,
  seesCashier,
  signInAsSecond,
  tap,
  top,
} from '../../../tests/steps'

const shop = useShop()

const HALL = '/pages/jielong/index'
const KIND = { type: 2, marketHallId: '7300' }

const row = (page: Page, name: string) => top(page).locator('.commodity', { hasText: name }).first()
const line = (page: Page, name: string) => top(page).locator('.panel .line', { hasText: name })
const entry = (page: Page, name: string) =>
  top(page)
    .locator('.bottom-bar')
    .getByRole('button', { name: new RegExp(`${name}$`) })
const settle = (page: Page) => top(page).getByRole('button', { name: /^去支付/ })
const total = (page: Page) => top(page).locator('.sum').innerText()
const quantityOf = (skuId: string) => {
  const { carts, members } = shop.store.state
  return carts.list(members.first, KIND).find((held) => held.skuId === skuId)?.quantity
}

test('a shopper fills the relay cart, changes it in both places and orders what can be bought', async () => {
  const { carts, members, relays } = shop.store.state
  const ordinary = carts.list(members.first).length
  const page = await shop.open(HALL, { signedIn: true })
  await row(page, '脐橙')
    .getByRole('button', { name: /^加入购物车/ })
    .tap()
  await row(page, '脐橙').getByRole('button', { name: '增加数量' }).tap()
  await expect.poll(() => quantityOf('503201')).toBe(2)
  expect(await smallControls(page)).toEqual([])

  await row(page, '蜂蜜').tap()
  const detail = page.getByRole('dialog', { name: /蜂蜜/ })
  await detail.getByLabel('数量', { exact: true }).fill('3')
  await detail.getByRole('button', { name: '加入购物车', exact: true }).tap()
  await expect.poll(() => quantityOf('503101')).toBe(3)
  await detail
    .getByRole('button', { name: /购物车$/ })
    .first()
    .tap()

  await expect.poll(() => total(page)).toBe('合计:¥194.80')
  expect(await line(page, '风筝').getByRole('checkbox').isDisabled()).toBe(true)
  expect(await top(page).getByRole('checkbox', { name: '全选' }).getAttribute('aria-checked')).toBe('true')

  await page.route('**/mallapi/shoppingcart', (route) => route.abort(), { times: 1 })
  await line(page, '蜂蜜').getByRole('button', { name: '减少数量' }).tap()
  await page.locator('#overlays').getByRole('button', { name: '确定' }).tap()
  await expect.poll(() => line(page, '蜂蜜').getByLabel('数量', { exact: true }).inputValue()).toBe('3')
  await line(page, '蜂蜜').getByRole('checkbox').tap()
  await expect.poll(() => total(page)).toBe('合计:¥59.80')

  await settle(page).tap()
  await arrives(page, '/pages/order/order-confirm/index')
  await sees(page, 'B1 团购提货点')
  await tap(page, '提交订单')
  await seesCashier(page)
  expect(relays.orders[0].order).toMatchObject({
    orderType: '6',
    orderLogistics: { address: expect.stringContaining('团购提货点') },
    oneselfTime: expect.stringContaining('16:00~20:00'),
  })
  expect([quantityOf('503201'), quantityOf('503101'), carts.list(members.first).length]).toEqual([
    undefined,
    3,
    ordinary,
  ])

  const later = await shop.open(HALL, { signedIn: true })
  await row(later, '脐橙')
    .getByRole('button', { name: /^加入购物车/ })
    .waitFor()
  await later.locator('li', { hasText: '小禾' }).getByText('×2').waitFor()
  await entry(later, '订单').tap()
  await arrives(later, 'orderType=6')
  await sees(later, '脐橙')
})

test('the total belongs to the ticked lines, and none shows without a response', async () => {
  const { carts, members } = shop.store.state
  carts.add(members.second, '503401', 1, KIND)
  carts.add(members.second, '502401', 1, KIND)
  const page = await shop.open(HALL, { signedIn: 'second' })
  await entry(page, '购物车').tap()
  await expect.poll(() => total(page)).toBe('合计:¥108.00')
  const release = await hold(page, /cartEstimatePrice.+ids=\d+(&|$)/)
  await line(page, '曲奇').getByRole('checkbox').tap()
  await expect.poll(() => top(page).locator('.sum').count()).toBe(0)
  await line(page, '曲奇').getByRole('checkbox').tap()
  await expect.poll(() => total(page)).toBe('合计:¥108.00')
  release()
  await line(page, '蜡烛').getByRole('checkbox').tap()
  await expect.poll(() => total(page)).toBe('合计:¥49.00')
  await tap(page, '删除')
  await line(page, '曲奇').waitFor({ state: 'detached' })
  await row(page, '曲奇')
    .getByRole('button', { name: /^加入购物车/, includeHidden: true })
    .waitFor()
})

test('a line that was left out of the purchase stays so after a new sign-in', async () => {
  const { carts, members } = shop.store.state
  carts.add(members.second, '503401', 1, KIND)
  carts.add(members.second, '502401', 1, KIND)
  const page = await shop.open(HALL, { signedIn: 'second' })
  await entry(page, '购物车').tap()
  await expect.poll(() => total(page)).toBe('合计:¥108.00')
  await expireNext(page, '**/cartEstimatePrice*')
  await line(page, '曲奇').getByRole('checkbox').tap()
  await signInAsSecond(page)
  await entry(page, '购物车').tap()
  await expect.poll(() => total(page)).toBe('合计:¥59.00')
})

test('an add whose response got lost is found, and a refused one claims nothing', async () => {
  const { carts, members } = shop.store.state
  const page = await shop.open(HALL, { signedIn: 'second' })
  const add = row(page, '蜂蜜').getByRole('button', { name: /^加入购物车/ })
  await refuseOnce(page, '**/mallapi/shoppingcart')
  await press(add)
  await confirm(page, '暂时不能办理')
  // A second tap counts once the cart has been read.
  await apiIdle(page)
  expect(await page.getByText('已加入购物车').count()).toBe(0)

  await loseResponse(page, '**/mallapi/shoppingcart')
  await press(add)
  await page.getByText('已加入购物车').waitFor()
  await confirm(page, '网络连接失败')
  expect(carts.list(members.second, KIND).find(({ skuId }) => skuId === '503101')?.quantity).toBe(1)
})

test('on a slow line, an early tap waits for the cart that is on its way', async () => {
  let respond = () => {}
  const asked: string[] = []
  const page = await shop.open(HALL, {
    signedIn: 'second',
    async before(phone) {
      respond = await hold(phone, /shoppingcart\/page/)
      phone.on('request', (request) => {
        const [, path] = /mallapi\/shoppingcart(|\/page)(?:\?|$)/.exec(request.url()) ?? []
        if (path !== undefined) asked.push(path)
      })
    },
  })
  await press(row(page, '蜂蜜').getByRole('button', { name: /^加入购物车/ }))
  await page.locator('.van-toast--loading').waitFor()
  respond()
  await page.getByText('已加入购物车').waitFor()
  expect(asked.slice(0, 2)).toEqual(['/page', ''])
})

test('one item is bought at once, in the number that the pop-up shows', async () => {
  const page = await shop.open(HALL)
  await row(page, '曲奇').tap()
  await page.getByRole('dialog').getByRole('button', { name: '增加数量' }).tap()
  await page.touchscreen.tap(180, 60)
  await page.getByRole('dialog').waitFor({ state: 'hidden' })
  await row(page, '曲奇').tap()
  await tap(page, '立即购买')
  const handOver = () =>
    page.evaluate(() => JSON.parse(localStorage.getItem('shop.param-orderConfirm') ?? 'null') as unknown)
  await expect.poll(handOver).toMatchObject({
    source: 6,
    type: 1,
    groupPurchaseIds: ['7207'],
    goodsIds: ['5034'],
    groupPurchaseHallId: '7300',
    shoppingCarItemIds: { spuId: '5034', skuId: '503401', quantity: 1, specInfo: '原味' },
  })
})

test('a line above what is left goes down to it at once, and the hall tells of sales whenever it shows', async () => {
  const { carts, members, relays } = shop.store.state
  carts.add(members.third, '503401', 5, KIND)
  const page = await shop.open(HALL, { signedIn: 'third' })
  await row(page, '曲奇').tap()
  await tap(page, '立即购买')
  await arrives(page, '/pages/order/order-confirm/index')
  relays.itemOf('7300', '503401').limit = 2
  await tap(page, '返回')
  await row(page, '曲奇').getByText('库存2件').waitFor()
  await expect.poll(() => page.getByRole('dialog').count()).toBe(0)

  const held = () => carts.list(members.third, KIND).find(({ skuId }) => skuId === '503401')?.quantity
  await entry(page, '购物车').tap()
  await line(page, '曲奇').getByRole('button', { name: '减少数量' }).tap()
  await expect.poll(held).toBe(2)
})

test('a refused add claims nothing, also when the cart is not known', async () => {
  const { carts, members } = shop.store.state
  carts.add(members.third, '503101', 1, KIND)
  const page = await shop.open(HALL, {
    signedIn: 'third',
    before: (phone) => phone.route(/shoppingcart\/page/, (route) => route.abort()),
  })
  await confirm(page, '网络连接失败')
  await row(page, '蜂蜜').tap()
  await refuseOnce(page, '**/mallapi/shoppingcart')
  await page.getByRole('dialog').getByRole('button', { name: '加入购物车', exact: true }).tap()
  await confirm(page, '网络连接失败')
  await page.unroute(/shoppingcart\/page/)
  await confirm(page, '暂时不能办理')
  await apiIdle(page)
  expect(await page.getByText('已加入购物车').count()).toBe(0)
})

test('long rules scroll above their button', async () => {
  const page = await shop.open(HALL, {
    before: (phone) =>
      phone.route(/grouppurchasehall\/nowlist/, async (route) => {
        const json = (await (await route.fetch()).json()) as { data: object }
        await route.fulfill({
          json: { ...json, data: { ...json.data, description: '<p>参团规则</p>'.repeat(80) } },
        })
      }),
  })
  await tap(page, '规则明细')
  const button = top(page).getByRole('button', { name: '我知道了' })
  await expect
    .poll(() => button.evaluate((view) => innerHeight - view.getBoundingClientRect().bottom))
    .toBeGreaterThanOrEqual(0)
})

test('a hall that begins late is asked for at growing intervals', async () => {
  let questions = 0
  const page = await shop.open(HALL, {
    async before(phone) {
      await withClock(phone)
      await phone.route(/grouppurchasehall\/nowlist/, async (route) => {
        questions++
        const response = await route.fetch()
        const json = (await response.json()) as { data: object }
        await route.fulfill({ json: { ...json, data: { ...json.data, status: 0 } } })
      })
    },
  })
  await sees(page, '即将开始')
  await passTime(page, 60_000, 'runFor')
  expect(questions).toBeGreaterThan(2)
  expect(questions).toBeLessThan(7)
})

test('an announced hall opens by itself, and an ended one is left for the home tab', async () => {
  const { relays } = shop.store.state
  const text = (seconds: number) => storeTime().add(seconds, 'second').format('YYYY-MM-DD HH:mm:ss')
  // It begins some seconds after each question, until the page has been seen to wait for it.
  let seconds = 6
  relays.hall('7301').hours = () => ({ beginTime: text(seconds), endTime: text(3600) })
  const SDK = 'Sensorsdata-UniPlugin-App'
  const page = await shop.open(`${HALL}?scene=id%3D7301`, {
    phone: { system: 'android', plugins: { [SDK]: { track: () => ({}) } } },
  })
  await sees(page, '距离活动开始还有')
  seconds = -1
  await top(page).getByRole('dialog').waitFor({ state: 'detached' })
  await sees(page, '文三路邻里接龙')
  // The hall counts as seen once it is no longer covered.
  const events = nativeSide(page)
    .calls(SDK, 'track')
    .map(({ event }) => event)
  expect(events).toEqual(['ActivityPageView', 'ActivityPageView'])

  const ended = await shop.open(`${HALL}?id=7302`)
  await sees(ended, '活动已结束，去看看别的商品吧')
  await arrives(ended, '/pages/home/index')
})
