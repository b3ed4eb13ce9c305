import { test } from 'vitest'
import { confirm, tap, top } from '../../../tests/steps'
import { playsAll, playTroubles } from '../../../tests/troubles'

const MICRO = (id: number) => `/pages/micro-page/index?id=${id}`

playTroubles({
  领取膨胀券: {
    at: MICRO(2505),
    send: async (page) => {
      await top(page).locator('#oneclaim').tap()
      await confirm(page, '确定要放弃膨胀优惠券')
    },
    endpoint: 'couponinflategame/draw',
    effects: ({ state: { coupons, members } }) => coupons.usable(members.first).length,
    says: '去查看',
    skips: ['late money'],
  },
  激活优惠券: {
    at: MICRO(2509),
    prepare: (page) => top(page).getByLabel('兑换码').fill('880001'),
    send: (page) => tap(page, '兑换'),
    endpoint: 'activebyaccntno',
    effects: ({ state: { storeCoupons, members } }) => storeCoupons.of(members.first).length,
    says: /激活成功|已被激活/,
    // A reload empties the field.
    skips: ['reload', 'late money'],
  },
})

// A file must hold a test, and none of these troubles is kept.
test.skipIf(!playsAll)('all troubles: npm run troubles', () => {})
