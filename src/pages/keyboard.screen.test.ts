import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { useShop } from '../../tests/shop'
import { arrives, follow, signIn, tap, top, watchBodies } from '../../tests/steps'

const shop = useShop()

/** Goes from control to control until the wanted one has the focus, and presses it. */
async function press(page: Page, name: string, by = 'Tab') {
  const wanted = page.getByRole('button', { name }).first()
  await wanted.and(page.locator(':not([aria-busy=true])')).waitFor()
  const hasFocus = () => wanted.evaluate((control) => control === document.activeElement)
  for (let steps = 0; steps < 80 && !(await hasFocus()); steps++) await page.keyboard.press(by)
  expect(await hasFocus(), name).toBe(true)
  await page.keyboard.press('Enter')
}

test('goods are bought without a pointer', async () => {
  const page = await shop.open('/pages/goods/goods-detail/index?id=5001', { signedIn: true })
  await press(page, '立即购买', 'Shift+Tab')
  const way = (name: string) => page.getByRole('dialog', { name: '选择规格' }).getByRole('radio', { name })
  const arrowDown = async () => {
    await way('微信支付').focus()
    await page.keyboard.press('ArrowDown')
    return way('支付宝支付').getAttribute('aria-checked')
  }
  // The arrow keys are fetched after the first page.
  await expect.poll(arrowDown).toBe('true')
  await press(page, '立即支付')
  await press(page, '确认支付')
  await arrives(page, 'order-pay-result/index?paymentPrice=88.90')
})

const hasFocus = (dialog: Locator) =>
  expect.poll(() => dialog.evaluate((element) => element.contains(document.activeElement))).toBe(true)

test('a question has the focus and a name, and gives the focus back', async () => {
  const before = (page: Page) =>
    page.addInitScript(() => localStorage.setItem('shop.searchHistory', JSON.stringify([{ name: '口红' }])))
  const page = await shop.open('/pages/base/search/index', { before })
  const clear = top(page).getByRole('button', { name: '清空历史搜索' })
  await press(page, '清空历史搜索')
  const question = page.getByRole('dialog', { name: '确认删除全部历史记录？' })
  await question.waitFor()
  await hasFocus(question)
  await page.keyboard.press('Escape')
  await expect.poll(() => clear.evaluate((button) => button === document.activeElement)).toBe(true)
})

test('the Enter key closes a message, and does not press the button that has led to it again', async () => {
  const page = await shop.open('/pages/login/index')
  const signIns = watchBodies(page, '/userinfo/login')
  await signIn(page, '13800138000', 'mistyped')
  const message = page.getByRole('dialog', { name: '手机号或密码错误' })
  await hasFocus(message)
  // Held down, the key repeats.
  for (let times = 0; times < 3; times++) await page.keyboard.down('Enter')
  await page.keyboard.up('Enter')
  await message.waitFor({ state: 'hidden' })
  expect(signIns).toHaveLength(1)
})

test('a dialog that only an answer closes has the focus, and leaves the way back free', async () => {
  const page = await shop.open('/pages/base/search/index', { signedIn: true })
  await top(page).locator('input').waitFor()
  await follow(page, '/pages/activity/lottery/index?id=3103')
  const dialog = top(page).getByRole('dialog')
  await hasFocus(dialog)
  await page.keyboard.press('Escape')
  expect(await dialog.isVisible()).toBe(true)
  await top(page).locator('[aria-label=返回]').tap()
  await arrives(page, '/pages/base/search/index')
})

test('a region is chosen by the keyboard, whose columns change on the way', async () => {
  const page = await shop.open('/pages/user/user-address/form/index', { signedIn: true })
  await tap(page, /地址选择/)
  const type = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key)
    return page.evaluate(() => document.activeElement?.textContent)
  }
  const startAtTop = async () => {
    await page.getByRole('button', { name: '北京市' }).first().focus()
    return type('ArrowDown')
  }
  // The arrow keys are fetched after the first page.
  await expect.poll(startAtTop).toBe('天津市')
  expect(await type('ArrowDown', 'Tab', 'ArrowDown')).toBe('唐山市')
  // Tianjin has only one city.
  expect(await type('Shift+Tab', 'ArrowUp', 'Tab', 'Tab', 'ArrowDown')).toBe('河东区')
  await type('Tab', 'Tab', 'Enter')
  await top(page)
    .getByRole('button', { name: /地址选择.*河东区/ })
    .waitFor()
})

test('a choice from the bottom has the focus, hides what lies beneath from screen readers, and gives the focus back', async () => {
  const page = await shop.open('/pages/user/user-info/index', { signedIn: true })
  const opener = page.getByRole('button', { name: '更换头像' })
  await press(page, '更换头像')
  await hasFocus(page.getByRole('dialog', { name: '请选择' }))
  expect(await opener.count()).toBe(0)
  await press(page, '取消')
  await expect.poll(() => opener.evaluate((button) => button === document.activeElement)).toBe(true)
})

test('a coupon to tick is read out with its worth and its name', async () => {
  const page = await shop.open('/pages/goods/goods-detail/index?id=5001', { signedIn: true })
  await tap(page, '立即购买')
  await page.getByRole('button', { name: '平台券' }).tap()
  await page.getByRole('checkbox', { name: /10元.*领券立减10/ }).waitFor()
  await follow(page, '/pages/coupon/coupon-give/index')
  await page.getByRole('checkbox', { name: /120元.*全馆通用券/ }).waitFor()
})
