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

const CANCELLED = 'requestPayment:fail cancel'
const inChat = (orderInfo = {}) => requestPayment({ provider: 'wxpay', orderInfo })
const inAlipay = () => requestPayment({ provider: 'alipay', orderInfo: 'app_id=1' })
const failure = (payment: Promise<void>) =>
  payment.then(
    () => 'paid',
    ({ errMsg }: PaymentFailure) => errMsg,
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

test('what the providers say becomes one kind of failure', async () => {
  plugins.chat.sendPaymentRequest.mockRejectedValue({ message: 'User cancelled', code: '-2' })
  expect(await failure(inChat())).toBe(CANCELLED)
  plugins.chat.sendPaymentRequest.mockRejectedValue({ message: '余额不足' })
  expect(await failure(inChat())).toBe('余额不足')
  plugins.chat.sendPaymentRequest.mockRejectedValue({ message: 'WeChat is not installed on this device.' })
  expect(await failure(inChat())).toContain('请先安装微信')
  for (const [answer, told] of [
    [{ errCode: 0, errStr: '' }, 'paid'],
    [{ errCode: -2, errStr: null }, CANCELLED],
    [{ errCode: '-1', errStr: '签名错误' }, '签名错误'],
  ] as const) {
    plugins.chat.sendPaymentRequest.mockResolvedValue(answer)
    expect(await failure(inChat())).toBe(told)
  }

  const answers = [
    [{ resultStatus: '9000' }, 'paid'],
    [{ resultStatus: 6001 }, CANCELLED],
    [{ resultStatus: 4000, memo: '系统繁忙' }, '系统繁忙'],
  ] as const
  for (const [answer, told] of answers) {
    plugins.alipay.pay.mockResolvedValue(answer)
    expect(await failure(inAlipay())).toBe(told)
  }
  plugins.alipay.pay.mockResolvedValue({ resultStatus: 8000 })
  expect(await failure(inAlipay())).toContain('不要重复支付')
  plugins.alipay.pay.mockRejectedValue({ message: '处理中', code: '8000' })
  expect(await failure(inAlipay())).toContain('不要重复支付')
  plugins.alipay.pay.mockRejectedValue(new Error('not installed'))
  expect(await failure(inAlipay())).toBe('not installed')
})

test('without a result after the return from WeChat a payment is uncertain, unless the user goes back', async () => {
  vi.useFakeTimers()
  let paid = () => {}
  plugins.chat.sendPaymentRequest.mockImplementation(() => new Promise<void>((resolve) => (paid = resolve)))
  const show = () => vi.mocked(onAppShow).mock.lastCall![0]()
  const hide = () => vi.mocked(onAppHide).mock.lastCall![0]()

  const first = failure(inChat())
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
  expect(await second).toMatchObject({ isUncertain: true })
  paid()
  await eventually(() => expect(onLateSuccess).toHaveBeenCalledOnce())
  vi.useRealTimers()
})
