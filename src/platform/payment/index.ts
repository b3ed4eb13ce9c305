import { appConfig } from '@/config/settings'
import { chatApp } from '../chat-app'
import { isNative, nativePlugin } from '../native'
import { resultTimeout } from './result-timeout'

/** A WeChat Pay order, as the server signed it. */
export type ChatOrder = Record<string, unknown>

export type PaymentSheetOrder =
  { provider: 'wxpay'; orderInfo: ChatOrder } | { provider: 'alipay'; orderInfo: string }

/** Why a sheet ended without a payment. */
export class PaymentFailure extends Error {
  constructor(
    /** `uncertain`: nobody knows the result yet, and the money may be on its way. */
    readonly kind: 'cancelled' | 'failed' | 'uncertain',
    readonly errMsg = '',
    readonly code?: number,
  ) {
    super(errMsg)
  }
}

/** Some plug-ins tell only in words that the user has cancelled. */
const SAYS_CANCELLED = /^requestPayment:fail cancel$|was canceled by the user/

const failureOf = (said: string, code?: number) =>
  SAYS_CANCELLED.test(said) ? new PaymentFailure('cancelled') : new PaymentFailure('failed', said, code)

interface PaymentOptions {
  /** Sent when the provider reports a success after all, for a payment that was rejected as uncertain. */
  onLateSuccess?: () => void
}

/** Opens the provider's payment sheet. Settles when the user has paid; rejects with a `PaymentFailure`. */
export async function requestPayment(
  order: PaymentSheetOrder,
  { onLateSuccess }: PaymentOptions = {},
): Promise<void> {
  try {
    if (!isNative) await payInBrowser(order)
    else if (order.provider === 'wxpay') await resultOf(payInChat(order.orderInfo), onLateSuccess)
    else await resultOf(payInAlipay(order.orderInfo), onLateSuccess)
  } catch (reason) {
    if (reason instanceof PaymentFailure) throw reason
    throw failureOf((reason as Error | undefined)?.message || '支付失败，请稍后再试')
  }
}

async function payInBrowser(order: PaymentSheetOrder) {
  if (!appConfig.cashierUrl) throw new PaymentFailure('failed', '请在手机APP中支付')
  const sheet = await import('./stand-in').catch(() => undefined)
  if (!sheet) throw new PaymentFailure('failed', '支付打开失败，请检查网络')
  await sheet.pay(order)
}

async function resultOf(sheet: Promise<void>, onLateSuccess?: () => void) {
  const timeout = resultTimeout(sheet).then(() => {
    void sheet.then(onLateSuccess, () => {})
    throw new PaymentFailure('uncertain', '暂未收到支付结果，请先查看订单，不要重复支付')
  })
  await Promise.race([sheet, timeout])
}

/* Alipay's statuses */
const PAID = 9000
const LEFT = 6001
const STILL_PROCESSED = [8000, 6004]

interface AlipayPlugin {
  pay(order: { orderInfo: string }): Promise<{ resultStatus: number | string; memo?: string }>
}

/** Some plug-ins reject with Alipay's status, also while the payment is still being processed. */
function statusOf(reason: { message?: string; code?: number | string }) {
  if (!Number(reason.code)) throw reason
  return { resultStatus: reason.code!, memo: reason.message }
}

async function payInAlipay(orderInfo: string) {
  const plugin = nativePlugin<AlipayPlugin>('Alipay')
  if (!plugin) throw new PaymentFailure('failed', '当前版本不支持支付宝支付，请更换支付方式')
  const { resultStatus, memo } = await plugin.pay({ orderInfo }).catch(statusOf)
  const status = Number(resultStatus)
  if (status === PAID) return
  if (status === LEFT) throw new PaymentFailure('cancelled')
  if (STILL_PROCESSED.includes(status))
    throw new PaymentFailure('uncertain', '支付结果确认中，请先查看订单，不要重复支付', status)
  throw failureOf(memo || '支付失败', status)
}

/** WeChat's code for a payment that the user has called off. */
const CALLED_OFF = -2

async function payInChat(order: ChatOrder) {
  if (!chatApp) throw new PaymentFailure('failed', '当前版本不支持微信支付，请更换支付方式')
  // Servers write the fields in several ways: "nonceStr", "noncestr".
  const fields = new Map(
    Object.entries(order).map(([name, value]) => [name.toLowerCase(), String(value ?? '')]),
  )
  const field = (...names: string[]) => names.map((name) => fields.get(name)).find(Boolean) ?? ''
  try {
    const answer = await chatApp.sendPaymentRequest({
      partnerId: field('partnerid'),
      prepayId: field('prepayid'),
      nonceStr: field('noncestr'),
      timeStamp: field('timestamp'),
      package: field('package', 'packagevalue', 'package1') || 'Sign=WXPay',
      sign: field('sign', 'paysign'),
    })
    const code = Number(answer?.errCode ?? 0)
    if (code) throw new PaymentFailure('failed', answer?.errStr || '支付失败，请稍后再试', code)
  } catch (reason) {
    const { message = '', code } = reason as { message?: string; code?: number | string }
    if (Number(code) === CALLED_OFF || /cancel/i.test(message)) throw new PaymentFailure('cancelled')
    // Some things can be paid by WeChat alone, such as a bag in a locker.
    const said = message.includes('not installed')
      ? `请先安装微信，或更换支付方式，也可致电客服 ${appConfig.serviceHotline}`
      : message
    throw new PaymentFailure('failed', said, Number(code) || undefined)
  }
}
