import { expect, test } from 'vitest'
import { drag } from '../../tests/phone'
import { useShop } from '../../tests/shop'
import { top } from '../../tests/steps'

const shop = useShop()

test('when a row was deleted, the finger goes on to swipe the next one', async () => {
  const page = await shop.open('/pages/shopping-cart/index', { signedIn: true })
  const rows = top(page).locator('.swipe-row')
  await rows.first().waitFor()
  await page.waitForTimeout(1000) // The file that catches double taps comes later than the first page.
  const { y } = (await rows.first().boundingBox())!
  const swipe = () => drag(page, [350, y + 50], [-200, 0])
  const count = await rows.count()

  await swipe()
  await rows.first().getByText('删除').tap()
  await expect.poll(() => rows.count()).toBe(count - 1)
  await page.waitForTimeout(450) // Nothing takes taps for a moment.
  await swipe()
  await rows.first().getByText('删除').tap({ timeout: 5000 })
  await expect.poll(() => rows.count()).toBe(count - 2)
})
