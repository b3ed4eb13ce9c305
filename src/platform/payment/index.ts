import { appConfig } from '@/config/settings'
import { onAppShow } from '../launch'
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

/** Opens the provider's payment sheet. Settles when the user has paid; rejects with a `PaymentFailure`. */
export async function requestPayment(order: PaymentSheetOrder): Promise<void> {
  if (!isNative) {
    if (!appConfig.cashierUrl) throw new PaymentFailure('请在手机 App 中支付')
    return (await import('./stand-in')).pay(order)
  }
  await answered(order.provider === 'wxpay' ? payInChat(order.orderInfo) : payInAlipay(order.orderInfo))
}

/** A user who comes back from the provider's app by the phone's own means leaves the sheet without an answer. */
const PATIENCE = 3000

function answered(sheet: Promise<void>) {
  return new Promise<void>((resolve, reject) => {
    let timer: ReturnType<typeof setTimeout> | undefined
    const stop = onAppShow(() => {
      clearTimeout(timer)
      timer = setTimeout(() => reject(new PaymentFailure(CANCELLED)), PATIENCE)
    })
    sheet.then(resolve, reject).finally(() => {
      clearTimeout(timer)
      stop()
    })
  })
}

const PAID = 9000
const LEFT = 6001

interface AlipayPlugin {
  pay(order: { orderInfo: string }): Promise<{ resultStatus: number | string; memo?: string }>
}

async function payInAlipay(orderInfo: string) {
  const plugin = nativePlugin<AlipayPlugin>('Alipay')
  if (!plugin) throw new PaymentFailure('当前版本不支持支付宝支付')
  const { resultStatus, memo } = await plugin.pay({ orderInfo })
  const status = Number(resultStatus)
  if (status !== PAID) throw new PaymentFailure(status === LEFT ? CANCELLED : memo || '支付失败', status)
}

interface ChatPlugin {
  sendPaymentRequest(
    order: Record<'partnerId' | 'prepayId' | 'nonceStr' | 'timeStamp' | 'package' | 'sign', string>,
  ): Promise<void>
}

async function payInChat(order: ChatOrder) {
  const plugin = nativePlugin<ChatPlugin>('CapacitorWechat')
  if (!plugin) throw new PaymentFailure('当前版本不支持微信支付')
  // Servers write the fields in several ways: "nonceStr", "noncestr".
  const fields = new Map(Object.entries(order).map(([name, value]) => [name.toLowerCase(), String(value)]))
  const field = (...names: string[]) => names.map((name) => fields.get(name)).find(Boolean) ?? ''
  try {
    await plugin.sendPaymentRequest({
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
