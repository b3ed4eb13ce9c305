import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { passTime, passUntil, withClock } from '../../../../tests/clock'
import {
  awaitStagePrize,
  awaitStageRain,
  BEAST,
  control,
  declineRain,
  openGame,
  SNOWMAN,
  TREE,
  water,
} from '../../../../tests/growth-game'
import { dismiss, watchQueries } from '../../../../tests/phone'
import { useShop } from '../../../../tests/shop'
import { arrives, choose, confirm, hold, refuseOnce, sees, tap, top } from '../../../../tests/steps'

const shop = useShop()
const HOME = '/pages/sproutParadise/home/index'

const dialog = (page: Page, name: string | RegExp) => top(page).getByRole('dialog', { name })

/** Catches a packet, and tells whether the next tap would land on what follows the rain. */
const landsOnPrize = (packet: HTMLElement) => {
  packet.click()
  return new Promise<boolean>((resolve) =>
    requestAnimationFrame(() => {
      const hit = document.elementFromPoint(innerWidth / 2, innerHeight / 2)
      resolve(Boolean(hit?.closest('[role=dialog]')))
    }),
  )
}

async function choosePrize(page: Page, prize: RegExp) {
  await dialog(page, '选一份喜欢的礼品').getByRole('radio', { name: prize }).tap()
  await tap(page, '开始游戏')
}

test('a player chooses a prize, waters until it has run out, and takes another', async () => {
  const page = await shop.open(`${HOME}?id=${TREE}`, { signedIn: 'second', before: withClock })
  const welcome = dialog(page, '选一份喜欢的礼品')
  await welcome.getByText(/活动规则/).waitFor()
  await welcome.getByRole('radio', { name: /明前龙井/ }).tap()
  await welcome.getByRole('radio', { name: /已抢光/ }).tap()
  await page.getByText('已抢光了!，请重新选择礼品哦~').waitFor()
  // The marked prize is still in stock.
  await tap(page, '开始游戏')
  await declineRain(page)
  await top(page).getByRole('img', { name: '明前龙井礼盒' }).waitFor()
  await passUntil(top(page).getByText('完成游戏兑换').first())

  await water(page, 2)
  await sees(page, '当前奖品无库存，请更换以下奖品')
  await tap(page, '确认更换')
  await page.getByText('已抢光了!，请重新选择礼品哦~').waitFor()
  await top(page).getByRole('radio', { name: /丝绒/ }).tap()
  await tap(page, '确认更换')
  await top(page).getByRole('img', { name: '丝绒哑光口红' }).waitFor()
  await sees(page, '已浇水20滴')
})

test('stages give goods, a coupon and a draw with gifts, and full level the prize itself', async () => {
  const page = await shop.open(`${HOME}?id=${TREE}`, { signedIn: true, before: withClock })
  await choosePrize(page, /丝绒/)
  await declineRain(page)

  await water(page, 3)
  await awaitStageRain(page)
  const packet = dialog(page, '红包雨').getByRole('button', { name: '红包' }).last()
  expect(await packet.evaluate(landsOnPrize)).toBe(false)
  await sees(page, '黄油曲奇小铁盒')
  await tap(page, '去领取')
  await arrives(page, '/pages/order/order-confirm/index?prizeId=')
  await page.goBack()

  await water(page, 3)
  await awaitStagePrize(page)
  await sees(page, '满99减20优惠券')
  await tap(page, '去使用')
  await arrives(page, '/pages/goods/goods-list/index?couponId=3271')
  await page.goBack()

  await water(page, 4)
  await awaitStagePrize(page)
  await sees(page, '游戏升级到果树阶段')
  await top(page).getByRole('button', { name: '关闭' }).first().tap()
  await choose(page, '确定放弃本次抽奖机会吗?', '取消')
  await tap(page, '开始抽奖')
  await tap(page, '关闭')
  await confirm(page, '确定放弃本次抽奖机会吗?')
  await control(page).tap()
  await page.getByText('水滴不足，完成任务可获得更多水滴！').waitFor()

  // A store's code brings the rest, once.
  await page.goto(`${page.url().split('#')[0]}#/pages/sproutParadise/task/codeResult?scene=32015%26S01`)
  await sees(page, 'x 50')
  await tap(page, '关闭')
  await arrives(page, `${HOME}?id=${TREE}`)
  await declineRain(page)
  await water(page, 5)
  await passUntil(top(page).getByRole('button', { name: '查看奖品' }))
  await tap(page, '查看奖品')
  await tap(page, '去领取')
  await arrives(page, '/pages/order/order-confirm/index?prizeId=3201')
  await sees(page, /丝绒哑光口红/)
})

test('a full snowman opens the blind box, whose content a counter hands out', async () => {
  const page = await openGame(shop, SNOWMAN)
  await water(page, 2)
  await passUntil(top(page).getByRole('button', { name: '查看奖品' }))
  await tap(page, '查看奖品')

  await refuseOnce(page, '**/water/blindBox**')
  await tap(page, '拆盲盒')
  await dismiss(page)
  await tap(page, '拆盲盒')
  await sees(page, '获得青禾小熊公仔商品')
  await page.route('**/water/qrcode**', (route) => route.abort(), { times: 1 })
  await tap(page, '去使用')
  await dismiss(page)

  const codes = watchQueries(page, '/water/qrcode')
  // Also after a failure, the button shows that a code is awaited.
  for (const count of [1, 2]) {
    const respond = await hold(page, '**/water/qrcode**')
    await tap(page, '刷新二维码')
    await top(page).getByRole('button', { name: '刷新二维码' }).and(page.locator('[aria-busy=true]')).tap()
    respond()
    await top(page).locator('[aria-busy=false]', { hasText: '刷新二维码' }).waitFor()
    await sees(page, '青禾百货总店 1F 会员服务台')
    expect(codes).toHaveLength(count)
  }
})

test('a failed watering shows no old amount, and the game is asked for again', async () => {
  const page = await openGame(shop, BEAST)
  const held = await control(page).getAttribute('aria-label')
  await page.route('**/water/water?**', (route) => route.abort(), { times: 1 })
  const loads = watchQueries(page, '/water/waterTree')
  await control(page).tap()
  await passTime(page, 2100)
  await dismiss(page)
  await expect.poll(() => loads.length).toBeGreaterThan(0)
  expect(await control(page).getAttribute('aria-label')).toBe(held)
  expect(await top(page).getByText('+10').count()).toBe(0)
})

test('the inviter is sent until a load has succeeded, and the friend plays on', async () => {
  let loads: Record<string, string>[] = []
  const page = await shop.open(`${HOME}?scene=${BEAST}%26QH1007`, {
    signedIn: 'second',
    before: (opened) => {
      loads = watchQueries(opened, '/water/waterTree')
      return refuseOnce(opened, '**/water/waterTree**')
    },
  })
  await dismiss(page)
  await tap(page, '重试')
  await sees(page, '助力成功!')
  await sees(page, /青禾乐园炸年兽免费得好礼/)
  expect(loads.map(({ shareUserId }) => shareUserId)).toEqual(['QH1007', 'QH1007'])
  await top(page)
    .getByRole('button', { name: /马上了解|进入青禾乐园/ })
    .tap()

  const inviter = await openGame(shop, BEAST)
  await tap(inviter, '任务列表')
  await tap(inviter, '去邀请')
  await sees(inviter, '阿澄')
  await tap(inviter, '生成海报')
  await top(inviter).getByRole('img', { name: '邀请海报' }).waitFor()
})

test('red envelopes count, also when the report fails first', async () => {
  const page = await shop.open(`${HOME}?id=${BEAST}`, { signedIn: true, before: withClock })
  await tap(page, '立即参与')
  await page.route('**/redPackage', (route) => route.abort(), { times: 1 })
  const packet = top(page).locator('.packet button').last()
  await packet.dispatchEvent('pointerdown')
  await passTime(page, 11_500)
  await dismiss(page)
  await sees(page, '您抢到了1个红包')
  await tap(page, '重试')
  await sees(page, '恭喜您抽中1个红包')
  await tap(page, '去使用')
  await control(page).waitFor()
})

test('games that are over or have not begun say so', async () => {
  const ended = await shop.open(`${HOME}?id=3204`, { signedIn: true })
  await sees(ended, '青禾乐园活动已结束')
  await tap(ended, '返回首页')
  await arrives(ended, '/pages/home/index')

  const soon = await shop.open(`${HOME}?id=3205`, { signedIn: true })
  await sees(soon, '游戏还未开始呢~!')
})
