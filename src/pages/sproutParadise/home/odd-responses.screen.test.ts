import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { storeTime } from '@/utils/date'
import { passTime, passUntil, withClock } from '../../../../tests/clock'
import {
  awaitStagePrize,
  BEAST,
  control,
  declineRain,
  openGame,
  SNOWMAN,
  water,
} from '../../../../tests/growth-game'
import { dismiss, watchQueries } from '../../../../tests/phone'
import { useShop } from '../../../../tests/shop'
import { choose, hold, refuseOnce, sees, tap, top } from '../../../../tests/steps'

const shop = useShop()

/** Lets the store respond, and changes what it says. */
const change = (page: Page, url: string, changes: object) =>
  page.route(
    url,
    async (route) => {
      const response = await route.fetch()
      const body = await response.json()
      await route.fulfill({ json: { ...body, data: { ...body.data, ...changes } } })
    },
    { times: 1 },
  )

const WATERING = '**/water/water?**'
const gift = (name: string) => ({
  isGive: '1',
  givePrize: [{ name, prizeType: 3, prizeStartTime: '2026-12-01' }],
  finishNum: 20,
})

test('a response without its records leaves the game as it was, and the guide may be missing', async () => {
  const page = await openGame(shop, BEAST)
  const held = await control(page).getAttribute('aria-label')
  await tap(page, '我的奖品')
  await change(page, '**/water/waterTree**', {
    waterTree: null,
    waterUser: null,
    waterInfo: { id: BEAST, methodUrl: '' },
  })
  // Until the game is read again, it has its guide.
  const isRead = page.waitForResponse('**/water/waterTree**')
  await page.goBack()
  await isRead
  await tap(page, '查看攻略')
  await page.getByText('暂无攻略').waitFor()
  expect(await control(page).getAttribute('aria-label')).toBe(held)
  await sees(page, '缝隙')
})

test('each stage prize shows, and a chance stays while its lottery is closed', async () => {
  const page = await openGame(shop, BEAST)
  // The second watering follows before the first prize shows. The last route comes first.
  await change(page, WATERING, gift('黄油曲奇小铁盒'))
  await change(page, WATERING, gift('手提花灯一盏'))
  await control(page).tap()
  await passTime(page, 1000)
  await water(page)
  await awaitStagePrize(page)
  await sees(page, '手提花灯一盏')
  await tap(page, '关闭')
  await passTime(page, 2000)
  await passTime(page, 4100)
  await sees(page, '黄油曲奇小铁盒')
  await tap(page, '关闭')

  await change(page, WATERING, { isDraw: '1', drawPath: '9', finishNum: 50 })
  await water(page)
  await awaitStagePrize(page)
  await change(page, '**/actmarket/actandprize**', { actInfo: { status: 3 } })
  await tap(page, '开始抽奖')
  await page.getByText('抽奖已经结束').waitFor()
  await sees(page, '恭喜您获得抽奖机会一次')
})

test('a chance stays until the player has drawn: seen too early, after a failed draw, with the wheel closed', async () => {
  const page = await openGame(shop, BEAST)
  await change(page, WATERING, { isDraw: '1', drawPath: '9', finishNum: 50 })
  const answered = page.waitForResponse(WATERING)
  await control(page).tap()
  await passTime(page, 2000)
  await answered
  const comeBack = () => page.reload().then(() => declineRain(page))
  await comeBack()
  await top(page).getByRole('dialog', { name: '升级奖励' }).waitFor()
  await passTime(page, 2000)
  await passTime(page, 4100)
  await sees(page, '恭喜您获得抽奖机会一次')

  await tap(page, '开始抽奖')
  await refuseOnce(page, '**/actmarket/9')
  await tap(page, '立即抽奖')
  await dismiss(page)
  await tap(page, '关闭')
  await choose(page, '确定放弃本次抽奖机会吗?', '取消')

  await tap(page, '开始抽奖')
  const drawn = page.waitForResponse('**/actmarket/9')
  await tap(page, '立即抽奖')
  await drawn
  await passTime(page, 1000)
  await comeBack()
  // Nothing covers the game.
  await tap(page, '任务列表')
})

test('the beast can be hit again and again while a response is awaited, and each hit counts', async () => {
  const { growthPlays, members } = shop.store.state
  growthPlays.of(members.first, BEAST).spent = 60
  const page = await openGame(shop, BEAST)
  const respond = await hold(page, WATERING)
  const isSent = page.waitForRequest(WATERING)
  await control(page).tap()
  await page.clock.runFor(1100)
  await control(page).tap()
  await page.clock.runFor(1100)
  await control(page).tap()
  await isSent
  await page.clock.runFor(2100)
  respond()
  await sees(page, '已集90鞭炮')
})

test('after midnight there are new red envelopes, and what has brought points alone says so', async () => {
  const { growthPlays, members } = shop.store.state
  const { rains } = growthPlays.of(members.first, BEAST)
  rains.set(storeTime().format('YYYY-MM-DD'), 3)
  const page = await shop.open(`/pages/sproutParadise/home/index?id=${BEAST}`, {
    signedIn: true,
    before: withClock,
  })
  await control(page).waitFor()
  rains.clear()
  await tap(page, '任务列表')
  await tap(page, '去参加')
  await sees(page, '今日可参与 3 次')
  await change(page, '**/redPackage', { points: 5, propNum: undefined })
  await tap(page, '立即参与')
  await passTime(page, 11_500)
  await sees(page, '获得5个积分')
})

test('a reading that is a moment behind takes back neither the choice of a prize nor the last watering', async () => {
  const player = await shop.open(`/pages/sproutParadise/home/index?id=${SNOWMAN}`, { signedIn: 'third' })
  const choice = top(player).getByRole('dialog', { name: '选一份喜欢的礼品' })
  await choice.getByRole('radio', { name: /丝绒/ }).tap()
  await change(player, '**/water/waterTree**', { isSelectPrize: 1 })
  await tap(player, '开始游戏')
  await choice.waitFor({ state: 'hidden' })
  await declineRain(player)

  const { growthPlays, members } = shop.store.state
  growthPlays.of(members.first, SNOWMAN).spent = 140
  const page = await openGame(shop, SNOWMAN)
  await change(page, '**/water/waterTree**', {
    waterUser: { waterNum: 40, finsheNum: 140 },
    waterTree: { fullLevel: 0 },
    fullLeavePrize: null,
  })
  await water(page)
  await passUntil(top(page).getByRole('button', { name: '查看奖品' }))
  await control(page, 30).waitFor()
})

test('a late response shows that it is awaited, and a final prize that comes later is still a blind box', async () => {
  const { growthPlays, members } = shop.store.state
  growthPlays.of(members.first, SNOWMAN).spent = 140
  const page = await openGame(shop, SNOWMAN)
  await change(page, WATERING, { ...gift('手提花灯一盏'), fullLevelPrize: null })
  const respond = await hold(page, WATERING)
  await control(page).tap()
  await page.clock.runFor(4100)
  await top(page).getByRole('button', { name: '堆雪球，处理中' }).waitFor()
  // The game can't be read after the watering.
  await page.route('**/water/waterTree**', (route) => route.abort(), { times: 1 })
  respond()
  await dismiss(page)
  await awaitStagePrize(page)
  await tap(page, '关闭')
  await tap(page, '我的奖品')
  await page.goBack()
  await sees(page, '可以开始拆盲盒啦！！！')
})

test("a store's code without a channel is sent without one", async () => {
  const sent: Record<string, string>[][] = []
  const page = await shop.open('/pages/sproutParadise/task/codeResult?scene=32015', {
    signedIn: true,
    before: (opened) => sent.push(watchQueries(opened, '/watertaskuser/done')),
  })
  await sees(page, 'x 50')
  expect(sent.flat()).toEqual([expect.objectContaining({ taskId: '32015', channel: '' })])
})
