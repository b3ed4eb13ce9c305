import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { useShop } from '../../../tests/shop'
import { top } from '../../../tests/steps'

const shop = useShop()

const SQUARE = '<svg xmlns="http://www.w3.org/2000/svg" width="600" height="600"/>'
const drawSquares = (page: Page) =>
  page.route('**/pictures/**', (route) => route.fulfill({ contentType: 'image/svg+xml', body: SQUARE }))

test.each([
  ['the coupon centre', '/pages/coupon/coupon-centre/index', '.banner img'],
  ['a shop among the results', '/pages/goods/goods-list/index?name=青禾美妆馆', '.banners img'],
  ['the car-park home', '/pages/parkinglot/parking-home/index', '.adverts img'],
  ['profile completion', '/pages/perfect/user-info/index', '.head-picture img'],
])('a banner of another shape than the demo store’s is not cut: %s', async (_place, url, banner) => {
  const page = await shop.open(url, { signedIn: true, before: drawSquares })
  const shape = () =>
    top(page)
      .locator(banner)
      .first()
      .evaluate((picture) => picture.clientWidth / picture.clientHeight)
  await expect.poll(shape).toBeCloseTo(1)
})
