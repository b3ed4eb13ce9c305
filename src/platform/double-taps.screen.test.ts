import { expect, test } from 'vitest'
import { at, drag, tapWhileBusy } from '../../tests/phone'
import { useShop } from '../../tests/shop'
import { arrives, follow, tap, top } from '../../tests/steps'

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
  await page.waitForTimeout(700) // The covered place becomes free again while the finger swipes.
  await swipe()
  await rows.first().getByText('删除').tap({ timeout: 5000 })
  await expect.poll(() => rows.count()).toBe(count - 2)
})

test('the finger also goes on to swipe where the rows of a list have moved up', async () => {
  const page = await shop.open('/pages/user/user-collect/index', { signedIn: true })
  const row = top(page).locator('.swipe-row').first()
  await row.waitFor()
  await page.waitForTimeout(1000)
  const { y } = (await row.boundingBox())!
  const text = (await row.textContent())!
  await drag(page, [350, y + 50], [-200, 0])
  await row.getByText('删除').tap()
  await expect.poll(() => row.textContent(), { interval: 20 }).not.toBe(text)
  await page.waitForTimeout(700)
  await drag(page, [350, y + 50], [-200, 0])
  await expect.poll(() => row.locator('.slider').getAttribute('style')).toContain('translateX(-')
})

test('when a question was answered, its second tap presses nothing, even if the row beneath it went', async () => {
  const page = await shop.open('/pages/shopping-cart/index', { signedIn: true })
  const rows = top(page).locator('.swipe-row')
  await tap(page, '管理')
  await page.waitForTimeout(1000)
  for (const index of [1, 2]) await rows.nth(index).getByRole('checkbox').tap()
  const count = await rows.count()
  await top(page).getByRole('button', { name: '删除' }).last().tap()
  const confirm = page.locator('#overlays .van-dialog').getByRole('button', { name: '确定' })
  await confirm.waitFor()
  await page.waitForTimeout(1000)
  const { x, y } = (await confirm.boundingBox())!
  // The page itself looks, in each frame: the layer stays for less than a second, and a busy machine asks too late.
  const isCovered = page.waitForFunction(
    ([x, y]) => document.elementFromPoint(x, y)!.tagName === 'I',
    [x + 9, y + 9],
  )
  await page.touchscreen.tap(x + 9, y + 9)
  await isCovered
  await expect.poll(() => rows.count()).toBe(count - 2)
})

test('taps that a stuttering phone handles late press nothing on the page that has come by then', async () => {
  const LIST = '/pages/user/user-address/list/index'
  const page = await shop.open(LIST, { signedIn: true })
  // What drops them comes a moment after the app has started.
  const files = () => page.evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name))
  await expect.poll(files).toContainEqual(expect.stringMatching(/controls-[^/]*\.js$/))
  for (const name of ['返回', '立即保存']) {
    await follow(page, '/pages/user/user-address/form/index')
    await arrives(page, '/form/')
    const places = ['返回', name].map(async (each): Promise<[number, number]> => {
      const { x, y } = (await top(page).getByRole('button', { name: each }).boundingBox())!
      return [x + 9, y + 9]
    })
    await tapWhileBusy(page, ...(await Promise.all(places)))
    await page.waitForTimeout(500)
    expect(at(page)).toBe(LIST)
  }
})

test('two taps that were handled at once open one sheet', async () => {
  const page = await shop.open('/pages/user/user-info/index', { signedIn: true })
  const { x, y } = (await top(page).getByRole('button', { name: '更换头像' }).boundingBox())!
  await tapWhileBusy(page, [x + 9, y + 9], [x + 9, y + 9])
  const sheets = page.locator('.van-action-sheet')
  await sheets.last().waitFor()
  await expect.poll(() => sheets.count()).toBe(1)
  // Screen readers find it, too.
  await page.getByRole('dialog', { name: '请选择' }).waitFor()
})
