import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { at } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import { arrives, confirm, follow, hold, respondOnce, tap, top } from '../../../tests/steps'

const shop = useShop()

async function apply(page: Page, phone: string) {
  const fields = top(page).locator('form input, form textarea')
  for (const [index, text] of [phone, '小禾', phone, `文三路 ${phone.slice(-3)} 号`].entries())
    await fields.nth(index).fill(text)
  await tap(page, '提 交')
}

test('the first request leads home; a second one is refused in the words of the server alone', async () => {
  const page = await shop.open('/pages/invite/index')
  await apply(page, '   ')
  await page.locator('.van-toast', { hasText: '请输入手机号' }).waitFor()
  await apply(page, '13800138000')
  await confirm(page, '提交成功')
  await arrives(page, '/pages/home/index')

  const again = await shop.open('/pages/invite/index')
  await apply(again, '13800138000')
  await confirm(again, '仅可申请1份邀请函')
  expect(await again.getByText('网络异常').count()).toBe(0)
  expect(await top(again).locator('form input').first().inputValue()).toBe('13800138000')

  await respondOnce(again, '**/yearcelebrationinvite', { code: 90003, message: '活动已结束' })
  await tap(again, '提 交')
  await again.locator('.van-toast', { hasText: '活动已结束' }).waitFor()
  await respondOnce(again, '**/yearcelebrationinvite', { code: 0, ok: false, msg: '不在申请时间内' })
  await tap(again, '提 交')
  await again.locator('.van-toast', { hasText: '不在申请时间内' }).waitFor()

  await again.route('**/yearcelebrationinvite', (route) => route.abort())
  await tap(again, '提 交')
  await again.locator('.van-toast', { hasText: '网络异常，请稍后重试' }).waitFor()
})

test('a late success is told to a user who has left the form, and opens no page', async () => {
  const page = await shop.open('/pages/memberactivity/list/index')
  await top(page).waitFor()
  await follow(page, '/pages/invite/index')
  const release = await hold(page, '**/yearcelebrationinvite')
  const sending = page.waitForRequest('**/yearcelebrationinvite')
  await apply(page, '13800138009')
  await sending
  await tap(page, '返回')
  await arrives(page, '/pages/memberactivity/list/')
  release()
  await confirm(page, '提交成功')
  expect(at(page)).toContain('/pages/memberactivity/list/')
})
