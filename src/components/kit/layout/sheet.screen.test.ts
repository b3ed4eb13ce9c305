import { expect, test } from 'vitest'
import { at } from '../../../../tests/phone'
import { useShop } from '../../../../tests/shop'
import { tap, top } from '../../../../tests/steps'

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

test('a sheet covers the tab bar: a tap there only closes what is open', async () => {
  const page = await shop.open('/pages/home/index')
  const tab = (await page.locator('#pages > nav').getByText('购物车').boundingBox())!
  // A busy machine may not tap within the moment that the sheet takes no taps.
  await page.addStyleTag({ content: '.van-popup.van-popup::after { animation-duration: 3s !important }' })
  await tap(page, '拍照搜索')
  const sheet = page.getByRole('dialog', { name: '拍照搜索' })
  await sheet.waitFor()
  const { y, height } = (await sheet.boundingBox())!
  expect(Math.round(y + height)).toBe(844)

  // For a moment it takes no taps, as the second one of a double tap would close it.
  await page.touchscreen.tap(tab.x + 5, tab.y + 5)
  expect(await sheet.isVisible()).toBe(true)
  await sheet.getByText('取消').tap({ trial: true })
  await page.touchscreen.tap(tab.x + 5, tab.y + 5) // 取消
  await sheet.waitFor({ state: 'hidden' })
  expect(at(page)).toBe('/pages/home/index')
})

test("a page's bar names the document", async () => {
  const page = await shop.open('/pages/goods/goods-detail/index?id=5001')
  await expect.poll(() => page.title()).toBe('商品详情')
  await top(page).getByRole('button', { name: '首页' }).tap()
  await expect.poll(() => page.title()).toBe('青禾美妆')
})
