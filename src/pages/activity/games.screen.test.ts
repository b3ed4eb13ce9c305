import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { nativeSide } from '../../../tests/native'
import { at, drag, smallControls, watchQueries } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import { arrives, confirm, hold, sees, tap, top } from '../../../tests/steps'

const shop = useShop()
const LOTTERY = (id: number) => `/pages/activity/lottery/index?id=${id}`
const GRID = (id: number) => `/pages/activity/nineGrid/index?id=${id}`

const byId = (page: Page, id: string) => top(page).locator(`[id="${id}"]`)

test('a draw costs points, and its coupon is claimed and leads to its goods', async () => {
  const { members, points, coupons } = shop.store.state
  const before = points.balance(members.first)
  const page = await shop.open('/pages/micro-page/index?id=3111', { signedIn: true })
  await top(page).getByText('幸运大转盘').tap()
  await byId(page, 'lotteryMainDrawBtn').tap()
  await confirm(page, '每次抽奖需要消耗20积分，是否继续?')
  await tap(page, '立即领取')
  await tap(page, '去使用')
  await arrives(page, '/pages/goods/goods-list/index?couponId=3171')
  expect(points.balance(members.first)).toBe(before - 20)
  expect(coupons.copyOf(members.first, '3171')).toBeDefined()

  await page.goBack()
  // The back key closes the result before the page.
  await page.goBack()
  await sees(page, '抽奖 2 次')
  await byId(page, 'lotteryPrizeListBtn').tap()
  await sees(page, '10元券 * 1')
  expect(at(page)).toBe(LOTTERY(3101))
  expect(await smallControls(page)).toEqual([])
})

test('drawn goods lead to where they are ordered, from their celebration and from the list', async () => {
  const PRIZES = '/pages/myPrize/index?type=1'
  const page = await shop.open(GRID(3102), { signedIn: true })
  await byId(page, 'nineGridDrawBtn').tap()
  await byId(page, 'nineGridPrizeCloseBtn').tap()
  await byId(page, 'nineGridDrawBtn').tap()
  await tap(page, '立即领取')
  await tap(page, '去使用')
  await arrives(page, PRIZES)

  const later = await shop.open(`${GRID(3102)}&showPrize=1`, { signedIn: true })
  await tap(later, '已领取')
  await arrives(later, PRIZES)
})

test('the wheel turns to its prize, and an animated result can be left', async () => {
  const page = await shop.open(LOTTERY(9), { signedIn: true })
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  await byId(page, 'lotteryMainDrawBtn').tap()
  await top(page).locator('.prize-card').waitFor()
  const turned = await top(page)
    .locator('.slots')
    .evaluate(({ style }) => -parseFloat(style.transform.slice('rotate('.length)) / 45)
  expect(((Math.round(turned) % 8) + 8) % 8).toBe(5)
  await tap(page, '关闭')
  await top(page).locator('.prize-card').waitFor({ state: 'detached' })
})

test('a wheel pops up over a designed page, and one that is not open does not', async () => {
  const page = await shop.open('/pages/micro-page/index?id=3112', { signedIn: 'second' })
  await top(page).getByRole('dialog').getByAltText('立即抽奖').waitFor()
  await tap(page, '关闭')
  await top(page).getByRole('dialog').waitFor({ state: 'detached' })

  for (const [url, text] of [
    [LOTTERY(3103), '活动未开始'],
    [GRID(3104), '活动已结束'],
  ]) {
    const closed = await shop.open(url, { signedIn: true })
    await top(closed).getByAltText(text).waitFor()
    await tap(closed, '返回首页')
    await arrives(closed, '/pages/home/index')
  }
})

test('coming to a lottery and leaving it are reported under its own name', async () => {
  const SDK = 'Sensorsdata-UniPlugin-App'
  const page = await shop.open('/pages/user/user-footprint/index', {
    signedIn: true,
    phone: { system: 'android', plugins: { [SDK]: { track: () => ({}) } } },
  })
  const phone = nativeSide(page)
  await top(page).locator('img').first().waitFor()
  await phone.openLink(`yuexuan:/${LOTTERY(9)}`)
  await byId(page, 'lotteryMainDrawBtn').waitFor()
  await phone.pressBack()
  const lottery = { page_name: '大转盘', forward_source: '大转盘', activity_id: '9' }
  await expect
    .poll(() => phone.calls(SDK, 'track'))
    .toMatchObject([
      { event: 'ActivityPageView', properties: lottery },
      { event: 'ActivityPageLeave', properties: { ...lottery, activity_type_second: '幸运大转盘' } },
    ])
})

test('a friend helps a prize by its code, and goes on to draw', async () => {
  const page = await shop.open(GRID(3102), { signedIn: true })
  await byId(page, 'nineGridDrawBtn').tap()
  await byId(page, 'nineGridPrizeCloseBtn').tap()
  await byId(page, 'nineGridDrawBtn').tap()
  await sees(page, '邀请好友助力得红包')
  await byId(page, 'nineGridPrizeScanAssistBtn').tap()
  await top(page).getByAltText('分享海报').waitFor()
  const [saved] = await Promise.all([page.waitForEvent('download'), tap(page, '保存到相册')])
  expect(saved.suggestedFilename()).toBe('青禾悦选.png')

  const { members, prizes } = shop.store.state
  const pid = prizes.of(members.first).find(({ prizeName }) => prizeName === '托特包')!.id
  const scene = encodeURIComponent(`pid=${pid}`)
  const again = await shop.open(GRID(3102), { signedIn: true })
  const invite = byId(again, 'nineGridShareBtn')
  await invite.waitFor()
  const friend = await shop.open(`/pages/activity/assiatance/index?scene=${scene}`, { signedIn: 'second' })
  await tap(friend, '为TA助力')
  await tap(friend, '我也要抽奖')
  await arrives(friend, GRID(3102))

  await invite.tap()
  await sees(again, /已有\s*1\s*位好友/)
  await byId(again, 'nineGridPrizeAssistListBtn').tap()
  await sees(again, '好友：阿澄')

  await byId(again, 'nineGridAssistancelistCloseBtn').tap()
  await byId(again, 'nineGridPrizeCloseBtn').tap()
  await hold(again, '**/actmarket/invite*')
  await invite.tap()
  // What it shares is known already.
  await byId(again, 'nineGridPrizeShareBtn').tap()
  await again.getByRole('dialog', { name: '分享' }).waitFor()
})

test('who comes back from the chat sees who has helped the drawn prize', async () => {
  const page = await shop.open(GRID(3102), { signedIn: true, phone: 'android' })
  await byId(page, 'nineGridDrawBtn').tap()
  await byId(page, 'nineGridPrizeCloseBtn').tap()
  await byId(page, 'nineGridDrawBtn').tap()
  await sees(page, /已有\s*0\s*位好友/)
  await nativeSide(page).toBackground()

  const { members, prizes } = shop.store.state
  const pid = prizes.of(members.first).find(({ prizeName }) => prizeName === '托特包')!.id
  const friend = await shop.open(`/pages/activity/assiatance/index?pid=${pid}`, { signedIn: 'second' })
  await tap(friend, '为TA助力')
  await friend.getByRole('button', { name: '我也要抽奖' }).waitFor()
  await nativeSide(page).toFront()
  await sees(page, /已有\s*1\s*位好友/)
})

test('guesses are listed by stage, and a right one leads to its wheel', async () => {
  const page = await shop.open('/pages/activity/mycompetition/index', { signedIn: true })
  await sees(page, '您已猜中')
  await top(page).getByRole('button', { name: '查看 奖品' }).tap()
  await arrives(page, `${LOTTERY(9)}&showPrize=1`)
  await sees(page, '- 中奖明细 -')

  const lost = await shop.open('/pages/activity/mycompetition/index', {
    signedIn: true,
    before: (phone) => phone.route('**/match/currentType*', (route) => route.abort()),
  })
  await lost.getByRole('button', { name: '确定' }).tap()
  await sees(lost, '暂无数据')
  await top(lost).getByRole('tab', { name: '1/4决赛' }).tap()
  await sees(lost, '英格兰VS瑞士')
})

test('the quiz opens from the home page, plays its recordings, and its draw opens the wheel', async () => {
  const recordings: string[] = []
  const page = await shop.open('', {
    signedIn: true,
    before: (phone) =>
      phone.on('request', (request) => request.url().endsWith('.mp3') && recordings.push(request.url())),
  })
  const icons = (await top(page).getByText('家居生活').first().boundingBox())!
  const quiz = top(page).getByText('东北话', { exact: true })
  const turn = () => drag(page, [icons.x, icons.y], [-180, 0])
  const left = async () => (await quiz.boundingBox())?.x ?? Infinity
  await expect.poll(() => turn().then(left), { interval: 500 }).toBeLessThan(390)
  await quiz.tap()
  const release = await hold(page, /\.mp3/)
  await tap(page, '开始答题')
  // Taps don't begin the download anew.
  for (let times = 0; times < 2; times++) await byId(page, 'audioGamePlayBtn').tap()
  release()
  await top(page).getByAltText('正在播放').waitFor()
  expect(recordings).toHaveLength(1)
  await byId(page, 'audioGameOption-1').tap()
  await sees(page, '“埋汰”是什么意思？')
  await byId(page, 'audioGameOption-0').tap()
  await sees(page, '“嘚瑟”是什么意思？')
  await byId(page, 'audioGameOption-0').tap()
  await tap(page, '继续答题')
  await top(page).getByRole('dialog').getByAltText('立即抽奖').waitFor()
  await top(page).getByRole('dialog').getByRole('button', { name: '关闭' }).tap()
  await byId(page, 'resultPrizeUseBtn-0').tap()
  await arrives(page, '/pages/goods/goods-list/index?couponId=3173')
  expect(new Set(recordings).size).toBe(5)
})

test('a winter sign-up is made once, and is locked afterwards', async () => {
  const page = await shop.open('/pages/activity/iceWorld/index', { signedIn: true })
  await top(page).getByPlaceholder('请输入姓名').fill('林小禾')
  await tap(page, '提交')
  await page.getByText('请选择性别').waitFor()
  await top(page).getByRole('radio', { name: '女' }).tap()
  await top(page).getByPlaceholder('请输入邮寄地址').fill('柳浪小区 3 幢')
  const sent = watchQueries(page, '/ice/register')
  await tap(page, '提交')
  await tap(page, '确认')
  await arrives(page, '/pages/activity/iceWorld/prize')
  await page.goBack()
  expect(await top(page).getByPlaceholder('请输入姓名').isDisabled()).toBe(true)
  await tap(page, '查看奖品')
  expect(sent).toHaveLength(1)
})
