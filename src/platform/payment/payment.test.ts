import { beforeEach, expect, test, vi } from 'vitest'
import { eventually } from '../../../tests/eventually'
import { onAppHide, onAppShow } from '../launch'
import { requestPayment, type PaymentFailure } from '.'

const plugins = vi.hoisted(() => ({
  chat: { sendPaymentRequest: vi.fn() },
  alipay: { pay: vi.fn() },
}))
vi.mock('../chat-app', () => ({ chatApp: plugins.chat }))
vi.mock('../native', () => ({ isNative: true, nativePlugin: () => plugins.alipay }))
vi.mock('../launch', () => ({ onAppShow: vi.fn(() => () => {}), onAppHide: vi.fn(() => () => {}) }))

const inChat = (orderInfo = {}) => requestPayment({ provider: 'wxpay', orderInfo })
const inAlipay = () => requestPayment({ provider: 'alipay', orderInfo: 'app_id=1' })
/** How a payment ends, with what the user may read of it. */
const end = (payment: Promise<void>) =>
  payment.then(
    () => 'paid',
    ({ kind, errMsg }: PaymentFailure) => (errMsg ? `${kind}: ${errMsg}` : kind),
  )

beforeEach(() => vi.clearAllMocks())

test('WeChat gets an order under its own field names, whichever way the server writes them', async () => {
  plugins.chat.sendPaymentRequest.mockResolvedValue(undefined)
  await inChat({ partnerid: 'p', prepayId: 'x', noncestr: 'n', timeStamp: 7, sign: null, paySign: 's' })
  expect(plugins.chat.sendPaymentRequest).toHaveBeenCalledWith({
    partnerId: 'p',
    prepayId: 'x',
    nonceStr: 'n',
    timeStamp: '7',
    package: 'Sign=WXPay',
    sign: 's',
  })
})

test('whatever the providers say, a payment was made, cancelled, failed or is uncertain', async () => {
  plugins.chat.sendPaymentRequest.mockRejectedValue({ message: 'User cancelled', code: '-2' })
  expect(await end(inChat())).toBe('cancelled')
  plugins.chat.sendPaymentRequest.mockRejectedValue({ message: '余额不足' })
  expect(await end(inChat())).toBe('failed: 余额不足')
  plugins.chat.sendPaymentRequest.mockRejectedValue({ message: 'WeChat is not installed on this device.' })
  expect(await end(inChat())).toContain('failed: 请先安装微信')
  for (const [answer, told] of [
    [{ errCode: 0, errStr: '' }, 'paid'],
    [{ errCode: -2, errStr: null }, 'cancelled'],
    [{ errCode: '-1', errStr: '签名错误' }, 'failed: 签名错误'],
  ] as const) {
    plugins.chat.sendPaymentRequest.mockResolvedValue(answer)
    expect(await end(inChat())).toBe(told)
  }

  const answers = [
    [{ resultStatus: '9000' }, 'paid'],
    [{ resultStatus: 6001 }, 'cancelled'],
    [{ resultStatus: 4000, memo: '系统繁忙' }, 'failed: 系统繁忙'],
    [{ resultStatus: 4000, memo: 'Payment was canceled by the user' }, 'cancelled'],
    [{ resultStatus: 8000 }, 'uncertain: 支付结果确认中，请先查看订单，不要重复支付'],
  ] as const
  for (const [answer, told] of answers) {
    plugins.alipay.pay.mockResolvedValue(answer)
    expect(await end(inAlipay())).toBe(told)
  }
  plugins.alipay.pay.mockRejectedValue({ message: '处理中', code: '8000' })
  expect(await end(inAlipay())).toContain('uncertain: ')
  plugins.alipay.pay.mockRejectedValue(new Error('not installed'))
  expect(await end(inAlipay())).toBe('failed: not installed')
  plugins.alipay.pay.mockRejectedValue(new Error('requestPayment:fail cancel'))
  expect(await end(inAlipay())).toBe('cancelled')
})

test('without a result after the return from WeChat a payment is uncertain, unless the user goes back', async () => {
  vi.useFakeTimers()
  let paid = () => {}
  plugins.chat.sendPaymentRequest.mockImplementation(() => new Promise<void>((resolve) => (paid = resolve)))
  const show = () => vi.mocked(onAppShow).mock.lastCall![0]()
  const hide = () => vi.mocked(onAppHide).mock.lastCall![0]()

  const first = end(inChat())
  show()
  await vi.advanceTimersByTimeAsync(1000)
  hide()
  await vi.advanceTimersByTimeAsync(60_000)
  show()
  paid()
  expect(await first).toBe('paid')

  const onLateSuccess = vi.fn()
  const second = requestPayment({ provider: 'wxpay', orderInfo: {} }, { onLateSuccess }).catch(
    (reason: PaymentFailure) => reason,
  )
  show()
  await vi.advanceTimersByTimeAsync(3000)
  expect(await second).toMatchObject({ kind: 'uncertain' })
  paid()
  await eventually(() => expect(onLateSuccess).toHaveBeenCalledOnce())
  vi.useRealTimers()
})
