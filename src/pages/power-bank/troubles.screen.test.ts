import type { Page } from 'playwright-core'
import type { DemoStore } from '@demo/store'
import { choose, confirm, tap, top } from '../../../tests/steps'
import { playTroubles } from '../../../tests/troubles'

const CABINET = '/pages/power-bank/tab/index?code=QH000001'

const rentals = ({ state: { members, powerBanks } }: DemoStore, member: 'first' | 'second') =>
  powerBanks.of(members[member])
const dialog = (page: Page) => top(page).getByRole('dialog')
const provider = (page: Page, name: string, answer: string) =>
  page.getByRole('dialog', { name, exact: true }).getByRole('button', { name: answer }).tap()

const BOUGHT = 4
const RUNNING = 1

playTroubles({
  免押租借: {
    at: CABINET,
    send: (page) => tap(page, '立即租借'),
    finish: (page) => provider(page, '微信支付分', '同意授权'),
    endpoint: 'payDeposit',
    effects: (store) => rentals(store, 'first').filter(({ rentStatus }) => rentStatus === RUNNING).length,
    says: '充电宝租借中...',
    keeps: ['late money'],
  },
  押金租借: {
    at: CABINET,
    visit: { signedIn: 'second' },
    async prepare(page) {
      await tap(page, '立即租借')
      await provider(page, '微信支付分', '暂不授权')
      const box = dialog(page).getByRole('checkbox')
      if ((await box.getAttribute('aria-checked')) !== 'true') await box.tap()
      await dialog(page).getByRole('button', { name: '支付99元押金 租借' }).tap()
    },
    send: (page) =>
      dialog(page)
        .getByRole('button', { name: /^总额.*租借$/ })
        .tap(),
    async finish(page) {
      await provider(page, '微信支付', '确认支付')
      await confirm(page, '支付成功')
    },
    endpoint: 'payPowerbankOrder',
    effects: ({ state: { cashier } }) => cashier.taken.length,
    says: '充电宝租借中...',
    tells: '充电宝租借成功',
    keeps: ['late money', 'reload', 'ended, back at home'],
  },
  留下充电宝: {
    at: '/pages/power-bank/detail/index?orderNo=1877000000000000014',
    async prepare(page) {
      await tap(page, /留下充电宝/)
      await dialog(page).getByRole('checkbox').tap()
    },
    async send(page) {
      await dialog(page).getByRole('button', { name: '立即购买' }).tap()
      await choose(page, '确认支付', '确认')
    },
    endpoint: 'powerbank/buy',
    effects: (store) => rentals(store, 'first').filter(({ rentStatus }) => rentStatus === BOUGHT).length,
    says: '充电宝已购买',
    skips: ['late money'],
  },
  退押金: {
    at: '/pages/power-bank/deposit/index',
    prepare: (page) => tap(page, '退款'),
    send: (page) => dialog(page).getByRole('button', { name: '确认', exact: true }).tap(),
    endpoint: 'powerbankorder/refund',
    effects: (store) => Number(rentals(store, 'first').some(({ refundedTime }) => refundedTime)),
    says: '（退款中）',
    skips: ['late money'],
  },
})
