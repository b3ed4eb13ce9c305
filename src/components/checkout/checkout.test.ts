import { promiseTimeout } from '@vueuse/core'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
// @vitest-environment happy-dom
import { nextTick, reactive, ref } from 'vue'
import type { InvoiceRequest } from '@/api/invoices'
import { createStep } from '@/app/steps/step'
import { showModal, showToast } from '@/platform/dialogs'
import { getCurrentPages, reLaunch, topPage } from '@/platform/pages'
import { clearStorage, readStorage, writeStorage } from '@/platform/storage'
import { globalData } from '@/store/global-data'
import { forgetMakers, noteSent, stepState } from '@/store/steps'
import { targets } from '@/store/targets'
import { pageOf } from '../../../demo/paging'
import { useBackend } from '../../../tests/backend'
import { eventually } from '../../../tests/eventually'
import { mount, settled, unmountLast } from '../../../tests/mount'
import { standAllPages } from '../../../tests/pages'
import GiftModal from './GiftModal.vue'
import { noteInvoice, resumeInvoice } from './ordered-invoice'
import { findPlaced } from './placing'
import { usePricing, type Pricing } from './pricing'
import { useOrderSubmit } from './submit'

vi.mock('@/platform/dialogs')

const PRICE = '/mallapi/orderinfo/orderGenerate'
const SUBMIT = '/mallapi/orderinfo/orderSubGeneral'
const ORDERS = '/mallapi/orderinfo/page'
const INVOICE = '/mallapi/orderinvoice/onlineOrderPreInvoice'
const PASSWORD = '/mallapi/paypaymentuserpassword'
const REFUSED = { code: 90001, msg: '暂不可购买' }
const PASSWORD_FREE = { isActive: '1', isPasswordless: '1', passwordlessAmount: '200' }

const CHECKOUT = 'pages/order/order-confirm/index'
const INVOICED: InvoiceRequest = {
  scene: 1,
  invoiceType: 1,
  invoiceTitle: '林',
  notifyPhone: '',
  email: '',
  invoiceClassification: 1,
}

const orderOf = (id: string, status?: string, spuId = '5001') => ({
  id,
  status,
  listOrderItem: [{ spuId }, { spuId: 'a gift' }],
})

beforeEach(() => {
  standAllPages()
  reLaunch(`/${CHECKOUT}`)
})
afterEach(() => {
  unmountLast()
  vi.clearAllMocks()
  clearStorage()
  globalData.AuthenticationType = ''
})

/** For tests in which the app pauses before it asks again. Their requests must be answered at once, or they time out. */
function skipPauses() {
  vi.useFakeTimers().setTimerTickMode('nextTimerAsync')
  onTestFinished(() => void vi.useRealTimers())
}

/** A checkout of goods at 100 yuan each, whose first pricing has come. */
async function openCheckout(fields: object = {}, placed: object[] = []) {
  let keys = 0
  const pricingOf = (quantity: number) => ({
    code: 0,
    data: {
      orderKey: `key${++keys}`,
      totalPrice: `${quantity * 100}.00`,
      shopList: [{ spuList: [{ spuId: '5001', quantity }] }],
      ...fields,
    },
  })
  const server = {
    price: pricingOf as (quantity: number) => object,
    submit: (): object => ({ code: 0, data: { listOrderInfo: [{ id: '1' }, { id: '2' }] } }),
    orders: { code: 0, data: { records: placed } } as object,
    invoice: { code: 0 } as object,
    password: PASSWORD_FREE,
  }
  const sent = useBackend({
    [PRICE]: ({ body }) => server.price(JSON.parse(body!).quantity),
    [SUBMIT]: () => server.submit(),
    [ORDERS]: () => server.orders,
    [INVOICE]: () => server.invoice,
    [PASSWORD]: () => ({ code: 0, data: server.password }),
  })
  const bodies = (path: string) =>
    sent.filter(({ url }) => url.pathname === path).map(({ body }) => JSON.parse(body ?? '{}'))

  const quantity = ref(1)
  const takeTime = ref<string>()
  const receiver = ref({ id: 'a', cityName: '岚城' })
  const host = { pay: vi.fn(async () => true), askPassword: vi.fn() }
  const openIn = (): { pricing: Pricing; order: ReturnType<typeof useOrderSubmit> } => {
    const pricing = usePricing({
      purchase: () => ({ quantity: quantity.value, userAddressId: receiver.value.id }),
      receiver: () => receiver.value,
      couponIds: ref([]),
    })
    const order = useOrderSubmit(pricing, {
      ...host,
      target: targets.purchase('5001'),
      isComplete: () => true,
      chosen: () => [quantity.value, receiver.value],
      delivery: () => ({ takeTime: takeTime.value }),
      remarks: reactive({}),
      fields: () => ({}),
      way: () => 5,
      spuType: () => 1,
    })
    return { pricing, order }
  }
  let checkout!: ReturnType<typeof openIn>
  mount({
    setup() {
      checkout = openIn()
      return () => null
    },
  })
  const priced = () => eventually(() => expect(checkout.pricing.isPriced).toBe(true))
  await priced()

  async function chooseGift(amount: string) {
    checkout.pricing.choices.giftPrice = amount
    await priced()
  }

  return { ...checkout, ...host, server, pricingOf, bodies, quantity, takeTime, receiver, priced, chooseGift }
}

test('nothing is submitted from a change until its own pricing has succeeded', async () => {
  const { pricing, order, server, pricingOf, bodies, quantity, priced } = await openCheckout()
  server.price = () => REFUSED
  quantity.value = 2
  await order.orderSub()
  await eventually(() => expect(pricing.state).toBe('failed'))
  await order.orderSub()
  expect(bodies(SUBMIT)).toEqual([])
  expect(showModal).toHaveBeenCalledWith(expect.objectContaining({ content: REFUSED.msg }))

  server.price = pricingOf
  await pricing.retry()
  await priced()
  await order.orderSub()
  expect(bodies(SUBMIT)).toMatchObject([
    { quantity: 2, orderKey: 'key2', orderTotalPrice: '200.00', paymentType: 1 },
  ])
})

test('a late pricing of an older choice is dropped', async () => {
  const { pricing, server, pricingOf, quantity, priced } = await openCheckout()
  let respondLate: (() => void) | undefined
  server.price = (asked) =>
    asked === 2 ? new Promise((resolve) => (respondLate = () => resolve(pricingOf(2)))) : pricingOf(asked)
  quantity.value = 2
  const late = pricing.orderConfirmDo()
  await eventually(() => expect(respondLate).toBeDefined())
  quantity.value = 3
  await priced()
  respondLate!()
  expect(await late).toBe(false)
  expect(pricing.preOrder?.totalPrice).toBe('300.00')
})

test('orders are placed and invoiced once, and handed to payment', async () => {
  const { order, pay, bodies } = await openCheckout()
  order.invoice = INVOICED
  await Promise.all([order.orderSub(), order.orderSub()])
  expect(bodies(SUBMIT)).toHaveLength(1)
  expect(bodies(INVOICE).map(({ orderId }) => orderId)).toEqual(['1', '2'])
  expect(pay).toHaveBeenCalledTimes(1)
})

test('a buyer is told once where to see to an invoice that was refused', async () => {
  const { order, server, pay } = await openCheckout()
  server.invoice = REFUSED
  order.invoice = INVOICED
  await order.orderSub()
  expect(pay).toHaveBeenCalledTimes(1)
  const told = () => vi.mocked(showModal).mock.calls.filter(([{ content }]) => content.includes('发票中心'))
  await eventually(() => expect(told()).toHaveLength(1))
})

test('orders that were not paid are left to the order list, without an invoice that nobody asked for', async () => {
  const { order, pay, bodies } = await openCheckout()
  pay.mockResolvedValue(false)
  await order.orderSub()
  expect(topPage.value?.route).toBe('pages/order/order-list/index')
  expect(bodies(INVOICE)).toEqual([])
})

test.each([
  ['lost', [orderOf('3')], 'pages/order/order-list/index'],
  ['of other goods', [orderOf('3', undefined, '5002')], CHECKOUT],
  ['of fewer pieces', [{ id: '3', listOrderItem: [{ spuId: '5001', quantity: 1 }] }], CHECKOUT],
  ['closed since', [orderOf('3', '5')], CHECKOUT],
  ['placed before', [], CHECKOUT],
])('a submit without a response looks for its order: %s', async (_case, placed, route) => {
  skipPauses()
  const earlier = [orderOf('1')]
  const { order, server, pay, bodies, quantity, priced } = await openCheckout({}, earlier)
  quantity.value = 2
  await priced()
  const place = server.submit
  server.submit = () => {
    // Deleting an order moves an older one up into the list, which must not be taken for a new one.
    server.orders = { code: 0, data: { records: [...placed, ...earlier, orderOf('0')] } }
    return Promise.reject(new TypeError('Failed to fetch'))
  }
  await order.orderSub()
  expect(topPage.value?.route).toBe(route)
  expect(pay).not.toHaveBeenCalled()
  if (route !== CHECKOUT) return

  await priced()
  server.submit = place
  await order.orderSub()
  expect(bodies(SUBMIT).map(({ orderKey }) => orderKey)).toEqual(['key2', 'key3'])
})

test('a lost purchase from many shops is found, though each of them got an order of its own', async () => {
  const note = Array.from({ length: 25 }, (_, index) => ({ spuId: String(index), quantity: 1 }))
  const placed = note.map((line) => ({ id: `of ${line.spuId}`, listOrderItem: [line] }))
  useBackend({ [ORDERS]: ({ query }) => ({ code: 0, data: pageOf(placed, query) }) })
  expect(await findPlaced({ at: 0, phase: 'unanswered', note, before: [] })).toHaveLength(25)
})

test('the newest orders are read once for all prices, and again after each order', async () => {
  const { order, server, bodies, quantity, priced } = await openCheckout()
  async function changeTwice() {
    for (let count = 0; count < 2; count++) {
      quantity.value++
      await priced()
    }
  }
  await changeTwice()
  expect(bodies(ORDERS)).toHaveLength(1)

  server.submit = () => REFUSED
  await order.orderSub()
  await changeTwice()
  // By the tap, after the refusal, and for the next tap.
  expect(bodies(ORDERS)).toHaveLength(1 + 3)
  expect(bodies(PRICE)).toHaveLength(1 + 2 + 1 + 2)
})

test('a lost order is found on a slow line, though an address was added since the purchase opened', async () => {
  const earlier = [orderOf('1')]
  const { order, server, pay, quantity, priced } = await openCheckout({}, earlier)
  await createStep({ on: targets.newAddress, send: async () => true, said: '' }).submit()
  quantity.value++
  await priced()

  const before = server.orders
  server.orders = promiseTimeout(2000).then(() => before)
  server.submit = () => {
    server.orders = { code: 0, data: { records: [orderOf('3'), ...earlier] } }
    return Promise.reject(new TypeError('Failed to fetch'))
  }
  await order.orderSub()
  expect(topPage.value?.route).toBe('pages/order/order-list/index')
  expect(showModal).not.toHaveBeenCalled()
  expect(pay).not.toHaveBeenCalled()
})

test('what another page has ordered since is not taken for an order whose request got lost', async () => {
  skipPauses()
  const { order, server, priced } = await openCheckout()
  server.submit = () => Promise.reject(new TypeError('Failed to fetch'))
  await order.orderSub()
  await priced()

  const other = await openCheckout()
  other.server.submit = () => ({ code: 0, data: { listOrderInfo: [{ id: '4' }] } })
  await other.order.orderSub()
  forgetMakers(targets.order('4'))
  other.server.orders = { code: 0, data: { records: [{ ...orderOf('4'), isPay: '1', status: '1' }] } }

  await order.orderSub()
  expect(other.bodies(SUBMIT)).toHaveLength(2)
})

test.each([
  ['awaits payment', { isPay: '0' }, 'pages/order/order-list/index'],
  ['was paid elsewhere', { isPay: '1', status: '1' }, CHECKOUT],
])('of an order that was put off, only one that %s is led to', async (_case, state, route) => {
  skipPauses()
  writeStorage('third_session', 'token')
  writeStorage('user_info', { id: '1' })
  // Without a note, as of an order that a second tap has found.
  noteSent(targets.purchase('5001'), { phase: 'unpaid', made: [targets.order(7)] })
  await openCheckout({}, [{ ...orderOf('7'), ...state }])
  await eventually(() =>
    expect(stepState(targets.purchase('5001'))).toBe(route === CHECKOUT ? 'free' : 'unclear'),
  )
  expect(topPage.value?.route).toBe(route)
})

test('an address that was edited is priced again, though its id is the same', async () => {
  const { order, bodies, receiver, priced } = await openCheckout()
  receiver.value = { id: 'a', cityName: '海城' }
  await priced()
  await order.orderSub()
  expect(bodies(SUBMIT)).toMatchObject([{ userAddressId: 'a', orderKey: 'key2' }])
})

test('after a refused submit the order is priced anew, and the next tap submits that', async () => {
  writeStorage('third_session', 'token')
  writeStorage('user_info', { id: '1' })
  const { pricing, order, server, bodies } = await openCheckout()
  const place = server.submit
  server.submit = () => REFUSED
  server.price = () => ({ code: 0, data: { orderKey: 'new', totalPrice: '120.00' } })
  order.invoice = INVOICED
  await order.orderSub()
  expect(pricing.preOrder?.totalPrice).toBe('120.00')
  // It may hold a tax number and a bank account.
  expect(readStorage('orderedInvoice')).toBeUndefined()
  server.submit = place
  await order.orderSub()
  expect(bodies(SUBMIT)).toMatchObject([
    { orderKey: 'key1', orderTotalPrice: '100.00' },
    { orderKey: 'new', orderTotalPrice: '120.00' },
  ])
})

test.each([
  ['fails', REFUSED],
  ['gives another total', { code: 0, data: { orderKey: 'new', totalPrice: 120 } }],
])('the password-free pricing stops the submit when it %s', async (_case, response) => {
  writeStorage('paypaymentuserpassword', PASSWORD_FREE)
  const { order, server, bodies, chooseGift } = await openCheckout()
  await chooseGift('200')
  server.price = () => response
  await order.orderSub()
  expect(bodies(SUBMIT)).toEqual([])
  await eventually(() =>
    expect([...vi.mocked(showModal).mock.calls, ...vi.mocked(showToast).mock.calls]).not.toEqual([]),
  )
})

test('the same goods in another order do not stop a password-free submit', async () => {
  writeStorage('paypaymentuserpassword', PASSWORD_FREE)
  const lines = [
    { spuId: '5001', quantity: 1 },
    { spuId: '5002', quantity: 2 },
  ]
  const { order, server, pricingOf, bodies, chooseGift } = await openCheckout({
    shopList: [{ spuList: lines }],
  })
  await chooseGift('50')
  const shopList = [
    { spuList: [{ spuId: '5002', quantity: '2' }] },
    { spuList: [{ spuId: 5001, quantity: '1' }] },
  ]
  server.price = (quantity) => {
    const { code, data } = pricingOf(quantity)
    return { code, data: { ...data, shopList } }
  }
  await order.orderSub()
  expect(bodies(SUBMIT)).toHaveLength(1)
})

test.each([
  ['above the limit', PASSWORD_FREE],
  ['without stored settings', undefined],
])('a gift amount %s needs the password, for each submit anew', async (_case, settings) => {
  writeStorage('paypaymentuserpassword', settings)
  const { order, server, askPassword, bodies, chooseGift } = await openCheckout()
  await chooseGift('200.01')
  server.submit = () => REFUSED
  await order.orderSub()
  await order.orderSub('202612')
  await order.orderSub()
  expect(askPassword).toHaveBeenCalledTimes(2)
  expect(bodies(SUBMIT)).toMatchObject([{ giftPrice: '200.01', giftPwd: '202612' }])
})

test('the password pays only for what stood there when it was asked for', async () => {
  writeStorage('paypaymentuserpassword', PASSWORD_FREE)
  const { order, bodies, takeTime, receiver, priced, chooseGift } = await openCheckout()
  await chooseGift('200.01')
  await order.orderSub()
  takeTime.value = '18:00'
  await order.orderSub('202612')

  await order.orderSub()
  receiver.value = { id: 'b', cityName: '岚城' }
  await priced()
  await order.orderSub('202612')
  expect(bodies(SUBMIT)).toEqual([])
})

test('after another phone has switched password-free payment off, the next tap asks for the password', async () => {
  writeStorage('paypaymentuserpassword', PASSWORD_FREE)
  const { order, server, askPassword, chooseGift } = await openCheckout()
  await chooseGift('200')
  server.password = { ...PASSWORD_FREE, isPasswordless: '0' }
  server.submit = () => REFUSED
  await order.orderSub()
  expect(askPassword).not.toHaveBeenCalled()
  await order.orderSub()
  expect(askPassword).toHaveBeenCalledOnce()
})

test('any other change clears the gift amount, in the same pricing', async () => {
  const { pricing, bodies, chooseGift, priced } = await openCheckout()
  await chooseGift('50')
  pricing.choices.usesPoints = false
  await nextTick()
  await priced()
  expect(bodies(PRICE).map(({ giftPrice, isOpenPoint }) => [giftPrice, isOpenPoint])).toEqual([
    [undefined, 1],
    ['50', 1],
    [undefined, 0],
  ])
})

test.each([
  ['the cards may have paid elsewhere', {}, 1],
  ['after another try where they still seem to hold it', { giftCardPrice: '60', giftDeductPrice: '60' }, 2],
])('a gift amount that is refused is dropped: %s', async (_case, offers, count) => {
  const { pricing, server, pricingOf, bodies, chooseGift, priced } = await openCheckout(offers)
  await chooseGift('50')
  let refusals = 0
  server.price = (quantity) =>
    bodies(PRICE).at(-1).giftPrice && refusals < 5 ? (refusals++, REFUSED) : pricingOf(quantity)
  await pricing.orderConfirmDo()
  await priced()
  expect([pricing.giftPrice, refusals]).toEqual([undefined, count])
})

test('what a busy store refuses is selected again, but no card that the buyer has taken out since', async () => {
  const offers = { availableSelectCoupons: ['7'], giftCardPrice: '60', giftDeductPrice: '60' }
  const { pricing, server, pricingOf, chooseGift, priced } = await openCheckout(offers)
  let refusals = 0
  server.price = (quantity) => (refusals-- > 0 ? REFUSED : pricingOf(quantity))
  const refused = () => eventually(() => expect([refusals, pricing.state]).toEqual([0, 'failed']))

  refusals = 2
  pricing.choices.couponIds = ['7']
  await eventually(() => expect(pricing.state).toBe('failed'))
  await pricing.retry()
  await pricing.retry()
  await priced()
  expect(pricing.choices.couponIds).toEqual(['7'])

  await chooseGift('50')
  refusals = 1
  await pricing.orderConfirmDo()
  await priced()
  expect(pricing.giftPrice).toBe('50')

  refusals = 2
  await pricing.orderConfirmDo()
  await refused()
  for (const giftPrice of [0, null]) {
    pricing.choices.giftPrice = giftPrice
    await pricing.orderConfirmDo()
    await priced()
    expect(pricing.giftPrice).toBeUndefined()
  }
})

test.each([
  ['1', '', 0],
  ['1', '1', 0],
  ['1', '0', 1],
  ['0', '1', 1],
])(
  'needUserCertified %s with the real-name state "%s" submits %i times',
  async (needUserCertified, state, count) => {
    const { order, bodies } = await openCheckout({ needUserCertified })
    globalData.AuthenticationType = state
    await order.orderSub()
    expect(bodies(SUBMIT)).toHaveLength(count)
  },
)

test('two taps on 去购买 open the shop for gift cards once, while its id is still on its way', async () => {
  useBackend({ [PASSWORD]: { code: 0, data: { ...PASSWORD_FREE, shopId: '308' } } })
  const { root } = mount(GiftModal, { giftCardPrice: '0' })
  for (let tap = 0; tap < 2; tap++) root.querySelector('button')!.click()
  await settled()
  expect(getCurrentPages().map(({ options }) => options.id)).toEqual([undefined, '308'])
})

test('an order that is found only after a restart still gets its invoice, once', async () => {
  writeStorage('third_session', 'token')
  writeStorage('user_info', { id: '1' })
  noteSent(targets.purchase('5001'), {
    phase: 'unanswered',
    note: [{ spuId: '5001', quantity: 1 }],
    before: ['1'],
  })
  noteInvoice(targets.purchase('5001'), INVOICED, 1)
  // Meanwhile, the buyer has bought something else.
  noteInvoice(targets.purchase('5002'), { ...INVOICED, invoiceTitle: '禾' }, 1)
  const { bodies } = await openCheckout({}, [orderOf('3'), orderOf('1')])
  const invoiced = () => expect(bodies(INVOICE)).toMatchObject([{ invoiceTitle: '林', orderId: '3' }])
  await eventually(invoiced)
  await resumeInvoice()
  invoiced()
})
