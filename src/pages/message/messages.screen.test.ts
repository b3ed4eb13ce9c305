import { expect, test } from 'vitest'
import { dismiss, scrollTo } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import { arrives, loseResponse, sees, tap, top } from '../../../tests/steps'

const shop = useShop()

const CENTRE = '/pages/message/list/index'

test('a long press deletes a message, and paging on leaves no gap', async () => {
  const page = await shop.open(CENTRE, { signedIn: true })
  const rows = page.locator('#messageItemLongPress')
  await rows.nth(2).locator('p').hover()
  await page.mouse.down()
  await page.locator('#messageItemDelBtn').waitFor()
  await page.mouse.up()
  await loseResponse(page, '**/pushinternalmsg/update')
  await tap(page, '删除')
  await dismiss(page)
  await expect.poll(() => page.locator('[data-messageId="24003"]').count()).toBe(0)

  await expect.poll(() => scrollTo(page, 99999).then(() => rows.count())).toBe(24)
  const ids = await rows.evaluateAll((all) => all.map((row) => row.getAttribute('data-messageId')))
  expect(ids).not.toContain('24003')
  expect(new Set(ids).size).toBe(24)
})

test('a message is read by a tap, and its picture has a link of its own', async () => {
  const page = await shop.open(CENTRE, { signedIn: true })
  await tap(page, '互动消息')
  await arrives(page, 'type=2')
  await top(page).getByLabel('未读').waitFor()
  await top(page).locator('#messageItemDetail').first().tap()
  await sees(page, '每日优选')
  await tap(page, '返回')
  await arrives(page, '/pages/message/typesList/index?type=2')
  expect(await top(page).getByLabel('未读').count()).toBe(0)
  await top(page).locator('#messageItemImage').first().tap()
  await arrives(page, '/pages/micro-page/index?id=2009')
})
