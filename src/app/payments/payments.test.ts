// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createStep } from '@/app/steps/step'
import { showModal, showToast } from '@/platform/dialogs'
import { topPage } from '@/platform/pages'
import { holdTargets, noteSent, sentStep, stepState } from '@/store/steps'
import { targets, type Target } from '@/store/targets'
import { saveUser } from '@/store/user'
import { isUserLogin } from '@/utils/login'
import { useBackend } from '../../../tests/backend'
import { standAllPages, standAtDepth } from '../../../tests/pages'
import { beginPayment, confirmPayments } from './payments'
import { STANDINGS } from './standings'

vi.mock('@/platform/dialogs')
vi.mock('@/utils/login', async (original) => ({ ...(await original()), isUserLogin: vi.fn(() => true) }))

/* What the store says of an order of the mall */
const DUE = { isPay: '0', status: null }
const PAID = { isPay: '1', status: '1' }
const CLOSED = { isPay: '0', status: '5' }

const RESULT = '/pages/order/order-pay-result/index'

/** What the store says of the orders. An error is a line that is down. */
let record: object | Error | null
/** Each test has its own, since the app remembers which payments it has begun in this run. */
let order: Target
let another: Target
let orders = 0

beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  localStorage.clear()
  saveUser({ id: 1 })
  standAllPages()
  standAtDepth(2)
  const ids = [++orders, ++orders]
  ;[order, another] = ids.map(targets.order)
  const response = () => {
    if (record instanceof Error) throw record
    return { code: 0, data: record }
  }
  useBackend(Object.fromEntries(ids.map((id) => [`/mallapi/orderinfo/${id}`, response])))
})

afterEach(async () => {
  // Ends the checks of payments that are still running.
  localStorage.clear()
  await vi.runAllTimersAsync()
  vi.useRealTimers()
})

const seconds = (count: number) => vi.advanceTimersByTimeAsync(count * 1000)
const here = () => topPage.value!.fullPath

/** All that the buyer has been told, in toasts and in dialogs. */
const told = () => [
  ...vi.mocked(showToast).mock.calls.map(([words]) => words),
  ...vi.mocked(showModal).mock.calls.map(([{ content }]) => content),
]

/** A payment during which the phone has ended the app. */
function endedWhilePaying(payment: { isTold?: boolean; next?: string; from?: string } = {}, paid = [order]) {
  for (const target of paid) noteSent(target, { phase: 'paying', note: { targets: paid, ...payment } })
}

/** A payment in this run of the app, without a result. */
function payWithoutResult(paid: Target[] = [order], pages = {}) {
  const payment = beginPayment(paid, pages)!
  payment.open()
  payment.close()
  return payment
}

test.each([
  ['paid', PAID, ['支付成功'], 'free'],
  ['due', DUE, ['支付结果确认中'], 'confirming'],
  ['unreadable', new TypeError('offline'), ['支付结果确认中'], 'confirming'],
  ['closed', CLOSED, [], 'free'],
  ['in a new state', { isPay: '0', status: '8' }, ['支付结果确认中'], 'confirming'],
  ['gone', null, [], 'free'],
])('the app was ended during a payment, and the order is %s', async (_case, says, words, state) => {
  record = says
  endedWhilePaying()
  confirmPayments()
  await seconds(10)
  expect([told(), stepState(order)]).toEqual([words, state])
})

test.each([
  ['another page', () => ({}), ['BOX007号柜门已开，请拿好物品']],
  [
    'the page of the payment, opened anew',
    () => ({ from: here(), next: RESULT }),
    ['BOX007号柜门已开，请拿好物品'],
  ],
  ['its result', () => ({ next: here() }), []],
])('a locker that is paid has opened, and the buyer sees %s', async (_case, pages, words) => {
  const rental = { id: 'L7', number: 'BOX007', orderType: 1 }
  useBackend({ '/mallapi/lockerorder/page': { code: 0, data: { records: [rental] } } })
  payWithoutResult([targets.lockerOrder('L7')], pages()).succeed()
  await seconds(5)
  expect(told()).toEqual(words)
})

test.each([
  [90002, ['支付成功']],
  [90003, ['支付结果确认中']],
  [1, ['支付结果确认中']],
])('a car park that refuses to tell the fee of a stay by code %i: %j', async (code, words) => {
  useBackend({ '/vrm-park-api/ownpark/getPrePayRequest': { code, msg: '不能查询' } })
  endedWhilePaying({}, [targets.eastgateFee(order)])
  confirmPayments()
  await seconds(10)
  expect(told()).toEqual(words)
})

test('a car that stays on after it was paid owes another fee, which can be paid', async () => {
  const rest = { preAmount: '10.00', payRequest: { paymentPrice: 6 } }
  useBackend({ '/vrm-park-api/ownpark/getPrePayRequest': { code: 0, data: rest } })
  const [first, second] = ['9007:0', '9007:10'].map(targets.eastgateFee)
  endedWhilePaying({ isTold: true }, [first])
  endedWhilePaying({ isTold: true }, [second])
  confirmPayments()
  await seconds(10)
  expect([first, second].map(stepState)).toEqual(['free', 'confirming'])
})

test('the page of the payment leads on, any other one stays', async () => {
  record = PAID
  const from = here()
  endedWhilePaying({ from: '/pages/cart/index', next: RESULT })
  confirmPayments()
  await seconds(1)
  expect(here()).toBe(from)

  endedWhilePaying({ from, next: RESULT })
  confirmPayments()
  await seconds(1)
  expect(here()).toBe(RESULT)
  expect(told()).toEqual(['支付成功', '支付成功'])
})

test('several orders of one payment are told of once, and end the purchase that has made them', async () => {
  const both = [order, another]
  const purchase = targets.purchase(1)
  noteSent(purchase, { phase: 'unpaid', made: both })
  record = DUE
  payWithoutResult(both)
  await seconds(3)
  expect(stepState(purchase)).toBe('confirming')
  record = PAID
  await seconds(3)
  expect([told(), stepState(purchase), ...both.map(stepState)]).toEqual([
    ['支付成功'],
    'free',
    'free',
    'free',
  ])
})

test('an order in a new state doesn’t offer the others of its payment again', async () => {
  useBackend({
    [`/mallapi/orderinfo/${orders - 1}`]: { code: 0, data: { isPay: '0', status: '8' } },
    [`/mallapi/orderinfo/${orders}`]: { code: 0, data: DUE },
  })
  endedWhilePaying({ isTold: true }, [order, another])
  confirmPayments()
  await seconds(20)
  expect([order, another].map(stepState)).toEqual(['free', 'confirming'])
})

test('a buyer who knows hears nothing more, however long the store takes', async () => {
  record = new TypeError('offline')
  endedWhilePaying({ isTold: true })
  confirmPayments()
  await seconds(60)
  expect(stepState(order)).toBe('confirming')
  record = PAID
  await seconds(30)
  expect([told(), stepState(order)]).toEqual([[], 'free'])
})

test.each([
  ['the store says that it is due', () => DUE],
  ['the store does not respond', () => new Promise(() => {})],
])('after 15 s without the money the order is offered again, while %s', async (_case, response) => {
  useBackend({ [`/mallapi/orderinfo/${orders - 1}`]: async () => ({ code: 0, data: await response() }) })
  payWithoutResult()
  await seconds(14)
  expect(stepState(order)).toBe('confirming')
  await seconds(2)
  expect(stepState(order)).toBe('free')
})

test('what is being paid takes no second payment until its outcome is known or its time is over', async () => {
  async function takesAnother(paid = [order]) {
    const payment = beginPayment(paid)
    payment?.close()
    await seconds(0)
    return payment !== undefined
  }
  record = DUE
  const calledOff = beginPayment([order])!
  calledOff.open()
  expect(await takesAnother()).toBe(false)
  calledOff.settle()
  calledOff.close()
  await seconds(0)
  expect(await takesAnother()).toBe(true)

  payWithoutResult()
  await seconds(14)
  expect([await takesAnother(), await takesAnother([another, order])]).toEqual([false, false])
  await seconds(2)
  expect(await takesAnother()).toBe(true)

  payWithoutResult().succeed()
  await seconds(60)
  expect(await takesAnother()).toBe(false)
  record = PAID
  await seconds(30)
  expect(await takesAnother()).toBe(true)
})

test('orders that the phone reports as paid after they were offered again rest until the store knows it', async () => {
  const both = [order, another]
  record = DUE
  const first = payWithoutResult(both)
  await seconds(20)
  payWithoutResult([order])
  expect(first.succeed()).toBe(true)
  await seconds(20)
  expect(both.map(stepState)).toEqual(['confirming', 'confirming'])
  record = PAID
  await seconds(5)
  expect([told(), ...both.map(stepState)]).toEqual([[], 'free', 'free'])
})

test('an order that the phone reports as paid while something else holds it is still asked about', async () => {
  record = DUE
  const first = payWithoutResult()
  await seconds(20)
  const release = holdTargets([order])
  first.succeed()
  await release()
  record = PAID
  await seconds(5)
  expect(stepState(order)).toBe('free')
})

test('an order that the phone reports as paid rests, though it was to be paid together with another one since', async () => {
  record = DUE
  const first = payWithoutResult([order])
  await seconds(20)
  payWithoutResult([order, another])
  expect(first.succeed()).toBe(true)
  await seconds(20)
  expect([order, another].map(stepState)).toEqual(['confirming', 'free'])
})

test('money that comes after the payment was given up is told of, also after another try was called off', async () => {
  record = DUE
  payWithoutResult()
  await seconds(20)
  const second = beginPayment([order])!
  second.open()
  second.settle()
  second.close()
  await seconds(40)
  expect([told(), stepState(order)]).toEqual([[], 'free'])
  record = PAID
  await seconds(30)
  expect(told()).toEqual(['支付成功'])
  expect(sentStep(order)).toBeUndefined()
})

test('a second payment without a result has 15 s of its own, and is asked about at once', async () => {
  record = DUE
  payWithoutResult()
  await seconds(20)
  payWithoutResult()
  await seconds(10)
  expect(stepState(order)).toBe('confirming')
  record = PAID
  await seconds(5)
  expect(told()).toEqual(['支付成功'])
})

test('a start of the app says nothing of a payment that was given up before', async () => {
  record = DUE
  endedWhilePaying()
  noteSent(order, { ...sentStep(order)!, phase: 'overdue' })
  confirmPayments()
  await seconds(1)
  expect([told(), stepState(order)]).toEqual([[], 'free'])
})

test('the phone and the store may report it in either order: the buyer is told by one of them', async () => {
  record = DUE
  const first = payWithoutResult()
  await seconds(1)
  expect(first.succeed()).toBe(true)
  record = PAID
  await seconds(30)
  expect([told(), first.succeed()]).toEqual([[], false])

  const second = payWithoutResult()
  await seconds(1)
  expect([told(), second.succeed()]).toEqual([['支付成功'], false])
})

test('a sign-in that has run out stops the questions, and the next one goes on with them', async () => {
  record = PAID
  endedWhilePaying()
  vi.mocked(isUserLogin).mockReturnValue(false)
  confirmPayments()
  await seconds(20)
  expect([told(), stepState(order)]).toEqual([[], 'confirming'])
  vi.mocked(isUserLogin).mockReturnValue(true)
  confirmPayments()
  await seconds(1)
  expect(told()).toEqual(['支付成功'])
})

/* A coupon order that is paid by a link: whoever has it may be a guest, a friend or the buyer. */

const BILL = { code: 0, data: { payRequest: {} } }
const BUSY = { code: 1, msg: '系统繁忙' }
const NO_BILL = { code: 1, msg: '订单已支付或已取消' }
const couponOrder = (orderStatus: string) => ({ code: 0, data: { orderStatus } })

test.each([
  ['a guest pays nothing, and the store is busy', false, BUSY, undefined, []],
  ['a guest pays nothing', false, BILL, undefined, []],
  ['the buyer has cancelled it', true, NO_BILL, couponOrder('C'), []],
  ['a friend has paid, and the store has not told', true, NO_BILL, undefined, []],
  ['the buyer has paid', true, NO_BILL, couponOrder('Y'), ['订单已支付']],
])(
  'the app was ended at the payment sheet of a linked order: %s',
  async (_case, isSignedIn, bill, own, says) => {
    vi.mocked(isUserLogin).mockReturnValue(isSignedIn)
    useBackend({
      '/vrm-activity-api/rest': ({ query }) =>
        query.method.endsWith('payorder') ? bill : (own ?? { code: 1, msg: '订单不存在' }),
    })
    const paid = [targets.linkedCouponOrder(orders), targets.couponOrder(orders)]
    endedWhilePaying({}, paid)
    confirmPayments()
    await seconds(14)
    expect(stepState(paid[0])).toBe(says.length ? 'free' : 'confirming')
    await seconds(2)
    expect(told().filter((words) => words !== '支付结果确认中')).toEqual(says)
    expect(paid.map(stepState)).toEqual(['free', 'free'])
    vi.mocked(isUserLogin).mockReturnValue(true)
  },
)

test('a friend who has paid nothing is told that the order is paid, not that they have paid', async () => {
  useBackend({ '/mallapi/orderinfo/getByOrderMainId/5': { code: 0, data: [{ id: 1, status: '1' }] } })
  endedWhilePaying({}, [targets.friendsOrder('5:1')])
  confirmPayments()
  await seconds(1)
  expect(told()).toEqual(['订单已支付'])
})

test('a payment that turns out to be paid while a second one is open rests when that one is cancelled', async () => {
  record = DUE
  const first = payWithoutResult()
  await seconds(20)
  const second = beginPayment([order])!
  second.open()
  expect(first.succeed()).toBe(true)
  second.settle()
  second.close()
  await seconds(20)
  expect([stepState(order), first.succeed()]).toEqual(['confirming', false])
  record = PAID
  await seconds(30)
  expect([told(), stepState(order)]).toEqual([[], 'free'])
})

/** The page that the buyer has paid on opens again, and finds its purchase on its way. */
test.each([
  ['paid', PAID, ['支付成功'], { at14s: 0, at24s: 0 }],
  ['closed', CLOSED, [], { at14s: 2, at24s: 2 }],
  ['due', DUE, ['支付结果确认中'], { at14s: 0, at24s: 2 }],
])(
  'the checkout opens anew after the app was ended, and its order is %s',
  async (_case, says, words, questions) => {
    record = says
    const purchase = targets.purchase(1)
    noteSent(purchase, { phase: 'unpaid', made: [order] })
    endedWhilePaying()
    const find = vi.fn(async () => undefined)
    const unpaid = { of: () => [order], find }
    const offer = { on: purchase, send: async () => {}, find, unpaid, said: '订单已提交' }
    void createStep(offer).resume()
    confirmPayments()
    await seconds(14)
    expect(find).toHaveBeenCalledTimes(questions.at14s)
    await seconds(10)
    expect(find).toHaveBeenCalledTimes(questions.at24s)
    expect([told(), stepState(purchase)]).toEqual([words, 'free'])
  },
)

test('a late report is none of the next user’s business', async () => {
  const payment = payWithoutResult()
  payment.settle()
  saveUser({ id: 2 })
  expect(payment.succeed()).toBe(false)
  expect(sentStep(order)).toBeUndefined()
})

test.each([
  [200, 'closed'],
  [500, 'due'],
])('a rental that the store refuses to read with status %i is %s', async (status, standing) => {
  vi.stubGlobal('fetch', async (url: string) =>
    url.includes('/powerbankorder/')
      ? Response.json({ code: 1, msg: 'Read timed out' }, { status })
      : Response.json({ code: 0, data: {} }),
  )
  expect(await STANDINGS.rental('9')).toBe(standing)
})

test.each([
  ['friendsOrder', '/mallapi/orderinfo/getByOrderMainId/5', [{ id: 7, status: '8' }]],
  ['lockerOrder', '/mallapi/lockerorder/page', { records: [{ id: '5:7', orderType: 5 }] }],
  ['activityOrder', '/mallapi/memberactivityorder/5%3A7', { status: 9 }],
  ['couponOrder', '/vrm-activity-api/rest', { orderStatus: 'X' }],
] as const)('a newer store’s %s in a state of its own is not called paid', async (payable, path, data) => {
  useBackend({ [path]: { code: 0, data } })
  expect(await STANDINGS[payable]('5:7')).toBe('over')
})
