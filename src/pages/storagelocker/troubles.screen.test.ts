import type { Page } from 'playwright-core'
import type { DemoStore } from '@demo/store'
import { pay, tap, top } from '../../../tests/steps'
import { playTroubles } from '../../../tests/troubles'

const rentals = ({ state: { lockers, members } }: DemoStore) => lockers.of(members.first)

const CLOSED = 1
const taken = (store: DemoStore) => rentals(store).filter(({ orderType }) => orderType === CLOSED).length

/** The page of a seeded rental: BOX014 waits for its fee, BOX002 has been stored for half an hour. */
const settlement = (id: string) => `/pages/storagelocker/order-confirmation?id=18750000000000000${id}`

const spend = async (page: Page, points: string) => {
  await tap(page, /^积分抵扣/)
  const sheet = top(page).getByRole('dialog')
  await sheet.getByRole('textbox').fill(points)
  await sheet.getByRole('button', { name: '确定' }).tap()
  await top(page).getByText('合计 ¥0.00').waitFor()
}

playTroubles({
  按尺寸租柜: {
    at: '/pages/storagelocker/choice?equipmentNo=XL-A02',
    send: (page) => top(page).locator('.size', { hasText: '中柜' }).getByRole('button').tap(),
    endpoint: '/mallapi/lockerorder',
    effects: (store) => rentals(store).length,
    says: 'XL-A02号柜门已开，请寄存',
    keeps: ['dead line', 'repeated request', 'late reading'],
    skips: ['other phone', 'late money'],
  },
  自选租柜: {
    at: '/pages/storagelocker/self-service-cabinet?equipmentNo=XL-A01&storeId=201&floor=1F',
    prepare: (page) => top(page).getByRole('button', { name: '006号小柜', exact: true }).tap(),
    send: (page) => tap(page, '确定'),
    endpoint: '/mallapi/lockerorder',
    effects: (store) => rentals(store).length,
    says: 'XL-A01号柜门已开，请寄存',
    keeps: ['slow answer'],
    skips: ['late money'],
  },
  免费取包: {
    at: settlement('15'),
    prepare: (page) => spend(page, '200'),
    send: (page) => tap(page, '确认取包'),
    endpoint: 'payLockerOrder-zt',
    effects: taken,
    says: 'BOX002号柜门已开，请拿好物品',
    keeps: ['lost answer', 'lost request'],
    skips: ['late money'],
  },
  付费取包: {
    at: settlement('13'),
    send: (page) => tap(page, '确认取包'),
    finish: pay,
    endpoint: 'payLockerOrder-zt',
    effects: ({ state: { cashier } }) => cashier.taken.length,
    // On a slow line the store has heard of the money before the page opens anew.
    says: /BOX014号柜门已开，请拿好物品|已取包|该寄存已结束/,
    tells: 'BOX014号柜门已开，请拿好物品',
    keeps: ['late money', 'ended while paying'],
  },
})
