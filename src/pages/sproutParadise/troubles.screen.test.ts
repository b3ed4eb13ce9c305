import type { Page } from 'playwright-core'
import type { DemoStore } from '@demo/store'
import { BEAST, SNOWMAN, TREE } from '../../../tests/growth-game'
import { tap, top } from '../../../tests/steps'
import { playTroubles } from '../../../tests/troubles'

const home = (id: string) => `/pages/sproutParadise/home/index?id=${id}`

const play = ({ state: { growthPlays, members } }: DemoStore, game: string) =>
  growthPlays.of(members.first, game)

const offers = (page: Page, text: string | RegExp) => top(page).getByText(text).isVisible()

/** The task opens by itself, also after a reload. */
async function declineRain(page: Page) {
  const rain = top(page).getByRole('dialog', { name: '红包雨' })
  await rain
    .or(top(page).getByText(/已集|已堆/))
    .first()
    .waitFor()
  if (await rain.isVisible()) await rain.getByRole('button', { name: '关闭' }).tap()
}

async function water(page: Page) {
  await Promise.all([page.waitForRequest('**/water/water?**'), tap(page, /剩余/)])
}

playTroubles({
  浇水: {
    at: home(BEAST),
    prepare: declineRain,
    /** When the user sees that the step has counted, they don't repeat it. */
    send: async (page) => (await offers(page, '已集30鞭炮')) || water(page),
    endpoint: 'GET /mallmarket/water/water',
    effects: (store) => play(store, BEAST).spent / 10,
    says: '已集30鞭炮',
    keeps: ['reload'],
    skips: ['other phone', 'late money'],
  },
  选礼品: {
    at: home(TREE),
    prepare: (page) => top(page).getByRole('radio', { name: /丝绒/ }).tap(),
    send: (page) => tap(page, '开始游戏'),
    endpoint: 'POST /mallmarket/water/selectPrize',
    effects: (store) => Number(Boolean(play(store, TREE).chosen)),
    says: '已浇水0滴',
    skips: ['late money'],
  },
  拆盲盒: {
    at: home(SNOWMAN),
    books: (store) => Object.assign(play(store, SNOWMAN), { spent: 140 }),
    async prepare(page) {
      await declineRain(page)
      if (await offers(page, '已堆雪球140个')) await water(page)
      await top(page).getByRole('button', { name: '查看奖品' }).waitFor()
    },
    async send(page) {
      await declineRain(page)
      const box = top(page).getByRole('button', { name: /拆盲盒|查询结果/ })
      if (!(await box.isVisible())) await tap(page, '查看奖品')
      await box.tap()
    },
    endpoint: 'GET /mallmarket/water/blindBox',
    effects: ({ state: { members, prizes } }) =>
      prizes.of(members.first).filter(({ blindBox }) => blindBox).length,
    says: /青禾小熊公仔/,
    keeps: ['reload'],
    skips: ['late money'],
  },
  签到: {
    at: home(BEAST),
    prepare: declineRain,
    async send(page) {
      if (await offers(page, '奖励还未确认到账')) return tap(page, '重试')
      await declineRain(page)
      await tap(page, '任务列表')
      await tap(page, '去签到')
    },
    endpoint: 'GET /mallmarket/watertaskuser/done',
    effects: (store) => play(store, BEAST).held / 10,
    says: /x 10|奖励已到账|今日已签到/,
    skips: ['late money'],
  },
  红包雨: {
    at: home(BEAST),
    async send(page) {
      if (await offers(page, /今日可参与 2 次|奖励已到账|恭喜您抽中/)) return
      if (await offers(page, /奖励还未确认到账|红包领取失败/)) return tap(page, /重试|查询结果/)
      await tap(page, '立即参与')
      await Promise.all([
        page.waitForRequest('**/redPackage', { timeout: 20_000 }),
        top(page).locator('.packet button').last().dispatchEvent('pointerdown'),
      ])
    },
    endpoint: 'POST /mallmarket/watertaskuser/redPackage',
    effects: (store) => [...play(store, BEAST).rains.values()].reduce((sum, rains) => sum + rains, 0),
    says: /今日可参与 2 次|恭喜您抽中1个红包/,
    skips: ['other phone', 'late money'],
  },
})
