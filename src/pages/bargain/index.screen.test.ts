import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { at, smallControls } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import {
  arrives,
  confirm,
  hold,
  refuseOnce,
  sees,
  seesCashier,
  tap,
  top,
  watchBodies,
} from '../../../tests/steps'

const shop = useShop()

const LIST = '/pages/bargain/bargain-list/index'
const DETAIL = '/pages/bargain/bargain-detail/index'

const popUp = (page: Page) => top(page).getByRole('dialog', { name: '帮好友砍价' })
const shareSheet = (page: Page) => page.getByRole('button', { name: '复制链接' })
const bargainOf = (member: 'first' | 'second', itemId: string) => {
  const { bargains, members } = shop.store.state
  return bargains.own(members[member], bargains.item(itemId)!)
}

test('a bargain is started and shared, a friend cuts it once, and its owner buys it at the lowest price', async () => {
  const page = await shop.open(LIST, { signedIn: true })
  await top(page)
    .getByRole('button', { name: /紫砂茶壶/ })
    .tap()
  await arrives(page, 'conferencehall=901')
  await tap(page, /^预计邀请1人帮砍/)
  await shareSheet(page).waitFor()
  const bargain = bargainOf('first', '95027')!

  const friend = await shop.open(`${DETAIL}?scene=${bargain.id}%26abc`, { signedIn: 'second' })
  await popUp(friend).getByRole('button', { name: '帮他砍一刀' }).tap()
  await popUp(friend).getByText('159').waitFor()
  expect(await smallControls(friend)).toEqual([])
  await popUp(friend)
    .getByRole('button', { name: /^选室内外通用篮球/ })
    .tap()
  await popUp(friend).waitFor({ state: 'detached' })
  await tap(friend, /^预计邀请4人帮砍/)
  await shareSheet(friend).waitFor()
  expect(bargainOf('second', '95016')).toBeDefined()
  await friend.reload()
  await sees(friend, '已砍 0元')
  expect(await popUp(friend).count()).toBe(0)

  const again = await shop.open(`${DETAIL}?bargainUserId=${bargain.id}`, { signedIn: 'second' })
  expect(await popUp(again).getByRole('button', { name: '砍价次数已达上限' }).isDisabled()).toBe(true)

  await page.getByRole('button', { name: '取消' }).last().tap()
  await shareSheet(page).waitFor({ state: 'hidden' })
  // The hall is loaded again. The tab that is tapped meanwhile stays selected.
  const release = await hold(page, '**/bargainhall/nowlist')
  await tap(page, '返回')
  await top(page)
    .getByRole('tab', { name: /砍价已完成/ })
    .tap()
  release()
  await tap(page, '砍价完成支付199元拿走')
  await arrives(page, '/pages/order/order-confirm/index')
  await sees(page, '199')
  await tap(page, '提交订单')
  await seesCashier(page)
  const { members, orders } = shop.store.state
  expect(orders.of(members.first)[0]).toMatchObject({ orderType: '1', bargainId: '95027' })
  expect(shop.store.state.bargains.isOrdered(bargain)).toBe(true)

  const bought = await shop.open(`${DETAIL}?id=95027`, { signedIn: true })
  await tap(bought, '已完成砍价 已购买')
  await bought.getByText('该商品您已下单').waitFor()
  expect(at(bought)).toContain(DETAIL)
})

test('a refused start or cut says why, once, and can be tried again', async () => {
  const page = await shop.open(`${DETAIL}?id=95003&conferencehall=901`, { signedIn: true })
  await refuseOnce(page, '**/mallapi/bargainuser')
  await tap(page, /^预计邀请2人帮砍/)
  await confirm(page, '暂时不能办理')
  await tap(page, /^预计邀请2人帮砍/)
  await shareSheet(page).waitFor()

  const friend = await shop.open(`${DETAIL}?bargainUserId=${bargainOf('first', '95003')!.id}`, {
    signedIn: 'second',
  })
  const cuts = watchBodies(friend, '/bargaincut')
  await refuseOnce(friend, '**/mallapi/bargaincut')
  await popUp(friend).getByRole('button', { name: '帮他砍一刀' }).tap()
  await confirm(friend, '暂时不能办理')
  expect(await popUp(friend).getByText('帮我砍了').count()).toBe(0)
  const reading = friend.waitForRequest('**/mallapi/bargainuser/*')
  await friend.route('**/mallapi/bargainuser/*', (route) => route.abort())
  await tap(friend, '帮他砍一刀')
  await reading
  await confirm(friend, '网络')
  await popUp(friend).getByText('更多好物低价抢').waitFor()
  expect(cuts).toHaveLength(2)
})

test('a guest who cuts the price signs in and comes back to the same bargain', async () => {
  const { id } = bargainOf('first', '95024')!
  const page = await shop.open(`${DETAIL}?bargainUserId=${id}`)
  await popUp(page).getByRole('button', { name: '帮他砍一刀' }).tap()
  await arrives(page, '/pages/login/')
  expect(decodeURIComponent(at(page))).toContain(`bargainUserId=${id}`)
})

test('own bargains are listed by status, and lead to their page and their shop', async () => {
  const page = await shop.open('/pages/bargain/bargain-user-list/index', { signedIn: true })
  await top(page).locator('footer .tag', { hasText: '进行中' }).first().waitFor()
  await top(page).getByRole('tab', { name: '已过期' }).tap()
  await expect.poll(() => top(page).locator('footer .tag').allInnerTexts()).toEqual(Array(9).fill('已过期'))
  await tap(page, '查看详情')
  await sees(page, '活动已过期')
  await tap(page, '返回')
  await top(page).locator('.shop').first().tap()
  await arrives(page, '/pages/shop/shop-detail/index')
})

test('a hall that has closed meanwhile offers nothing', async () => {
  const page = await shop.open(LIST, { signedIn: 'second' })
  await tap(page, '砍价规则')
  await sees(page, '怎么砍')
  await page.route(/bargainhall\/nowlist/, (route) => route.fulfill({ json: { code: 0, data: null } }))
  await tap(page, '返回')
  await sees(page, '暂无进行中的砍价会场')
})
