import { top } from '../../../../tests/steps'
import { playTroubles } from '../../../../tests/troubles'

const PRIZE = '31020'

playTroubles({
  帮好友助力: {
    at: `/pages/activity/assiatance/index?pid=${PRIZE}`,
    visit: { signedIn: 'second' },
    books: ({ state: { members, prizes } }) =>
      prizes.win(members.first, 1, { id: PRIZE, prizeType: 1, prizeName: '托特包', actId: '3102' }),
    send: (page) => top(page).getByAltText('为TA助力').tap(),
    endpoint: 'GET /mallmarket/acthelpuser/help',
    // Each help pays the winner.
    effects: ({ state: { members, wallet } }) => wallet.ledger(members.first).length,
    says: '抽奖助力',
    keeps: ['lost answer'],
    skips: ['late money'],
  },
})
