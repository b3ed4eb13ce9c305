import type { Page } from 'playwright-core'
import type { DemoStore } from '@demo/store'
import { confirm, pay, tap, top } from '../../../tests/steps'
import { playTroubles } from '../../../tests/troubles'

const FREE = '402'
/** Costs money, and sells by one day. */
const PAID = '409'

const detail = (id: string) => `/pages/memberactivity/detail/index?id=${id}`
const ordersOf = ({ state: { memberActivities, members } }: DemoStore, id: string) =>
  memberActivities.ordersOf(members.first).filter(({ activity }) => activity.id === id)

const withoutOrders = (id: string) => (store: DemoStore) => {
  for (const order of ordersOf(store, id)) order.status = 4
}

/** The member's orders whose tickets are good or may be paid. */
const signUps = (id: string) => (store: DemoStore) =>
  ordersOf(store, id).filter(({ status }) => status < 2).length

const MINE = '/pages/memberactivity/my-application-list/index'
const card = (page: Page, name: string) => top(page).locator('.kit-card', { hasText: name }).first()

/** A sign-up that waits for its payment. */
const withUnpaid = ({ state: { memberActivities: book, members } }: DemoStore) => {
  const activity = book.at('411')
  book.enter(members.first, activity, { session: activity.sessions[0], people: 1, fields: { id: '4110' } })
}

const openForm = (page: Page) => tap(page, '立即报名')
const signUp = (page: Page) => tap(page, /^(确认报名|查询结果)$/)
const correct = (page: Page) => top(page).getByPlaceholder('备注').fill('带一位老人')
const toSheet = (page: Page) =>
  top(page).getByRole('dialog', { name: '确认支付' }).getByRole('button', { name: '确定' }).tap()

playTroubles({
  免费报名: {
    at: detail(FREE),
    prepare: openForm,
    send: signUp,
    correct,
    finish: (page) => confirm(page, '报名成功'),
    endpoint: 'signUp',
    effects: signUps(FREE),
    says: /报名成功|张可用|已报名/,
    keeps: ['corrected form'],
    skips: ['other phone', 'late money'],
  },
  付费报名: {
    at: detail(PAID),
    books: withoutOrders(PAID),
    prepare: openForm,
    send: signUp,
    correct,
    finish: (page) => toSheet(page).then(() => pay(page)),
    endpoint: 'signUp',
    effects: signUps(PAID),
    says: /确认支付|支付成功|张可用|已报名/,
    tells: '支付成功',
    toSheet,
    keeps: ['dead line', 'reload', 'ended, heard later'],
    skips: ['other phone'],
  },
  支付报名: {
    at: MINE,
    books: withUnpaid,
    prepare: (page) => card(page, '新年红灯笼工坊').getByRole('button', { name: '立即支付' }).tap(),
    send: toSheet,
    finish: pay,
    endpoint: 'payActivityOrder-zt',
    effects: ({ state: { cashier } }) => cashier.taken.length,
    says: /支付成功|张可用|已报名/,
    tells: '支付成功',
    keeps: ['late money'],
    // The provider's sheet opens over whatever page is on top by then.
    skips: ['slow answer'],
  },
  取消报名: {
    at: MINE,
    books: withUnpaid,
    async send(page) {
      await card(page, '新年红灯笼工坊').getByRole('button', { name: '取消报名' }).tap()
      await page.getByRole('button', { name: '是', exact: true }).tap()
    },
    endpoint: 'cancel/4110',
    effects: (store) => ordersOf(store, '411').filter(({ status }) => status === 4).length,
    says: '已取消',
    skips: ['late money'],
  },
  退票: {
    at: MINE,
    async prepare(page) {
      await card(page, '亲子陶艺日').getByText('亲子陶艺日').tap()
      await tap(page, '申请退款')
      await tap(page, '减少数量')
      await tap(page, '减少数量')
    },
    send: (page) => tap(page, '提交').then(() => confirm(page, '确认提交退款申请吗？')),
    endpoint: 'memberactivityorder/refund',
    effects: (store) => 3 - ordersOf(store, PAID)[0].usableNum,
    says: /2张可用|亲子陶艺日/,
    keeps: ['reload'],
    skips: ['other phone', 'late money'],
  },
  评价活动: {
    at: MINE,
    async prepare(page) {
      await tap(page, '去评价')
      await tap(page, '5 分')
      await page.getByPlaceholder('说说您的活动使用心得吧').fill('桂花很香')
    },
    send: (page) => tap(page, '确认并提交').then(() => confirm(page, '确认提交评价吗？')),
    endpoint: 'POST /mallapi/memberactivityappraises',
    effects: ({ state: { memberActivities: book } }) =>
      book.appraisals.filter(({ content }) => content === '桂花很香').length,
    says: /我的评价|桂花很香/,
    skips: ['late money'],
  },
})
