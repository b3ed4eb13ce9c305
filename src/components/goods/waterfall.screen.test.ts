import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { apiIdle, renderIdle } from '../../../tests/clock'
import { useShop } from '../../../tests/shop'

const shop = useShop()

const state = (page: Page) =>
  page.evaluate(() => {
    const scroller = document.querySelector('[data-route="workshop/waterfall"] .scroller')!
    const columns = [...scroller.querySelectorAll<HTMLElement>('.column')].map((each) => each.offsetHeight)
    const seen = [...scroller.querySelectorAll('.card')].filter((card) => {
      const { top, bottom } = card.getBoundingClientRect()
      return bottom > 0 && top < innerHeight
    })
    return {
      end: scroller.scrollHeight - scroller.clientHeight,
      columns,
      drawn: scroller.querySelectorAll('.card').length,
      seen: seen.map(({ id }) => id),
    }
  })

const scrollTo = (page: Page, top: number) =>
  page.evaluate((to) => {
    document.querySelector('[data-route="workshop/waterfall"] .scroller')!.scrollTop = to
  }, top)

test('a long waterfall draws only what is near the screen, and ends evenly', async () => {
  const page = await shop.open('/workshop/waterfall?most=380')
  await page.locator('#waterfall-item-5001').waitFor()

  await expect
    .poll(
      async () => {
        await scrollTo(page, (await state(page)).end)
        return page.getByText('没有更多了').isVisible()
      },
      { timeout: 45_000 },
    )
    .toBe(true)
  await expect.poll(async () => (await state(page)).seen.length).toBeGreaterThan(2)
  const { drawn, end } = await state(page)
  expect(drawn).toBeLessThan(40)
  expect(end).toBeGreaterThan(40_000)
  // About a card is the most that one column may be longer.
  const unevenness = ([first, second]: number[]) => Math.abs(first - second)
  await expect.poll(async () => unevenness((await state(page)).columns)).toBeLessThan(360)

  await scrollTo(page, 20_000)
  await expect.poll(async () => (await state(page)).seen.length).toBeGreaterThan(4)
})

test('back from its goods, a waterfall stands where it was left', async () => {
  const page = await shop.open('/workshop/waterfall?most=100')
  await page.locator('#waterfall-item-5001').waitFor()
  await scrollTo(page, 2000)
  await expect.poll(async () => (await state(page)).seen.length).toBeGreaterThan(4)
  await apiIdle(page)
  await renderIdle(page)
  const { seen } = await state(page)
  const card = page.locator(`#${seen[2]}`).first()
  const { y } = (await card.boundingBox())!

  await card.tap()
  await page.locator('[data-route="pages/goods/goods-detail/index"]').waitFor()
  await page.goBack()
  await expect.poll(() => new URL(page.url()).hash).toContain('workshop/waterfall')
  expect((await state(page)).seen).toEqual(seen)
  expect((await card.boundingBox())!.y).toBeCloseTo(y, 0)
})

test('in a turned phone, a waterfall shows the goods that it showed before', async () => {
  const page = await shop.open('/workshop/waterfall?most=100')
  await page.locator('#waterfall-item-5001').waitFor()
  await scrollTo(page, 5000)
  await expect.poll(async () => (await state(page)).seen.length).toBeGreaterThan(4)
  await apiIdle(page)
  await renderIdle(page)
  const { seen } = await state(page)

  for (const [width, height, columns] of [
    [844, 390, 3],
    [390, 844, 2],
  ]) {
    await page.setViewportSize({ width, height })
    await expect.poll(async () => (await state(page)).columns.length).toBe(columns)
    await renderIdle(page)
    await expect
      .poll(async () => (await state(page)).seen.filter((id) => seen.includes(id)).length)
      .toBeGreaterThan(1)
  }
})
