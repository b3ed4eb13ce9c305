import type { DemoStore } from '@demo/store'
import { tap } from '../../../tests/steps'
import { playTroubles } from '../../../tests/troubles'

const DETAIL = '/pages/bargain/bargain-detail/index'
const ITEM = '95004'
const FRIENDS = '9500'

const startedOn = ({ state: { bargains, members } }: DemoStore, id: string) =>
  bargains.of(members.first).filter(({ item }) => item.id === id)

playTroubles({
  发起砍价: {
    at: `${DETAIL}?id=${ITEM}`,
    send: (page) => tap(page, /^预计邀请2人帮砍/),
    endpoint: 'POST /mallapi/bargainuser',
    effects: (store) => startedOn(store, ITEM).length,
    says: /已砍 0元/,
    keeps: ['dead line'],
    skips: ['late money'],
  },
  帮好友砍价: {
    at: `${DETAIL}?bargainUserId=${FRIENDS}`,
    visit: { signedIn: 'second' },
    books: ({ state: { bargains, members } }) =>
      bargains.record(members.first, bargains.item(ITEM)!, { id: FRIENDS }),
    send: (page) => tap(page, '帮他砍一刀'),
    endpoint: 'POST /mallapi/bargaincut',
    effects: ({ state: { bargains } }) => bargains.get(FRIENDS).cuts.length,
    says: /更多好物低价抢|砍价次数已达上限/,
    keeps: ['dead line'],
    skips: ['late money'],
  },
})
