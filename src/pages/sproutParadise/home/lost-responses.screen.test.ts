import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { passTime, passUntil } from '../../../../tests/clock'
import { BEAST, control, openGame, SNOWMAN, water } from '../../../../tests/growth-game'
import { dismiss, watchQueries } from '../../../../tests/phone'
import { useShop } from '../../../../tests/shop'
import { loseResponse, sees, tap, top, watchBodies } from '../../../../tests/steps'

const shop = useShop()

/** Breaks the next loads of the game. The returned function waits until they have failed. */
async function loseTree(page: Page, times = 1) {
  let left = times
  const failed = page.waitForEvent(
    'requestfailed',
    (request) => request.url().includes('waterTree') && --left === 0,
  )
  await page.route('**/water/waterTree**', (route) => route.abort(), { times })
  return () => failed
}

test('a sign-in, another prize and a new stage show although their responses were lost', async () => {
  const page = await openGame(shop, BEAST)
  const signIns = watchQueries(page, '/watertaskuser/done')
  await loseResponse(page, '**/watertaskuser/done**')
  await tap(page, '任务列表')
  await tap(page, '去签到')
  await sees(page, '奖励已到账')
  await tap(page, '关闭')
  await control(page, 170).waitFor()
  expect(signIns).toHaveLength(1)

  const choices = watchBodies(page, '/water/selectPrize')
  await loseResponse(page, '**/water/selectPrize')
  await tap(page, /更换奖品/)
  await top(page).getByRole('radio', { name: /丝绒/ }).tap()
  await tap(page, '确认更换')
  await dismiss(page)
  await top(page).getByRole('img', { name: '丝绒哑光口红' }).waitFor()
  await expect.poll(() => top(page).getByRole('dialog').count()).toBe(0)
  expect(choices).toHaveLength(1)

  await loseResponse(page, '**/water/water?**')
  await control(page).tap()
  await passTime(page, 2000)
  await top(page).getByRole('status', { name: '升级到裂口', includeHidden: true }).waitFor()
  await control(page, 160).waitFor()
  await passTime(page, 3100)
  await page.getByText('已升级到裂口阶段，如有奖励，请到“我的奖品”查看').waitFor()
})

test('a catch is booked once, and a blind box opened once, while nobody knows what came of it', async () => {
  const page = await openGame(shop, SNOWMAN)
  const catches = watchBodies(page, '/redPackage')
  await tap(page, '任务列表')
  await tap(page, '去参加')
  await tap(page, '立即参与')
  await top(page).locator('.packet button').last().dispatchEvent('pointerdown')
  await loseResponse(page, '**/redPackage')
  await page.route('**/water/waterTree**', (route) => route.abort(), { times: 3 })
  await passTime(page, 11_500)
  await sees(page, '奖励还未确认到账')
  await dismiss(page)
  await tap(page, '查询结果')
  await page.getByText('暂时查不到结果').waitFor()
  await tap(page, '查询结果')
  await sees(page, '奖励已到账')
  await sees(page, '今日还可参2次')
  expect(catches).toHaveLength(1)
  await tap(page, '去使用')

  // Nobody knows at first that the second watering has filled the last level.
  const waterings = watchQueries(page, '/water/water')
  await water(page)
  await loseResponse(page, '**/water/water?**')
  // The game is read before a watering too.
  const isLost = await loseTree(page, 2)
  await water(page)
  await isLost()
  await dismiss(page)
  await water(page)
  await passUntil(top(page).getByRole('button', { name: '查看奖品' }))
  expect(waterings).toHaveLength(2)
  await tap(page, '查看奖品')
  const openings = watchQueries(page, '/water/blindBox')
  await loseResponse(page, '**/water/blindBox**')
  const isUnknown = await loseTree(page)
  await tap(page, '拆盲盒')
  await isUnknown()
  await dismiss(page)
  await tap(page, '查询结果')
  await sees(page, '获得青禾小熊公仔商品')
  expect(openings).toHaveLength(1)
})

test("a friend's help counts once, and the friend reads that it does", async () => {
  const friend = await shop.open(`/pages/sproutParadise/home/index?scene=${BEAST}%26QH1007`, {
    signedIn: 'second',
    before: (page) => loseResponse(page, '**/water/waterTree**'),
  })
  await dismiss(friend)
  await tap(friend, '重试')
  await sees(friend, '已完成助力')
  const inviter = await openGame(shop, BEAST)
  await tap(inviter, '任务列表')
  await tap(inviter, '去邀请')
  await sees(inviter, '阿澄')
  expect(await top(inviter).getByText('+', { exact: true }).count()).toBe(2)
})
