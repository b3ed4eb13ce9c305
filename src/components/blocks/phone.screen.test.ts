import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { passUntil, withClock } from '../../../tests/clock'
import { nativeSide } from '../../../tests/native'
import { designPage, drag, smallControls } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import { arrives, sees, top } from '../../../tests/steps'

const shop = useShop()
const MICRO = '/pages/micro-page/index?id=1'
const SDK = 'Sensorsdata-UniPlugin-App'
const done = () => ({})
const analytics = { [SDK]: { initSDK: done, setFlushNetworkPolicy: done, track: done, login: done } }

const rainEvents = (page: Page) =>
  nativeSide(page)
    .calls(SDK, 'track')
    .filter(({ properties }) => Object(properties).activity_type_second === '首页红包雨')
    .map(({ event }) => event)

test('the rain survives the back key and a tap on another tab, and reports its steps', async () => {
  const page = await shop.open('', {
    signedIn: 'second',
    phone: { system: 'android', plugins: analytics },
    before: withClock,
  })

  await passUntil(page.locator('[role=dialog]'))
  while (!(await page.locator('#red-pop-join').count())) {
    await nativeSide(page).pressBack()
    await passUntil(page.locator('[role=dialog]'))
  }
  await page.locator('#red-pop-join').tap()

  // Left during the count-down, the packets wait.
  await page.getByText('购物车', { exact: true }).last().tap()
  await arrives(page, 'shopping-cart')
  await passUntil(page.locator('.packet'))
  await page.clock.runFor(1000)
  const strip = page.locator('.strip', { has: page.locator('.packet') })
  const falls = () => strip.evaluate((element) => element.getAnimations()[0].playState)
  expect(await falls()).toBe('paused')
  await page.getByText('青禾美妆', { exact: true }).last().tap()
  await expect.poll(falls).toBe('running')
  await page.locator('#red-packet-0').dispatchEvent('pointerdown')
  await page.locator('#red-packet-0 b').waitFor({ state: 'attached' })
  await nativeSide(page).pressBack()

  await page.getByText('购物车', { exact: true }).last().tap()
  await arrives(page, 'shopping-cart')
  await page.clock.runFor(15_000)
  await page.getByText('青禾美妆', { exact: true }).last().tap()
  await sees(page, '已抢红包：1')

  await passUntil(page.locator('#red-result-draw-again'))
  await page.locator('#red-result-close').tap()
  await expect.poll(() => rainEvents(page).at(-1)).toBe('ActivityPageLeave')
  expect(rainEvents(page).filter((event) => event !== 'ActivityGuidePopExposure')).toEqual([
    'ActivityPageView',
    'ActivityClick',
    'ActivityPageView',
    'ActivityResult',
    'ActivityPageLeave',
  ])
})

test.each(['row', 'card'])(
  'a %s opens its shop from a 40 px strip, and its goods from the price',
  async (showType) => {
    const goodsList = [{ id: '5101', name: '商品', priceDown: 88, shopId: '301', shopName: '美妆馆' }]
    const blocks = [{ componentName: 'goodsComponent', data: { showType, goodsFromType: 1, goodsList } }]
    const page = await shop.open(MICRO, { width: 320, before: (phone) => designPage(phone, 1, blocks) })
    const shopLine = top(page).getByRole('button', { name: '美妆馆' })
    await shopLine.waitFor()
    expect(await smallControls(page)).toEqual([])
    const hitHeight = () =>
      shopLine.evaluate((button) => {
        const { left, top } = button.getBoundingClientRect()
        const points = Array.from({ length: 70 }, (_, step) => top - 20 + step)
        return points.filter((y) => button.contains(document.elementFromPoint(left + 20, y))).length
      })
    await expect.poll(hitHeight).toBeGreaterThanOrEqual(40)
    await top(page).locator('.prices').getByText('88').click()
    await arrives(page, 'goods-detail')
  },
)

test('a finger on the words that roll in a tab moves the row of tabs', async () => {
  const navButtons = Array(8).fill({ navName: '口红;香水', itemWidth: 200 })
  const blocks = [{ componentName: 'goodsCategoryComponent', data: { navButtons } }]
  const page = await shop.open(MICRO, { before: (phone) => designPage(phone, 1, blocks) })
  const { x, y } = (await top(page).locator('.roll').nth(1).boundingBox())!
  await drag(page, [x + 90, y + 20], [-90, 0])
  const row = top(page).locator('.tabs')
  await expect.poll(() => row.evaluate(({ scrollLeft }) => scrollLeft)).toBeGreaterThan(50)
})
