import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { useShop } from '../../tests/shop'
import { arrives, top } from '../../tests/steps'

const shop = useShop()

/** Goes from control to control until the wanted one has the focus, and presses it. */
async function press(page: Page, name: string, by = 'Tab') {
  const wanted = page.getByRole('button', { name }).first()
  await wanted.waitFor()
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

test('a question has the focus, hides the page, and gives the focus back', async () => {
  const page = await shop.open('/pages/parkinglot/parking-home/index', { signedIn: true })
  const remove = top(page).getByRole('button', { name: '删除 浙A8F62K' })
  await press(page, '删除 浙A8F62K')
  const question = page.getByRole('dialog', { name: /提示/ })
  await question.waitFor()
  await expect.poll(() => remove.count()).toBe(0)
  expect(await question.evaluate((dialog) => dialog.contains(document.activeElement))).toBe(true)
  await page.keyboard.press('Escape')
  await remove.waitFor()
  expect(await remove.evaluate((button) => button === document.activeElement)).toBe(true)
})
