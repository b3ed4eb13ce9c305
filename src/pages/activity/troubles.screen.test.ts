import type { Page } from 'playwright-core'
import type { DemoStore } from '@demo/store'
import { playQuiz } from '../../../tests/quiz'
import { confirm, tap, top } from '../../../tests/steps'
import { playTroubles } from '../../../tests/troubles'

const NO_MONEY: ['late money'] = ['late money']
const HELPED = '31020'
const CLAIMED = '7290'

const won = ({ state: { members, prizes } }: DemoStore, game: number) =>
  prizes.of(members.first).filter((prize) => prize.game === game).length
/** Each claim pays points. */
const payments = ({ state: { members, points } }: DemoStore) => points.ledger(members.first).length

const draw = (page: Page) => top(page).getByRole('button', { name: '立即抽奖' }).tap()

playTroubles({
  大转盘抽奖: {
    at: '/pages/activity/lottery/index?id=3101',
    async send(page) {
      await draw(page)
      await confirm(page, '是否继续')
    },
    endpoint: 'GET /mallmarket/actmarket/3101',
    effects: (store) => won(store, 1),
    says: '抽奖 2 次',
    keeps: ['reload'],
    skips: [...NO_MONEY, 'other phone'],
  },
  九宫格抽奖: {
    at: '/pages/activity/nineGrid/index?id=3102',
    send: draw,
    endpoint: 'GET /mallmarket/actmarket/3102',
    effects: (store) => won(store, 1),
    says: '抽奖 4 次',
    skips: [...NO_MONEY, 'other phone'],
  },
  领取抽中的奖品: {
    at: '/pages/activity/lottery/index?id=9&showPrize=1',
    books: ({ state: { members, prizes } }) =>
      prizes.win(members.first, 1, { prizeType: 4, points: 50, prizeName: '50积分', actId: '9' }),
    send: (page) => tap(page, '去领取'),
    endpoint: 'GET /mallmarket/actmarket/receive',
    effects: payments,
    says: '去使用',
    skips: NO_MONEY,
  },
  领取奖品: {
    at: '/pages/myPrize/index?type=3',
    books: ({ state: { members, prizes } }) =>
      prizes.win(members.first, 3, { id: CLAIMED, prizeType: 4, points: 50, prizeName: '新50积分' }),
    send: (page) => top(page).locator('article', { hasText: '新50积分' }).getByText('去领取').tap(),
    endpoint: `getPrize/${CLAIMED}`,
    effects: payments,
    says: '去使用',
    skips: NO_MONEY,
  },
  帮好友助力: {
    at: `/pages/activity/assiatance/index?pid=${HELPED}`,
    visit: { signedIn: 'second' },
    books: ({ state: { members, prizes } }) =>
      prizes.win(members.first, 1, { id: HELPED, prizeType: 1, prizeName: '托特包', actId: '3102' }),
    send: (page) => top(page).getByAltText('为TA助力').tap(),
    endpoint: 'GET /mallmarket/acthelpuser/help',
    // Each help pays the winner.
    effects: ({ state: { members, wallet } }) => wallet.ledger(members.first).length,
    says: '抽奖助力',
    keeps: ['lost answer'],
    skips: NO_MONEY,
  },
  抽拼图: {
    at: '/pages/jigsaw/index?id=3131',
    send: (page) => tap(page, '抽拼图'),
    finish: (page) => tap(page, '开心收下'),
    endpoint: 'GET /mallmarket/puzzle/lotteries',
    // The first piece completes a prize. A user with draws left may go on drawing.
    effects: (store) => won(store, 5),
    says: /今日还有 [12] 次抽奖机会/,
    keeps: ['reload'],
    skips: [...NO_MONEY, 'other phone'],
  },
  提交答题成绩: {
    at: '/pages/activity/audio-game/index',
    async send(page) {
      const again = top(page).getByRole('button', { name: '重试' })
      await ((await again.isVisible()) ? again.tap() : playQuiz(page))
    },
    endpoint: 'GET /mallmarket/audioquizactivity/game/lotteries',
    // A coupon and a draw.
    effects: (store) => won(store, 3) / 2,
    says: '大转盘抽奖机会',
    keeps: ['reload'],
    // Playing again pays again.
    skips: ['other phone', 'slow answer', 'late money'],
  },
})
