import { expect, test } from 'vitest'
import { useShop } from '../../../../tests/shop'
import { top } from '../../../../tests/steps'

const shop = useShop()

test('a sheet has the focus and a name, hides what lies behind it, and closes by Escape', async () => {
  const page = await shop.open('/workshop/kit')
  const opener = top(page).getByRole('button', { name: '礼品卡' })
  await opener.tap()
  const sheet = page.getByRole('dialog', { name: '礼品卡' })
  await expect.poll(() => opener.count()).toBe(0)
  const holdsFocus = () => sheet.evaluate((dialog) => dialog.contains(document.activeElement))
  for (const key of ['Tab', 'Tab', 'Tab', 'Shift+Tab', 'Shift+Tab']) {
    expect(await holdsFocus()).toBe(true)
    await page.keyboard.press(key)
  }

  await page.keyboard.press('Escape')
  await sheet.waitFor({ state: 'hidden' })
  await opener.waitFor()
  expect(await opener.evaluate((button) => button === document.activeElement)).toBe(true)
})

test("a page's bar names the document", async () => {
  const page = await shop.open('/pages/goods/goods-detail/index?id=5001')
  await expect.poll(() => page.title()).toBe('商品详情')
  await top(page).getByRole('button', { name: '首页' }).tap()
  await expect.poll(() => page.title()).toBe('青禾美妆')
})
