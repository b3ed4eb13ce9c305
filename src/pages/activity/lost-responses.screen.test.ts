import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { watchQueries } from '../../../tests/phone'
import { playQuiz } from '../../../tests/quiz'
import { useShop } from '../../../tests/shop'
import {
  arrives,
  confirm,
  expireNext,
  follow,
  loseResponse,
  press,
  respondOnce,
  sees,
  signIn,
  tap,
  top,
} from '../../../tests/steps'

/* Games pay out things of value: what the store has counted must neither be lost nor counted twice. */

const shop = useShop()
const NO_RESPONSE = '接口请求出错'

const won = (member: 'first' | 'second' = 'first') => {
  const { members, prizes } = shop.store.state
  return prizes.of(members[member])
}

test.each([
  ['its page', '/pages/activity/lottery/index?id=9', 0],
  ['a pop-up', '/pages/micro-page/index?id=3112', 20],
  ['the nine-grid', '/pages/activity/nineGrid/index?id=3102', 0],
])('a draw on %s that was counted stands in the list', async (_where, address, costs) => {
  const { members, points } = shop.store.state
  const [balance, count] = [points.balance(members.first), won().length]
  const page = await shop.open(address, {
    signedIn: true,
    before: (phone) => loseResponse(phone, /actmarket\/\d/),
  })
  await tap(page, '立即抽奖')
  if (costs) await confirm(page, '是否继续')
  await sees(page, '- 中奖明细 -')
  expect(won()).toHaveLength(count + 1)
  await sees(page, `${won()[0].prizeName} * 1`)
  expect(points.balance(members.first)).toBe(balance - costs)

  await loseResponse(page, '**/actmarket/receive*')
  await tap(page, '去领取')
  await confirm(page, NO_RESPONSE)
  await top(page).getByRole('button', { name: '去使用' }).first().waitFor()
})

test('a draw that a busy store has made, but refused, is not paid for twice', async () => {
  const { members, points } = shop.store.state
  const balance = points.balance(members.first)
  const page = await shop.open('/pages/micro-page/index?id=3112', { signedIn: true })
  const BUSY = { json: { code: 1, msg: '系统繁忙' } }
  const draw = async () => {
    await tap(page, '立即抽奖')
    await confirm(page, '是否继续')
  }
  await page.route(/actmarket\/\d/, async (route) => {
    await page.route('**/actuser', (question) => question.fulfill(BUSY))
    await route.fetch()
    await route.fulfill(BUSY)
  })
  await draw()
  await confirm(page, '系统繁忙')
  await page.unroute('**/actuser')
  await draw()
  await sees(page, '- 中奖明细 -')
  expect(points.balance(members.first)).toBe(balance - 20)
})

test('a winter sign-up whose response was lost is found', async () => {
  const page = await shop.open('/pages/activity/iceWorld/index', { signedIn: true })
  await top(page).getByPlaceholder('请输入姓名').fill('林小禾')
  await top(page).getByRole('radio', { name: '女' }).tap()
  await top(page).getByPlaceholder('请输入邮寄地址').fill('柳浪小区 3 幢')
  await loseResponse(page, '**/ice/register')
  await tap(page, '提交')
  await confirm(page, NO_RESPONSE)
  await tap(page, '查看奖品')
  await arrives(page, '/pages/activity/iceWorld/prize')
})

test('a puzzle piece whose response was lost is found, with the prize that it completes', async () => {
  const page = await shop.open('/pages/jigsaw/index?id=3131', { signedIn: true })
  await loseResponse(page, '**/puzzle/lotteries*')
  await tap(page, '抽拼图')
  await tap(page, '开心收下')
  await sees(page, '恭喜你集齐拼图')
  await tap(page, '马上兑奖')
  await sees(page, '小熊公仔')
  expect(won().filter(({ game }) => game === 5)).toHaveLength(1)
})

const seesDraw = (page: Page) => top(page).getByRole('dialog').getByAltText('立即抽奖').waitFor()

test('a quiz whose response was lost is reported once, and its prizes are found', async () => {
  const page = await shop.open('/pages/activity/audio-game/index', { signedIn: true })
  const sent = watchQueries(page, '/game/lotteries')
  await loseResponse(page, '**/game/lotteries*')
  await playQuiz(page)
  await seesDraw(page)
  expect(sent).toHaveLength(1)
})

test('继续答题 reports a lost result again, and a draw on a wheel that is over says so', async () => {
  const page = await shop.open('/pages/activity/audio-game/index', { signedIn: true })
  await page.route('**/game/lotteries*', (route) => route.abort())
  await playQuiz(page)
  await confirm(page, NO_RESPONSE)
  await sees(page, '成绩提交失败')
  await page.unroute('**/game/lotteries*')
  await respondOnce(page, '**/actandprize*', { code: 0, ok: true, data: { actInfo: { status: 3 } } })
  await tap(page, '继续答题')
  await page.getByText('抽奖已经结束').waitFor()
})

test('the wins of a quiz outlast a sign-in that runs out', async () => {
  const page = await shop.open('/pages/activity/audio-game/index', { signedIn: true })
  await expireNext(page, '**/game/lotteries*')
  await playQuiz(page)
  await signIn(page)
  await seesDraw(page)
})

test('the wins of a quiz are still there for a player who first looks around as a guest', async () => {
  const page = await shop.open('/pages/activity/audio-game/index', { signedIn: true })
  await expireNext(page, '**/game/lotteries*')
  await playQuiz(page)
  await tap(page, '返回')
  await arrives(page, '/pages/home/index')
  await follow(page, '/pages/login/index')
  await signIn(page)
  await arrives(page, '/pages/home/index')
  await follow(page, '/pages/activity/audio-game/index')
  await seesDraw(page)
})

test('a prize whose claim or order was lost is claimed once', async () => {
  const page = await shop.open('/pages/myPrize/index?type=1', { signedIn: true })
  const row = (name: string) => top(page).locator('article', { hasText: name }).first()
  await loseResponse(page, '**/getPrize/*')
  await row('50元礼品卡').getByRole('button', { name: '去领取' }).tap()
  await confirm(page, NO_RESPONSE)
  await row('50元礼品卡').getByRole('button', { name: '去查看' }).waitFor()

  await press(row('哑光口红').getByRole('button', { name: '去领取' }))
  await loseResponse(page, '**/orderSubGeneral*')
  await tap(page, '提交订单')
  await arrives(page, '/pages/order/order-list/index')
  await page.goBack()
  await row('哑光口红').getByRole('button', { name: '去查看' }).waitFor()
})
