import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { nativeSide } from '../../../tests/native'
import { at, dismiss, drag, smallControls, watchQueries } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import { arrives, confirm, refuseOnce, sees, signIn, signInAsSecond, tap, top } from '../../../tests/steps'

const shop = useShop()

const TAB = '/pages/tab-personal/index'
const openTab = (page: Page) => page.locator('#pages > nav').getByText('我的').tap()
const stored = (page: Page, key: string) => page.evaluate((name) => localStorage.getItem(`shop.${name}`), key)

test('a guest signs in on the way to the orders, and then sees their own tab', async () => {
  const page = await shop.open(TAB)
  await sees(page, '去登录')
  await sees(page, '暂无快递')
  expect(await page.locator('#goUserInfo2, #goUserQrcode').count()).toBe(0)

  await page.locator('#goOrderList0').tap()
  await signIn(page)
  await expect.poll(() => at(page)).toBe('/pages/order/order-list/index?status=0')
  await tap(page, '返回')
  await openTab(page)
  for (const text of ['138****8000', '金卡会员', '去使用', /个快递更新/, /人收藏/, /^￥\d+\.\d\d$/])
    await sees(page, text)
  await page.locator('#goOrderList0 .badged i').waitFor()
  expect(await smallControls(page)).toEqual([])

  await page.locator('.cur > #goOrderDetail').tap()
  await arrives(page, '/pages/order/order-detail/index?id=93')
})

test('some entries wait for their templates, and a refusal opens nothing', async () => {
  const page = await shop.open(TAB, { signedIn: true })
  const templates = watchQueries(page, '/getWxTemplateIdsByType')
  await refuseOnce(page, '**/getWxTemplateIdsByType*')
  await tap(page, '积分签到')
  await dismiss(page)
  expect(at(page)).toBe(TAB)
  await tap(page, '积分签到')
  await arrives(page, '/pages/signrecord/signrecord-info/index')
  expect(templates).toEqual([{ type: '3' }, { type: '3' }])
})

test('neither the wallet nor the cards claim to be empty before their response', async () => {
  const page = await shop.open(TAB, {
    signedIn: true,
    before: (tab) => tab.route(/rollList|purse/, () => {}),
  })
  await sees(page, '金卡会员')
  await top(page)
    .getByRole('button', { name: /^--\s*零钱$/ })
    .waitFor()
  expect(
    await top(page)
      .getByText(/暂无(快递|收藏|足迹)/)
      .count(),
  ).toBe(0)
})

test('the next start shows the points as they were last, and not as at the sign-in', async () => {
  const { members, points } = shop.store.state
  const page = await shop.open(TAB, {
    signedIn: true,
    before: () => points.add(members.first, 10, '签到'),
  })
  const last = `"pointsCurrent":${points.balance(members.first)}`
  await expect.poll(() => stored(page, 'user_info')).toContain(last)
})

test('a failed response is not taken for an empty one, and a guest comes to the web page of an advert', async () => {
  const page = await shop.open(TAB, {
    signedIn: true,
    before: (tab) => tab.route('**/rollList*', (route) => route.fulfill({ status: 503 })),
  })
  await dismiss(page)
  await sees(page, '加载失败')
  // The next slide has its picture before it moves in.
  expect(await top(page).locator('.carousel img[loading=lazy]').count()).toBe(0)

  const AGREEMENT = '/cfshop-h5/agreement/user.html'
  const guest = await shop.open(TAB, {
    before: (tab) =>
      tab.route(/advertisementinfo\/list.*=USER_CENTER/, async (route) => {
        const linkUrl = new URL(AGREEMENT, route.request().url()).href
        await route.fulfill({ json: { code: 0, data: [{ id: 1, name: '协议', imgUrl: 'x.png', linkUrl }] } })
      }),
  })
  await tap(guest, '协议')
  await signIn(guest)
  await arrives(guest, `/pages/public/webview/webview?url=`)
})

test('a finger on the favourites that roll by moves the row of cards', async () => {
  const page = await shop.open(TAB, { signedIn: true })
  const { x, y } = (await top(page).locator('.cur > #goGoodsDetail img').boundingBox())!
  await drag(page, [x, y + 20], [-120, 0])
  const row = top(page).locator('.cards')
  await expect.poll(() => row.evaluate(({ scrollLeft }) => scrollLeft)).toBeGreaterThan(50)
})

test('a closed wallet loses its balance', async () => {
  const page = await shop.open(TAB, { signedIn: true })
  await sees(page, /^￥\d+\.\d\d$/)
  await tap(page, '设置')
  await page.route('**/purse/page', (route) => route.fulfill({ json: { code: 0, data: [] } }))
  await sees(page, '退出登录')
  await tap(page, '返回')
  await sees(page, '马上开通')
})

test('signing out leaves nothing of the user, even without a guest record', async () => {
  const page = await shop.open(TAB, { signedIn: true })
  await expect.poll(() => stored(page, 'Account')).not.toBeNull()
  await page.evaluate(() => localStorage.setItem('shop.school_user_info', '{}'))
  await page.route('**/userinfo/logout', (route) => route.fulfill({ json: { code: 0, data: null } }))
  await tap(page, '设置')
  await tap(page, '退出登录')
  await confirm(page, '确定退出登录吗？')
  await arrives(page, '/pages/home/index')
  for (const key of ['third_session', 'Account', 'school_user_info'])
    expect(await stored(page, key)).toBeNull()
  expect(await page.locator('#pages > nav').innerText()).not.toMatch(/\d/)

  await openTab(page)
  await top(page).locator('#goUserFootprint button').tap()
  await signInAsSecond(page)
  await sees(page, '暂无足迹')
})

test('analytics no longer counts the phone as that of a member who has signed out', async () => {
  const SDK = 'Sensorsdata-UniPlugin-App'
  const done = () => ({})
  const page = await shop.open('/pages/user/user-info/index', {
    signedIn: true,
    phone: { system: 'android', plugins: { [SDK]: { login: done, logout: done } } },
  })
  await tap(page, '退出登录')
  await confirm(page, '确定退出登录吗？')
  await expect.poll(() => nativeSide(page).calls(SDK, 'logout')).toHaveLength(1)
  expect(nativeSide(page).calls(SDK, 'login')).toHaveLength(1)
})

test('a user without nickname and avatar can still open the settings, and sees the bargain advert', async () => {
  const { members } = shop.store.state
  const record = { ...members.enter('13900139777'), nickName: '', headimgUrl: '' }
  const page = await shop.open(TAB, {
    before: async (tab) => {
      await tab.addInitScript((user) => {
        localStorage.setItem('shop.third_session', JSON.stringify(user.thirdSession))
        localStorage.setItem('shop.user_info', JSON.stringify(user))
      }, record)
      await tab.route(/mallapi\/userinfo(\?|$)/, (route) =>
        route.fulfill({ json: { code: 0, data: record } }),
      )
    },
  })
  for (const text of ['139****9777', '地址', '最多邀请3人']) await sees(page, text)
  await tap(page, '设置')
  await sees(page, '退出登录')
})
