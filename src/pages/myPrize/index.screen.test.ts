import { expect, test } from 'vitest'
import { scrollTo, watchQueries } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import { arrives, sees, tap, top } from '../../../tests/steps'

const shop = useShop()
const WHEEL = '/pages/myPrize/index?type=1'

const row = (page: Parameters<typeof top>[0], name: string) =>
  top(page).locator('article', { hasText: name }).first()

test('prizes of all kinds are claimed, opened and used, and the list pages on', async () => {
  const { members, points } = shop.store.state
  const page = await shop.open(WHEEL, { signedIn: true })
  const before = points.balance(members.first)
  await row(page, '50积分').getByRole('button', { name: '去领取' }).tap()
  await page.getByText('领取成功').waitFor()
  await row(page, '50积分').getByRole('button', { name: '去使用' }).waitFor()
  expect(points.balance(members.first)).toBe(before + 50)

  await row(page, '新年盲盒').getByRole('button', { name: '去领取' }).tap()
  await row(page, '新年盲盒').getByRole('button', { name: '中奖须知' }).tap()
  await sees(page, '小熊公仔')
  await tap(page, '关闭')

  await top(page)
    .locator('[data-scroller]')
    .last()
    .evaluate((list) => list.scrollTo(0, list.scrollHeight))
  await sees(page, '没有更多了')
  expect(await top(page).locator('article').count()).toBe(25)
  await row(page, '停车2小时券').getByRole('button', { name: '已核销' }).waitFor()
})

test('a goods prize is ordered through checkout, which claims it', async () => {
  const page = await shop.open(WHEEL, { signedIn: true })
  await row(page, '丝绒哑光口红').getByRole('button', { name: '去领取' }).tap()
  await arrives(page, '/pages/order/order-confirm/index?prizeId=7202')
  await tap(page, '提交订单')
  await expect
    .poll(() => shop.store.state.prizes.get(shop.store.state.members.first, '7202').order)
    .toBeDefined()

  const later = await shop.open(WHEEL, { signedIn: true })
  await row(later, '丝绒哑光口红').getByRole('button', { name: '去查看' }).tap()
  await arrives(later, '/pages/order/')
})

test('without a type the coupon game is chosen, and an empty list leads back', async () => {
  const page = await shop.open('/pages/myPrize/index?waterInfoId=5', { signedIn: 'second' })
  await sees(page, '暂无数据')
  const asked = watchQueries(page, '/actuserprize/myPrize')
  await top(page).getByRole('tab', { name: '红包雨' }).tap()
  await expect.poll(() => asked).toMatchObject([{ actType: '2', current: '1', size: '20' }])
  await scrollTo(page, 0)
  await tap(page, '返回')
  await arrives(page, '/pages/home/index')
})
