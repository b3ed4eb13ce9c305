import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
// @vitest-environment happy-dom
import { nextTick } from 'vue'
import type { Business, PayParams } from '@/app/payments/businesses'
import { copyText } from '@/platform/clipboard'
import { showModal, showToast } from '@/platform/dialogs'
import { getCurrentPages, navigateBack, navigateTo, reLaunch } from '@/platform/pages'
import { PaymentFailure, requestPayment } from '@/platform/payment'
import { forgetStep, sentStep, updateStep } from '@/store/steps'
import { targets } from '@/store/targets'
import { PAYMENT_TYPES } from '@/utils/order-texts'
import { useBackend } from '../../../tests/backend'
import { eventually } from '../../../tests/eventually'
import { mount, settled, unmountLast } from '../../../tests/mount'
import { standAllPages } from '../../../tests/pages'
import PayComponents from './PayComponents.vue'
import { FRIEND, WAYS } from './ways'

vi.mock('@/platform/dialogs')
// These tests pay the same order again and again, which is normally blocked until the store has confirmed the payment.
vi.mock('@/store/steps', async (original) => ({ ...(await original()), stepState: () => 'free' }))
vi.mock('@/platform/clipboard', () => ({ copyText: vi.fn(async () => {}) }))
vi.mock('@/platform/payment', async (original) => ({ ...(await original()), requestPayment: vi.fn() }))

type Pay = (order: PayParams, dropPrice?: boolean, orderType?: string | number) => Promise<void>
interface Methods {
  paymentType: number
  payOrder: Pay
  payment: Pay
  weChatPayOther: (payData: string) => Promise<void>
}

const HOST = '/pages/order/order-confirm/index'
const CHAT_ORDER = { partnerId: 'p1', prepayId: 'wx1', sign: 'S' }
const response = { code: 0, data: { payData: JSON.stringify(CHAT_ORDER), paymentPrice: '99.90' } }
const backend = () =>
  useBackend({
    '/mallapi/orderinfo/payOrder-zt': response,
    '/mallapi/memberactivityorder/payActivityOrder-zt': response,
    '/mallapi/powerbankorder/payPowerbankOrder': response,
  })

const order: PayParams = { listOrderInfo: [{ id: 7, orderMainId: 'M7' }], paymentPrice: '99.90' }
const success = vi.fn()
const fail = vi.fn()
const unknown = vi.fn()
const showTransfer = vi.fn()

const show = (props = {}) =>
  mount<Methods>(PayComponents, {
    ...props,
    onSuccess: success,
    onFail: fail,
    onUnknown: unknown,
    onShowTransfer: showTransfer,
  })
const ways = (root: Element) =>
  [...root.querySelectorAll('[role=radio]')].map((row) => row.textContent!.trim())
const choose = async (root: Element, way: string) => {
  const rows = [...root.querySelectorAll<HTMLElement>('[role=radio]')]
  rows.find((row) => row.textContent!.includes(way))!.click()
  await nextTick()
}
const here = () => getCurrentPages().at(-1)!.fullPath

beforeEach(() => {
  vi.clearAllMocks()
  vi.mocked(requestPayment).mockResolvedValue()
  standAllPages()
  reLaunch(HOST)
})
afterEach(unmountLast)

test('the ways offered follow from what is paid', () => {
  const [wechat, alipay, transfer, friend] = ['微信支付', '支付宝支付', '对公转账', '找人代付']
  const cases: [props: object, offered: string[], chosen: number][] = [
    [{}, [wechat, alipay, friend], 1],
    [{ orderType: 1 }, [wechat, alipay, transfer, friend], 1],
    [{ orderType: '0' }, [wechat, alipay, transfer, friend], 1],
    [{ orderType: '' }, [wechat, alipay, friend], 1],
    [{ orderType: '6' }, [wechat, alipay, friend], 1],
    [{ orderType: 1, bargainId: 12 }, [wechat, alipay, friend], 1],
    [{ payType: '2' }, [wechat, alipay, friend], 2],
    [{ payType: '4', orderType: '1' }, [transfer, friend], 4],
    [{ business: 'PARK' }, [wechat, alipay], 1],
    [{ business: 'EastGatePark' }, [wechat, alipay], 1],
    [{ business: 'memberactivity' }, [wechat, alipay], 1],
    [{ business: 'coupon' }, [wechat, alipay, friend], 1],
    [{ islocker: true, orderType: 1 }, [wechat], 1],
  ]
  for (const [props, offered, chosen] of cases) {
    const { root, methods } = show(props)
    expect(ways(root), JSON.stringify(props)).toEqual(offered)
    expect(methods.paymentType, JSON.stringify(props)).toBe(chosen)
    unmountLast()
  }
})

test('an order that waits for its money offers the way it was placed with, and its detail names that', () => {
  for (const { value, text } of WAYS.filter((way) => way.value !== FRIEND)) {
    const { root } = show({ payType: String(value), orderType: '1' })
    expect(ways(root)).toContain(text)
    expect(PAYMENT_TYPES, text).toHaveProperty(String(value))
    unmountLast()
  }
})

test('each business asks for its payment in its own way', async () => {
  const sent = backend()
  const { methods } = show({ callBack: true })
  const request = () => ({ path: sent.at(-1)!.url.pathname, body: JSON.parse(sent.at(-1)!.body!) })

  await methods.payOrder({ ...order, paymentType: '3', mobile: '138' })
  expect(request()).toEqual({
    path: '/mallapi/orderinfo/payOrder-zt',
    body: { ...order, mobile: '138', paymentType: 1, paymentWay: 'WX_APP' },
  })
  await methods.payOrder(order, true)
  expect(request().body).not.toHaveProperty('paymentPrice')

  const paid = { paymentPrice: '99.90', paymentType: 1, paymentWay: 'ALI_APP' }
  const signUp = show({ callBack: true, business: 'memberactivity' })
  await choose(signUp.root, '支付宝')
  await signUp.methods.payOrder(order, true)
  expect(request()).toEqual({
    path: '/mallapi/memberactivityorder/payActivityOrder-zt',
    body: { ...paid, activityOrder: order },
  })
  const deposit = show({ callBack: true, business: 'powerBank' })
  await choose(deposit.root, '支付宝')
  await deposit.methods.payOrder(order)
  expect(request()).toEqual({
    path: '/mallapi/powerbankorder/payPowerbankOrder',
    body: { ...paid, powerbankOrder: order },
  })
})

test('the sheet gets the order as the server made it', async () => {
  backend()
  const { root, methods } = show({ callBack: true })
  await methods.payOrder(order)
  expect(vi.mocked(requestPayment).mock.lastCall![0]).toEqual({
    provider: 'wxpay',
    orderInfo: { ...CHAT_ORDER, partnerid: 'p1', prepayid: 'wx1' },
  })
  await choose(root, '支付宝')
  await methods.payOrder(order)
  expect(vi.mocked(requestPayment).mock.lastCall![0]).toEqual({
    provider: 'alipay',
    orderInfo: response.data.payData,
  })
})

test('every end of the payment sheet leads on', async () => {
  const given = new PaymentFailure('failed', 'order given up', -100)
  const refused = new PaymentFailure('failed', '余额不足', 3)
  const cancelled = new PaymentFailure('cancelled')
  const silent = new PaymentFailure('failed', '')
  const unpaid = '/pages/order/order-list/index?status=0&orderType='
  const records = '/pages/parkinglot/fast-fee/fast-fee'

  const cases: [
    paid: { business?: Business; orderType?: string | number },
    PaymentFailure | undefined,
    next: string,
    isTold?: boolean,
  ][] = [
    [{}, undefined, '/pages/order/order-pay-result/index?paymentPrice=99.90&orderMainId=M7&paymentType=1'],
    [{ orderType: 6 }, given, `${unpaid}6`],
    [{}, refused, unpaid, true],
    [{ orderType: '0' }, cancelled, `${unpaid}0`],
    [{ orderType: '0' }, silent, `${unpaid}0`],
    [{ business: 'PARK' }, undefined, '/pages/parkinglot/fee-success/fee-success?id=7'],
    [{ business: 'PARK' }, given, records],
    [{ business: 'PARK' }, refused, records, true],
    [{ business: 'PARK' }, cancelled, records],
    [{ business: 'EastGatePark' }, undefined, '/pages/parkinglot/eastgate/pay-success?paymentPrice=99.90'],
    [{ business: 'EastGatePark' }, given, HOST],
    [{ business: 'EastGatePark' }, refused, HOST, true],
    [{ business: 'EastGatePark' }, cancelled, HOST],
  ]
  for (const [{ business, orderType }, failure, next, isTold = false] of cases) {
    backend()
    reLaunch(HOST)
    vi.mocked(showModal).mockClear()
    vi.mocked(requestPayment).mockImplementation(async () => {
      if (failure) throw failure
    })
    await show({ business }).methods.payOrder(order, false, orderType)
    const name = `${business} ${orderType} ${failure?.errMsg ?? 'paid'}`
    expect(here(), name).toBe(next)
    expect(vi.mocked(showModal).mock.calls.length, name).toBe(Number(isTold))
    unmountLast()
  }
})

test('a host that goes on by itself is only told of the end', async () => {
  backend()
  const { methods } = show({ callBack: true })
  await methods.payOrder(order)
  expect(success).toHaveBeenCalledOnce()
  vi.mocked(requestPayment).mockRejectedValue(new PaymentFailure('failed', '余额不足'))
  await methods.weChatPayOther(response.data.payData)
  expect(fail).toHaveBeenCalledOnce()
  expect(here()).toBe(HOST)
  expect(showModal).not.toHaveBeenCalled()
})

test('what costs nothing is paid by asking, and a missing price is not nothing', async () => {
  const free = { ...order, paymentPrice: '0.00' }
  const cases: [PayParams, Business | undefined, next: string][] = [
    [free, undefined, '/pages/order/order-pay-result/index?paymentPrice=0.00&orderMainId=M7'],
    [free, 'PARK', '/pages/parkinglot/fee-success/fee-success?id=7'],
    [free, 'EastGatePark', '/pages/parkinglot/eastgate/pay-success?paymentPrice=0'],
    [{ paymentPrice: 0 }, undefined, HOST],
  ]
  for (const [record, business, next] of cases) {
    backend()
    reLaunch(HOST)
    await show({ callBack: true, business }).methods.payOrder(record)
    expect(here()).toBe(next)
    unmountLast()
  }
  expect(success).toHaveBeenCalledOnce()
  expect(requestPayment).not.toHaveBeenCalled()

  backend()
  await show({ callBack: true }).methods.payOrder({ ...order, paymentPrice: '' })
  expect(requestPayment).toHaveBeenCalledOnce()
})

test('one payment at a time, in the way that was chosen when it began', async () => {
  const sent = backend()
  let pay = () => {}
  vi.mocked(requestPayment).mockImplementation(() => new Promise((resolve) => (pay = resolve)))
  const { root, methods } = show({ callBack: true })
  const first = methods.payOrder(order)
  await choose(root, '支付宝')
  await methods.payOrder(order)
  await settled()
  expect(sent).toHaveLength(1)
  expect(methods.paymentType).toBe(1)
  expect(requestPayment).toHaveBeenCalledOnce()

  pay()
  await first
  await choose(root, '支付宝')
  expect(methods.paymentType).toBe(2)
})

test('a user who leaves the page while it is paying is sent nowhere', async () => {
  backend()
  navigateTo('/pages/order/order-list/index')
  let end = () => {}
  vi.mocked(requestPayment).mockImplementation(() => new Promise((resolve) => (end = resolve)))
  const { methods } = show()
  const paying = methods.payOrder(order)
  await settled()
  navigateBack()
  end()
  await paying
  expect(here()).toBe(HOST)

  navigateTo('/pages/order/order-list/index')
  unmountLast()
  vi.mocked(requestPayment).mockClear()
  const asking = show().methods.payOrder(order)
  navigateBack()
  await asking
  expect(requestPayment).not.toHaveBeenCalled()
})

test('payment data that comes while another page is open starts no payment', async () => {
  backend()
  const paying = show().methods.payOrder(order)
  navigateTo('/pages/article/article-info/index')
  await paying
  expect(requestPayment).not.toHaveBeenCalled()
})

test('what the server refuses, or sends unreadably, leaves the page as it is', async () => {
  forgetStep(targets.order(7))
  const recorded = vi.fn<(error: Error) => void>()
  vi.stubGlobal('reportError', recorded)
  onTestFinished(() => void vi.unstubAllGlobals())
  const { methods } = show()
  const responses = [
    { code: 90001, msg: '暂时不能支付' },
    { code: 1, msg: '订单已关闭' },
    { code: 0, data: { payData: '{' } },
    { code: 0, data: null },
  ]
  for (const response of responses) {
    useBackend({ '/mallapi/orderinfo/payOrder-zt': response })
    await methods.payOrder(order)
    expect(here()).toBe(HOST)
    expect(sentStep(targets.order(7))).toBeUndefined()
  }
  expect(requestPayment).not.toHaveBeenCalled()
  const told = vi.mocked(showModal).mock.calls.map(([{ content }]) => content)
  expect(told).toEqual(['暂时不能支付', '订单已关闭'])
  // The buyer sees nothing of the other two, but the error records do.
  expect(recorded.mock.calls.map(([{ name }]) => name)).toEqual(['SyntaxError', 'TypeError'])
})

test('a friend can pay one order, not several or none', async () => {
  const sent = backend()
  const { root, methods } = show()
  await choose(root, '找人代付')
  for (const listOrderInfo of [undefined, [{ id: 1 }], [{ orderMainId: 'A' }, { orderMainId: 'B' }]]) {
    vi.mocked(showToast).mockClear()
    await methods.payOrder({ listOrderInfo, paymentPrice: 5 })
    expect(showToast).toHaveBeenCalledOnce()
    expect(here()).toBe(HOST)
  }
  await methods.payOrder({ listOrderInfo: [{ orderMainId: 'A' }, { orderMainId: 'A' }], paymentPrice: 5 })
  expect(here()).toBe('/pages/prepaid/pay-me/index?price=5&orderOn=A')
  expect(sent).toHaveLength(0)
})

test('no friend is asked for what costs nothing', async () => {
  backend()
  const { root, methods } = show()
  await choose(root, '找人代付')
  await methods.payOrder({ ...order, paymentPrice: '0.00' })
  expect(here()).toContain('/pages/order/order-pay-result/index')
})

test('a transfer shows the account, and every way out leads to the unpaid orders', async () => {
  const account = { payeeaccount: '1202', payeebankname: '工商银行', tranamt: '459.00' }
  useBackend({
    '/mallapi/orderinfo/payOrder-zt': { code: 0, data: { payData: JSON.stringify(account) } },
  })
  const { root, methods } = show({ orderType: 1, payType: 4 })
  const tap = async (name: string) => {
    document.querySelector<HTMLElement>(`[data-name="${name}"]`)!.click()
    await settled()
  }

  await methods.payOrder(order)
  expect(showTransfer).toHaveBeenLastCalledWith(false)
  expect(root.textContent).toContain('¥ 459.00')
  await tap('复制账户信息')
  expect(copyText).toHaveBeenLastCalledWith('1202')
  expect(showToast).toHaveBeenLastCalledWith('订单收款账号已复制到粘贴板')

  // The sheet closes a moment after everything was copied, but not once more after the user closed it.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  await tap('一键复制')
  expect(copyText).toHaveBeenLastCalledWith('1202\n\n工商银行\n\n\n')
  await tap('关闭对公转账弹窗')
  expect(here()).toBe('/pages/order/order-list/index?status=0&orderType=1')
  reLaunch(HOST)
  await vi.advanceTimersByTimeAsync(900)
  expect(here()).toBe(HOST)
  expect(showTransfer.mock.calls).toEqual([[false], [true]])
})

const RESULT = '/pages/order/order-pay-result/index?paymentPrice=99.90&orderMainId=M7&paymentType=1'

test('a success that comes after the payment was given up still counts', async () => {
  backend()
  vi.mocked(requestPayment).mockRejectedValue(new PaymentFailure('cancelled'))
  const succeedLate = () => vi.mocked(requestPayment).mock.lastCall![1]!.onLateSuccess!()

  // By then the host shows another order.
  const { methods } = show({ callBack: true })
  await methods.payOrder(order)
  const [, { onLateSuccess }] = vi.mocked(requestPayment).mock.lastCall as [
    unknown,
    { onLateSuccess(): void },
  ]
  await methods.payOrder({ listOrderInfo: [{ id: 8, orderMainId: 'M8' }] })
  onLateSuccess()
  expect(success.mock.calls).toEqual([[order]])
  unmountLast()

  await show().methods.payOrder(order)
  expect(here()).toContain('order-list')
  unmountLast()
  succeedLate()
  expect(getCurrentPages().map(({ fullPath }) => fullPath)).toEqual([RESULT])
})

test('an order that turns out to be paid while it is asked for again opens no second sheet', async () => {
  backend()
  vi.mocked(requestPayment).mockRejectedValue(new PaymentFailure('uncertain', '不要重复支付'))
  const { methods } = show({ callBack: true })
  await methods.payOrder(order)
  updateStep(targets.order(7), { phase: 'overdue' })
  let respond = () => {}
  const late = new Promise((resolve) => (respond = () => resolve(response)))
  useBackend({ '/mallapi/orderinfo/payOrder-zt': () => late })
  const again = methods.payOrder(order)
  await settled()
  vi.mocked(requestPayment).mock.lastCall![1]!.onLateSuccess!()
  respond()
  await again
  expect(requestPayment).toHaveBeenCalledOnce()
})

test('the result replaces the paying page, not one that was opened over it', async () => {
  backend()
  let pay = () => {}
  vi.mocked(requestPayment).mockImplementation(() => new Promise((resolve) => (pay = resolve)))
  const paying = show().methods.payOrder(order)
  await settled()
  navigateTo('/pages/micro-page/index')
  pay()
  await paying
  expect(getCurrentPages().map(({ fullPath }) => fullPath)).toEqual([RESULT, '/pages/micro-page/index'])
})

test.each([true, false])(
  'an uncertain result warns under a neutral title (callBack %s)',
  async (callBack) => {
    backend()
    vi.mocked(requestPayment).mockRejectedValue(new PaymentFailure('uncertain', '不要重复支付', 8000))
    await show({ callBack }).methods.payOrder(order)
    expect(showModal).toHaveBeenCalledWith({ title: '提示', content: '不要重复支付', showCancel: false })
    expect(unknown).toHaveBeenCalledTimes(Number(callBack))
    expect(fail).not.toHaveBeenCalled()
  },
)

test.each([true, false])(
  'a success after its page was left is told wherever the user is (callBack %s)',
  async (callBack) => {
    backend()
    navigateTo('/pages/order/order-list/index')
    let end = () => {}
    vi.mocked(requestPayment).mockImplementation(() => new Promise((resolve) => (end = resolve)))
    const paying = show({ callBack }).methods.payOrder(order)
    await settled()
    navigateBack()
    const reload = vi.fn()
    getCurrentPages().at(-1)!.hooks.show.add(reload)
    end()
    await paying
    expect(showToast).toHaveBeenCalledWith('支付成功', { icon: 'success' })
    expect(reload).toHaveBeenCalledOnce()
    expect(here()).toBe(HOST)
  },
)

test('what costs nothing is paid even if the buyer leaves before the response, and the buyer is told', async () => {
  backend()
  navigateTo('/pages/order/order-list/index')
  const paying = show().methods.payOrder({ listOrderInfo: [{ id: 8 }], paymentPrice: 0 })
  navigateBack()
  await paying
  await eventually(() => expect(showToast).toHaveBeenCalledWith('支付成功', { icon: 'success' }))
  expect(here()).toBe(HOST)
  // There is no money that the store would still have to confirm.
  expect(sentStep(targets.order(8))).toBeUndefined()
})

test('what costs nothing is told where a link has covered its page, with the result below', async () => {
  backend()
  const paying = show().methods.payOrder({ ...order, paymentPrice: 0 })
  navigateTo('/pages/article/article-list/index')
  await paying
  expect(showToast).toHaveBeenCalledWith('支付成功', { icon: 'success' })
  navigateBack()
  expect(here()).toContain('/pages/order/order-pay-result/index')
})
