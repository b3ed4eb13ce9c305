import type { Page } from 'playwright-core'
import type { DemoStore } from '@demo/store'
import { confirm, sees, tap, top } from '../../../tests/steps'
import { playTroubles, type CostlyStep } from '../../../tests/troubles'

const centre = (name: string) => `/pages/invoice/invoiceCenter/${name}`
const parking = (name: string) => `/pages/invoice/parkApply/${name}`

const invoices = ({ state: { invoices: book, members } }: DemoStore) => book.of(members.first)

async function fillIn(page: Page) {
  await tap(page, '个人')
  await top(page).getByPlaceholder('请输入抬头名称').fill('林小禾')
  await top(page).getByPlaceholder('请输入手机号码').fill('13800138000')
}

async function tick(page: Page) {
  await top(page).locator('.invoiceable').first().getByRole('checkbox').tap()
  await tap(page, '申请开票')
  await fillIn(page)
}

/** The number of the first ticked entry. Back in the list, the user may go on to invoice the next one. */
let wanted = ''

const common = {
  async send(page: Page) {
    // What is not known yet is only asked for.
    if (await top(page).getByRole('button', { name: '查询结果' }).count()) return tap(page, '查询结果')
    await tap(page, '提交申请')
    await top(page).getByRole('button', { name: '确认提交' }).tap()
  },
  correct: (page: Page) => top(page).getByPlaceholder('请输入抬头名称').fill('林大禾'),
  effects: (store: DemoStore) =>
    invoices(store).filter(({ covers, status }) => status !== 2 && covers.includes(wanted)).length,
  says: /提交成功|开票中/,
  skips: ['late money'],
} satisfies Partial<CostlyStep>

/** The id of an invoice is known only once the store is open. */
const ISSUED = '1876000000000000017'
const FAILED = '1876000000000000018'

playTroubles({
  线上订单开票: {
    ...common,
    at: centre('onlineOrder'),
    books: ({ state: { invoices: book, members } }) => (wanted = book.openOrders(members.first, '1')[0].id),
    prepare: tick,
    endpoint: 'onlineOrderInvoice',
    keeps: ['corrected form'],
  },
  线下小票开票: {
    ...common,
    at: centre('offlineOrder'),
    books: ({ state: { invoices: book, members } }) =>
      (wanted = book.receiptKey(book.openReceipts(members.first)[0])),
    prepare: tick,
    endpoint: 'offlineOrderInvoice',
    keeps: ['slow answer'],
  },
  停车费开票: {
    ...common,
    at: parking('orderList'),
    books: ({ state: { invoices: book, members } }) => (wanted = book.openCharges(members.first)[0].orderId),
    async prepare(page) {
      await top(page).getByRole('checkbox').first().tap()
      await tap(page, '下一步')
      await confirm(page, '您本次选择的待开票记录')
      await fillIn(page)
    },
    endpoint: 'applyInvoice',
  },
  重新申请: {
    ...common,
    at: `${parking('invoiceDetail')}?id=${FAILED}`,
    async prepare(page) {
      await tap(page, '申请开票')
      await fillIn(page)
    },
    endpoint: 'onlineOrderInvoice',
    effects: (store) => Number(invoices(store).some(({ id, status }) => id === FAILED && status !== 2)),
    keeps: ['lost answer'],
  },
  申请换开: {
    ...common,
    at: `${parking('invoiceDetail')}?id=${ISSUED}`,
    async prepare(page) {
      await sees(page, '已开票')
      await tap(page, '申请换开')
      await fillIn(page)
    },
    endpoint: 'changeInvoice',
    effects: (store) => invoices(store).length,
    says: /提交成功|已红冲/,
  },
})
