import { appConfig } from '@/config/settings'
import { chatApp } from '../chat-app'
import { onAppHide, onAppShow } from '../launch'
import { isNative, nativePlugin } from '../native'

/** The order of the chat app's payment, as the server signed it. */
export type ChatOrder = Record<string, unknown>

export type PaymentSheetOrder =
  { provider: 'wxpay'; orderInfo: ChatOrder } | { provider: 'alipay'; orderInfo: string }

/** Why a sheet ended without a payment. */
export class PaymentFailure extends Error {
  constructor(
    readonly errMsg: string,
    readonly code?: number,
  ) {
    super(errMsg)
  }
}

export const CANCELLED = 'requestPayment:fail cancel'

const failureOf = (reason: unknown) =>
  reason instanceof PaymentFailure
    ? reason
    : new PaymentFailure((reason as Error | undefined)?.message || '支付失败，请稍后再试')

/** Opens the provider's payment sheet. Settles when the user has paid; rejects with a `PaymentFailure`. */
export async function requestPayment(order: PaymentSheetOrder): Promise<void> {
  try {
    if (!isNative) await payInBrowser(order)
    else if (order.provider === 'wxpay') await answered(payInChat(order.orderInfo))
    else await payInAlipay(order.orderInfo)
  } catch (reason) {
    throw failureOf(reason)
  }
}

async function payInBrowser(order: PaymentSheetOrder) {
  if (!appConfig.cashierUrl) throw new PaymentFailure('请在手机 App 中支付')
  await (await import('./stand-in')).pay(order)
}

/**
 * A user who comes back from the chat app by the phone's own means leaves its sheet without an answer. He may only be
 * looking something up, and go back there.
 */
const PATIENCE = 3000

function answered(sheet: Promise<void>) {
  let timer: ReturnType<typeof setTimeout> | undefined
  const wait = () => clearTimeout(timer)
  return new Promise<void>((resolve, reject) => {
    const left = () => reject(new PaymentFailure(CANCELLED))
    const stops = [
      onAppHide(wait),
      onAppShow(() => {
        wait()
        timer = setTimeout(left, PATIENCE)
      }),
    ]
    sheet.then(resolve, reject).finally(() => {
      wait()
      for (const stop of stops) stop()
    })
  })
}

const PAID = 9000
const LEFT = 6001
/** The money may be on its way. */
const UNCERTAIN = [8000, 6004]

interface AlipayPlugin {
  pay(order: { orderInfo: string }): Promise<{ resultStatus: number | string; memo?: string }>
}

async function payInAlipay(orderInfo: string) {
  const plugin = nativePlugin<AlipayPlugin>('Alipay')
  if (!plugin) throw new PaymentFailure('当前版本不支持支付宝支付')
  const { resultStatus, memo } = await plugin.pay({ orderInfo })
  const status = Number(resultStatus)
  if (status === PAID) return
  if (status === LEFT) throw new PaymentFailure(CANCELLED)
  const said = UNCERTAIN.includes(status) ? '支付结果确认中，请先查看订单状态，不要重复支付' : memo
  throw new PaymentFailure(said || '支付失败', status)
}

async function payInChat(order: ChatOrder) {
  if (!chatApp) throw new PaymentFailure('当前版本不支持微信支付')
  // Servers write the fields in several ways: "nonceStr", "noncestr".
  const fields = new Map(
    Object.entries(order).map(([name, value]) => [name.toLowerCase(), String(value ?? '')]),
  )
  const field = (...names: string[]) => names.map((name) => fields.get(name)).find(Boolean) ?? ''
  try {
    await chatApp.sendPaymentRequest({
      partnerId: field('partnerid'),
      prepayId: field('prepayid'),
      nonceStr: field('noncestr'),
      timeStamp: field('timestamp'),
      package: field('package', 'packagevalue', 'package1') || 'Sign=WXPay',
      sign: field('sign', 'paysign'),
    })
  } catch (reason) {
    const { message = '', code } = reason as { message?: string; code?: string }
    throw new PaymentFailure(/cancel/i.test(message) ? CANCELLED : message, Number(code) || undefined)
  }
}
