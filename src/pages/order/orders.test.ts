import { afterEach, expect, test, vi } from 'vitest'
// @vitest-environment happy-dom
import { effectScope, h, nextTick, ref } from 'vue'
import type { OrderInfo, OrderItem, OrderRefund, RefundItem } from '@/api/records/order'
import { usePagedList } from '@/composables/paged-list'
import { reLaunch } from '@/platform/pages'
import { storeTime } from '@/utils/date'
import { mount, unmountLast } from '../../../tests/mount'
import { standAllPages } from '../../../tests/pages'
import { layOut } from './buttons'
import { barButtons } from './order-detail/bar'
import { amountRows, invoiceState, orderIdOf } from './order-detail/facts'
import { closeWhenOverdue } from './order-list/expiry'
import { withSearch } from './order-list/history'
import { filtersOf, readLink } from './order-list/query'
import { useSelection } from './order-list/selection'
import ReturnRows from './order-refunds/form/components/ReturnRows.vue'
import { refundAmountOf, returnOf, targetOf } from './order-refunds/refunds'
import { reasonOf, totalsOf } from './order-refunds/submit/application'
import { withDeadline } from './orders'
import { checkoutOf, mergedCheckout, paymentOf } from './payment'

afterEach(() => void vi.useRealTimers())

const item = (fields: Partial<RefundItem> = {}) => ({ id: '1', paymentPrice: 299, ...fields }) as OrderItem
const order = (id: string, fields: Partial<OrderInfo> = {}): OrderInfo => ({
  id,
  isPay: '0',
  salesPrice: 10,
  paymentPrice: 10,
  listOrderItem: [item()],
  actionButtonList: ['cancelOrder', 'needPay'],
  ...fields,
})

function listOfOrders() {
  let records: OrderInfo[] = []
  const list = effectScope().run(() =>
    usePagedList(async () => records.map(withDeadline), { loadOn: 'demand' }),
  )!
  async function load(...orders: OrderInfo[]) {
    records = orders
    await list.restart()
    await nextTick()
  }
  return { list, load }
}

test('the first three positions are buttons, and unknown keys keep their position', () => {
  expect(layOut(['needPay', 'buyAgain', 'isInvoice']).menu).toBeUndefined()
  expect(layOut(['needPay', 'buyAgain', 'isInvoice', 'new']).menu).toEqual([])
  expect(layOut(['toString', 'buyAgain', 'isInvoice', 'needPay'])).toEqual({
    row: ['buyAgain', 'isInvoice'],
    menu: ['needPay'],
  })
  expect(layOut(null).row).toEqual([])
})

test.each<[Partial<OrderInfo>, string]>([
  [{}, '取消订单 立即付款'],
  [{ status: '0', isPay: undefined }, '取消订单 立即付款'],
  [{ paymentType: 4 }, '立即付款'],
  [{ isPay: '1' }, ''],
  [{ status: 5, isPay: 0 }, '删除订单'],
  [{ status: '2', isPay: '1', deliveryWay: '2' }, '确认收货'],
  [{ status: '3', isPay: '1', deliveryWay: 1, appraisesStatus: 0 }, '查看物流 评价'],
  [{ status: '3', isPay: '1', appraisesStatus: '1' }, ''],
])('the bar of %j offers "%s"', (fields, labels) => {
  expect(
    barButtons(order('1', fields))
      .map(({ label }) => label)
      .join(' '),
  ).toBe(labels)
})

test('links are read with their fallbacks', () => {
  expect(readLink({ scene: 'a=1&status=2', orderType: '2' })).toEqual({ status: '2', orderType: '' })
  expect(readLink({ scene: 'a%3D1%26status%3D2' })).toEqual({ status: '2', orderType: '' })
  expect(readLink({ status: '', scene: 'status=2', orderType: '6' })).toEqual({ status: '', orderType: 6 })
  expect(
    ['https://a.example/o?id=7', 'https://a.example/o', 'undefined'].map((q) => orderIdOf({ id: '1', q })),
  ).toEqual(['7', '1', '1'])
})

test('the history holds nine texts and no blanks; a date filter counts 30 days a month', () => {
  expect(withSearch([...'123456789'], ' 1 ')).toEqual([...'112345678'])
  expect(withSearch(['1'], '  ')).toEqual(['1'])
  expect(filtersOf({ date: '3' }, storeTime('2026-04-01 08:00:00'))).toEqual({
    beginTime: '2026-01-01',
    endTime: '2026-04-01',
  })
})

test('a merged payment adds up in cents, and its last order decides the ways', () => {
  const orders = [
    order('1', { paymentPrice: '0.1', listOrderItem: [item(), item()] }),
    order('2', { paymentPrice: 0.2, paymentType: '4', bargainId: '8' }),
  ]
  expect(paymentOf(orders)).toMatchObject({ paymentPrice: '0.30', listOrderInfo: { length: 3 } })
  // A missing amount is not 0, which would count as paid.
  expect(paymentOf([orders[0], order('3', { paymentPrice: undefined })]).paymentPrice).toBeUndefined()
  expect(mergedCheckout(orders, '')).toMatchObject({ payType: '4', bargainId: '8', businessType: '' })
  expect(mergedCheckout(orders.toReversed(), 6)).toMatchObject({ payType: '1', bargainId: undefined })
  expect([{ status: '5' }, { isPay: '1' }].map((state) => checkoutOf(order('1', state)))).toEqual([
    undefined,
    undefined,
  ])
})

test('ticks outlive other tabs, but not their order closing or leaving the unpaid list', async () => {
  const { list, load } = listOfOrders()
  const isUnpaidList = ref(true)
  const selection = useSelection(list, () => isUnpaidList.value)
  const ticked = () => selection.orders.map(({ id }) => id)
  const all = ['1', '2', '3'].map((id) => order(id))
  await load(...all)
  all.toReversed().forEach(selection.toggle)

  isUnpaidList.value = false
  await load(order('9'))
  isUnpaidList.value = true
  await load(...all)
  expect(ticked()).toEqual(['3', '2', '1'])

  await load(order('1', { status: '5' }), order('2', { paymentPrice: 7 }))
  expect(paymentOf(selection.orders).paymentPrice).toBe('7.00')
  await load(...all)
  expect(ticked()).toEqual(['2'])
})

test('each unpaid order closes at its own deadline; one without a time never does', async () => {
  vi.useFakeTimers()
  const { list, load } = listOfOrders()
  closeWhenOverdue(list)
  await load(
    order('1', { outTime: '60' }),
    order('2', { outTime: 120 }),
    order('3'),
    order('4', { outTime: 30, status: '2', actionButtonList: ['takeGoods'] }),
  )
  const states = () => list.entries.map(({ status }) => status)

  await vi.advanceTimersByTimeAsync(60_000)
  expect(states()).toEqual(['5', undefined, undefined, '2'])
  expect(list.entries[0]).toMatchObject({
    orderStatusDesc: '交易关闭',
    actionButtonList: ['cancelOrder', 'buyAgain'],
  })
  await vi.advanceTimersByTimeAsync(60_000)
  expect(states()).toEqual(['5', '5', undefined, '2'])
})

test('the detail shows the amounts that are present, and the invoices that can be opened', () => {
  const listOrderItem = [item({ refundAmount: '0.1' }), item({ refundAmount: 0.2 }), item()]
  const rows = amountRows(order('1', { listOrderItem, paymentPromotionsPrice: '0.00', freightPrice: 8 }))
  expect(rows.map(({ label, sign, amount }) => `${label}${sign}${amount}`)).toEqual([
    '商品总额10',
    '运费+8',
    '已退金额−0.3',
  ])
  expect([6, 7, 9].map((status) => invoiceState({ id: '1', status }))).toEqual([
    { text: '已红冲', canOpen: false },
    { text: '', canOpen: true },
    { text: '待手动重推', canOpen: true },
  ])
})

test.each([
  [{ type: '4' }, ''],
  [{ type: '4', reason: '质量问题' }, '质量问题'],
  [{ type: '4', reason: '质量问题', freightText: '多收了' }, '多收了'],
  [{ type: '1', freightText: '多收了' }, ''],
  [{ type: '1', reason: '其他', ownText: '  ' }, ''],
  [{ type: '4', reason: '其他', ownText: '漏发' }, '漏发'],
])('the form %j posts the reason "%s"', (form, reason) => {
  expect(reasonOf({ reason: '', ownText: '', freightText: '', ...form })).toBe(reason)
})

test('steps on the refunds of two orders are told apart, also where items name their order by its number', () => {
  const stepped = [{ orderId: '1' }, { orderNo: 'QH1' }, { orderNo: 'QH2' }].map((fields) =>
    targetOf([item(fields)]),
  )
  expect(new Set(stepped).size).toBe(3)
})

test('a refund shows its own amount, and a received parcel its address', () => {
  expect(totalsOf([item({ marginPrice: '12.5' }), item({ marginPrice: 7 })], '1').amount).toBe(19.5)
  expect(
    [8, '0.00', undefined].map((refundAmount) => refundAmountOf({ id: '1', refundAmount }, item())),
  ).toEqual([8, 299, 299])

  const refund = { id: '1', status: 21, orderLogistics: { id: '2' } }
  expect(returnOf({ ...refund, orderInfo: { deliveryWay: 1 } })).toMatchObject({
    showsAddress: true,
    isReceived: false,
  })
  expect(returnOf({ ...refund, orderInfo: { deliveryWay: 2 } })?.showsAddress).toBe(false)
  expect(returnOf({ ...refund, statusDesc: '收到退货同意退款' })).toMatchObject({
    showsAddress: true,
    isReceived: true,
  })
})

test('a waybill number that was entered elsewhere shows, but not in place of what is typed', async () => {
  standAllPages()
  reLaunch('/pages/order/order-refunds/form/index')
  const refund = ref<OrderRefund>({ id: '1' })
  const { root } = mount({
    render: () => h(ReturnRows, { refund: refund.value, target: targetOf([item()]) }),
  })
  async function shown(logisticsNo: string) {
    refund.value = { id: '1', orderLogistics: { id: '2', logisticsNo } }
    await nextTick()
    return root.querySelector('input')!
  }
  const field = await shown('QH1')
  expect(field.value).toBe('QH1')
  field.value = 'QH2'
  field.dispatchEvent(new Event('input'))
  expect((await shown('QH3')).value).toBe('QH2')
  unmountLast()
})
