import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { apiIdle, passTime, passUntil, withClock } from '../../../tests/clock'
import { at, designPage, dismiss, drag, scrollTo, watchQueries } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import { arrives, choose, confirm, refuseOnce, sees, tap, top } from '../../../tests/steps'

const shop = useShop()
const MICRO = (id: number) => `/pages/micro-page/index?id=${id}`

/** Scrolls on until the text is there. */
const scrollUntil = (page: Page, text: string) =>
  expect
    .poll(() => scrollTo(page, 1e6).then(() => top(page).getByText(text).count()), { timeout: 40_000 })
    .toBeGreaterThan(0)

const passUntilText = (page: Page, text: string) => passUntil(top(page).getByText(text))

const closeDialog = (page: Page) => top(page).getByRole('dialog').getByRole('button', { name: '关闭' }).tap()

test('a guest scrolls through the home tab’s goods without a dialog, and opens one', async () => {
  const page = await shop.open()
  const asked = watchQueries(page, '/pageByGroupId')
  await page.locator('#pop-message').waitFor()
  await expect
    .poll(() => scrollTo(page, 1e6).then(() => asked.map(({ current }) => current)), { timeout: 40_000 })
    .toContain('3')
  expect(await page.getByRole('dialog').count()).toBe(0)
  await page.locator('[id^=waterfall-item-]').last().click()
  await arrives(page, 'source_module=瀑布流')
})

test('the mixed feed leads to a category, and ends evenly after three pages', async () => {
  const page = await shop.open(MICRO(2502))
  await page.locator('[id^=waterfall-live]').first().tap()
  await page.getByText('请在手机APP中打开').waitFor()
  await scrollTo(page, 800)
  await top(page).locator('.category').first().tap()
  await arrives(page, 'categoryFirst=')
  await page.goBack()

  await scrollUntil(page, '没有更多了')
  const unevenness = () =>
    page
      .locator('.mixed > *')
      .evaluateAll(([left, right]) => Math.abs(left.clientHeight - right.clientHeight))
  await expect.poll(unevenness).toBeLessThan(380)
})

test('goods groups follow taps and swipes, and their row sticks and comes loose', async () => {
  const page = await shop.open(MICRO(2504))
  const rowTop = async () => (await page.locator('#titleBox').boundingBox())!.y
  const loose = await rowTop()
  await page.locator('#goods-group-tab-1').tap()
  await scrollUntil(page, '没有更多了')
  expect(await rowTop()).toBe(45)

  await drag(page, [330, 400], [-280, 0])
  await page.locator('#goods-group-tab-2[aria-selected=true]').waitFor()
  await page.locator('#content-wrap2 .row').first().waitFor()
  await scrollTo(page, 0)
  await expect.poll(rowTop).toBeGreaterThanOrEqual(loose)
})

test('the sale page’s flash sale begins, a coupon is taken, and a group buy has no page yet', async () => {
  const page = await shop.open(MICRO(2503), {
    signedIn: true,
    async before(phone) {
      await withClock(phone)
      // The sale begins every second minute, so it may begin at once.
      await phone.route(/seckillinfo.+seckillHallId=802/, async (route) => {
        const json = await (await route.fetch()).json()
        json.data.records[0].seckillHall.beginSecond = 120
        await route.fulfill({ json })
      })
    },
  })
  await sees(page, '距离开始')
  await passTime(page, 120_000)
  await passUntil(page.getByText('距离结束还有').nth(1))
  expect(await page.getByText('距离开始').count()).toBe(0)
  await scrollUntil(page, '立即领取')
  await tap(page, '立即领取')
  await page.getByText('领取成功').waitFor()
  await top(page).getByText('2人团').first().tap()
  await page.getByText('开发中，敬请期待').waitFor()
})

/** Milliseconds for which a dialog that closes, or a game that ends, lets no tap through to what comes next. */
const TAPS_REST = 1000

test('the second member closes the pop-ups, plays the rain twice and then sees the prizes', async () => {
  const { members, points } = shop.store.state
  const before = points.balance(members.second)
  const page = await shop.open('', { signedIn: 'second', before: withClock })
  await page.locator('#pop-message').getByText('1').waitFor()
  await apiIdle(page)
  await passTime(page, 500)
  const waiting = new Set([
    '#red-pop-join',
    '#new-customer-close',
    '#birthday-dialog-close-btn',
    '.hall',
    '.count h2',
    '[alt=进入分销中心]',
  ])
  while (waiting.size) {
    await page.locator([...waiting].join()).waitFor()
    for (const mark of waiting) if (await page.locator(mark).count()) waiting.delete(mark)
    await closeDialog(page)
    await passTime(page, TAPS_REST)
  }

  await page.locator('#pop-redpackage').tap()
  for (const leave of ['#red-result-draw-again', '#red-result-close']) {
    await page.locator('#red-pop-join').tap()
    await passUntilText(page, '倒计时')
    await page
      .locator('.packet button')
      .evaluateAll((packets) => packets.forEach((packet) => (packet as HTMLElement).click()))
    await passUntilText(page, '奖品名称：红包雨满99减20')
    await passTime(page, TAPS_REST)
    await page.locator(leave).tap()
    await passTime(page, TAPS_REST)
  }
  await page.locator('#pop-redpackage').tap()
  await page.locator('#red-result-use-3').waitFor()
  expect(points.balance(members.second)).toBeGreaterThan(before)

  await page.reload()
  await top(page).getByRole('dialog').waitFor()
  await apiIdle(page)
  // The pop-up that arrives first shows first. Of those that wait, the new customer's comes next.
  if (!(await page.locator('#new-customer-close').count())) await closeDialog(page)
  await page.locator('#new-customer-close').waitFor()
})

test('a guest mutes and closes an advert, and reads the new-person rules on a tab', async () => {
  const advert = await shop.open(MICRO(2009))
  await advert.locator('#dialog-swiper-item-0').waitFor()
  await drag(advert, [320, 420], [-250, 0])
  await advert.locator('#dialog-mute-btn').tap()
  await expect
    .poll(() => advert.locator('video').evaluate((video: HTMLVideoElement) => video.muted))
    .toBe(false)
  await closeDialog(advert)

  const page = await shop.open('/pages/second-tab/index')
  await page.locator('#new-person-rule').tap()
  await sees(page, '青禾悦选新人三单礼：')
  await page.locator('#rule-dialog-close').tap()
  await page.getByRole('dialog').waitFor({ state: 'detached' })
})

test('the back key closes the dialog that shows, not one that waits behind it', async () => {
  const page = await shop.open(MICRO(2009), { signedIn: 'second' })
  await page.locator('#new-customer-close').waitFor()
  await page.locator('#dialog-close-btn').waitFor({ state: 'attached' })
  await page.keyboard.press('Escape')
  await page.locator('#new-customer-close').waitFor({ state: 'detached' })
  await page.locator('#dialog-close-btn').waitFor()
})

test('a coupon is inflated through all its stages and taken', async () => {
  const friend = await shop.open(`${MICRO(2505)}&shareId=10070`, { signedIn: 'second' })
  await sees(friend, '好友【小禾】喊你助力')

  const page = await shop.open(MICRO(2505), { signedIn: true, before: withClock })
  async function inflateTo(amount: number) {
    await page.locator('#startSwell').tap()
    await passUntilText(page, `${amount}元膨胀券`)
    await closeDialog(page)
  }
  await tap(page, '邀请记录')
  await sees(page, '阿澄')
  await closeDialog(page)
  await inflateTo(20)

  for (const amount of [35, 58]) {
    await tap(page, '去浏览')
    await passUntilText(page, '浏览完成，获得膨胀机会')
    await top(page).getByRole('button', { name: '关闭', exact: true }).last().tap()
    await inflateTo(amount)
  }
  await tap(page, '兑换')
  await confirm(page, '确定使用100积分')
  await sees(page, '当前有1次膨胀机会')
  await page.locator('#oneclaim').tap()
  await choose(page, '确定要放弃膨胀优惠券', '取消')
  await inflateTo(88)
  await page.locator('#oneclaim').tap()
  await sees(page, '去查看')
  const { coupons, members } = shop.store.state
  expect(coupons.usable(members.first)[0].name).toBe('88元膨胀券')
})

test('an ended campaign says so at once, however far down its block stands', async () => {
  const bands = Array(60).fill({ componentName: 'headdivComponent', data: { title: '标题' } })
  const blocks = [...bands, { componentName: 'swellComponent', data: { activityId: '2562' } }]
  const page = await shop.open(MICRO(1), { signedIn: true, before: (phone) => designPage(phone, 1, blocks) })
  await sees(page, '活动已结束')
  await tap(page, '关闭')
  await expect.poll(() => at(page)).toBe('/pages/home/index')
})

test('both guesses are still locked when the matches can’t be read, and when their pages are opened anew', async () => {
  const football = await shop.open(MICRO(2507), { signedIn: true })
  await top(football).getByRole('button', { name: '平局' }).waitFor()
  await football.route('**/match/game*', (route) => route.abort(), { times: 1 })
  await tap(football, '平局')
  await dismiss(football)
  await sees(football, '参与竞猜成功')
  await closeDialog(football)
  await sees(football, '您已经参与竞猜')
  await tap(football, '重试')
  await football.reload()
  await sees(football, '您已经参与竞猜')

  const gold = await shop.open(MICRO(2508), { signedIn: true })
  await sees(gold, '恭喜猜中')
  await gold.getByText('请选择').tap()
  for (const name of ['8 以上', '确认']) await tap(gold, name)
  await sees(gold, '参与竞猜成功')
  await gold.reload()
  await sees(gold, '已参与竞猜')
})

test('coupons are activated by code and by link, once; today’s live link is copied', async () => {
  const page = await shop.open(MICRO(2509), {
    signedIn: 'second',
    before: (phone) => phone.context().grantPermissions(['clipboard-read', 'clipboard-write']),
  })
  await sees(page, '去抽奖')
  for (const outcome of ['激活成功', '激活']) {
    await page.getByPlaceholder('请输入兑换码').fill('880001')
    await tap(page, '兑换')
    await confirm(page, outcome)
  }
  expect(await page.getByPlaceholder('请输入兑换码').inputValue()).toBe('880001')

  await page.locator('#couponScanBtn').tap()
  await page
    .getByPlaceholder('输入条形码或链接')
    .fill(`${new URL(page.url()).origin}/cfshop-h5/ma/couponActivation?id=%3880002`)
  await page.keyboard.press('Enter')
  await confirm(page, '激活成功')

  await page.getByText('一键复制链接').tap()
  await page.getByText('复制成功').waitFor()
})

test('later pages of live rooms belong to the last search', async () => {
  const page = await shop.open('/pages/live/room-list/index')
  await page.locator('#live-item-19').waitFor()
  await page.getByRole('search').getByRole('textbox').fill('年货')
  await scrollUntil(page, '没有更多了')
  expect(await page.locator('article').count()).toBe(45)
  await tap(page, '搜索')
  await expect.poll(() => page.locator('article').count()).toBe(7)
})

test('the return-visit page keeps its bar and its feed without its record, and hands out a coupon with it', async () => {
  const page = await shop.open('/pages/backcoupon/backcoupon', {
    signedIn: true,
    before: (phone) => refuseOnce(phone, '**/backflow*'),
  })
  await dismiss(page)
  await sees(page, '个人中心')
  await scrollUntil(page, '没有更多了')
  await tap(page, '重试')
  await sees(page, /^8\.5\s*折$/)
  await tap(page, '立即领取')
  await page.getByText('领取成功').waitFor()
})

test('the back key closes a game’s dialog first, and leaves a campaign that has ended', async () => {
  const page = await shop.open(MICRO(2500), { signedIn: true })
  await page.getByText('足球竞猜').tap()
  await tap(page, '活动规则')
  await page.getByRole('dialog').waitFor()
  await page.goBack()
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  await arrives(page, MICRO(2507))
  await page.goBack()

  await top(page).getByText('往期活动').tap()
  await sees(page, '活动已结束')
  await page.goBack()
  await sees(page, '新人三单礼')
  await arrives(page, MICRO(2500))
})

test.each([0, 1])('a waterfall whose column %i has all the tall cards is evened out', async (tallSide) => {
  const goodsList = Array.from({ length: 20 }, (_, index) => ({
    id: index + 1,
    name: '商品',
    ...(index % 2 === tallSide && {
      name: '很长的名字'.repeat(6),
      sellPoint: '很长的卖点'.repeat(6),
      articleExtension: '手记',
    }),
  }))
  const blocks = [
    { componentName: 'goodsComponent', data: { showType: 'waterfall', goodsFromType: 1, goodsList } },
  ]
  const page = await shop.open(MICRO(1), { before: (phone) => designPage(phone, 1, blocks) })
  await page.locator('#waterfall-item-1').waitFor()
  const unevenness = async () => {
    await scrollTo(page, 1e6)
    return page
      .locator('.column')
      .evaluateAll(([left, right]) => Math.abs(left.clientHeight - right.clientHeight))
  }
  await expect.poll(unevenness).toBeLessThan(360)
})

test('a first page that does not fill the screen is followed by the next', async () => {
  const feed = Array.from({ length: 12 }, (_, id) => ({
    type: 1,
    goodsInfo: { id: id + 1, name: `商品${id + 1}` },
  }))
  const blocks = [{ componentName: 'goodsComponent', data: { showType: 'tradeState' } }]
  const page = await shop.open(MICRO(1), {
    async before(phone) {
      await designPage(phone, 1, blocks)
      await phone.route('**/product/page?*', (route) => {
        const isFirst = new URL(route.request().url()).searchParams.get('current') === '1'
        const records = isFirst ? feed.slice(0, 3) : feed.slice(3)
        return route.fulfill({ json: { code: 0, data: { records, total: feed.length } } })
      })
    },
  })
  await sees(page, '商品12')
  await sees(page, '没有更多了')
})
