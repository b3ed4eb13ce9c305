import { expect, test } from 'vitest'
import { drag, smallControls } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'

const shop = useShop()

test('a list in its own box fills the screen by itself, pages to its end and refreshes on a pull', async () => {
  const page = await shop.open('/workshop/kit')
  await page.getByRole('tab', { name: '列表' }).tap()
  await page.getByText('第 10 行').waitFor()
  expect(await page.getByText('第 30 行').count()).toBe(0)

  await drag(page, [160, 300], [0, 160])
  await page.getByText('第 10 行（第 2 次加载）').waitFor()

  await expect
    .poll(async () => {
      await page.locator('.box > [data-scroller]').evaluate((box) => box.scrollTo(0, box.scrollHeight))
      return page.getByText('没有更多了').count()
    })
    .toBe(1)
  expect(await page.locator('.item').count()).toBe(30)
})

test.each([320, 768])(
  'at %i px every control can be hit, and text has the size of a phone',
  async (width) => {
    const page = await shop.open('/workshop/kit', { width })
    const label = page.getByText('商品金额')
    expect(parseFloat(await label.evaluate((text) => getComputedStyle(text).fontSize))).toBeLessThan(17)
    expect(await smallControls(page)).toEqual([])
  },
)
