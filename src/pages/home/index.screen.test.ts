import { expect, test } from 'vitest'
import { useShop } from '../../../tests/shop'

const shop = useShop()

test('the home tab shows its designed page under the themed bars', async () => {
  const page = await shop.open()

  await page.getByText('青禾百货').waitFor()
  await page.locator('#image-list-item-0 img').first().waitFor()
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
  const picture = home.locator('#image-list-item-3')
  await picture.scrollIntoViewIfNeeded()
  const { y } = (await picture.boundingBox())!

  await picture.tap()
  await page.getByText('开年动起来').waitFor()
  expect(new URL(page.url()).hash).toBe('#/pages/micro-page/index?id=2003')

  await page.getByRole('button', { name: '返回' }).tap()
  await expect.poll(() => new URL(page.url()).hash).toBe('#/pages/home/index')
  expect((await picture.boundingBox())!.y).toBe(y)
})
