import { showModal, showToast } from '@/platform/dialogs'
import type { PaymentFailure, PaymentSheetOrder } from '@/platform/payment'
import { ALIPAY } from './ways'

/** The backend's payment data in the form that the provider's sheet takes. */
export function sheetOrderOf(way: number, payData: string): PaymentSheetOrder {
  if (way === ALIPAY) return { provider: 'alipay', orderInfo: payData }
  const order = JSON.parse(payData) as { partnerId: string; prepayId: string }
  return { provider: 'wxpay', orderInfo: { ...order, partnerid: order.partnerId, prepayid: order.prepayId } }
}

/** A failure with this code shows no dialog, like a cancelled payment. */
const SILENT = -100

/** Whether the failure has no reason that a user should read. */
const isSilent = ({ kind, errMsg, code }: PaymentFailure) =>
  kind === 'cancelled' || !errMsg || code === SILENT

/**
 * What a toast says of a failed payment. Where this browser or phone can't pay at all, the user must learn it. Some
 * plug-ins give their reasons in English.
 */
export const failureWords = (failure: PaymentFailure) =>
  isSilent(failure) || !/\p{Script=Han}/u.test(failure.errMsg) ? '支付失败' : failure.errMsg

/**
 * Shows why a payment has failed. An uncertain payment may still succeed, so it is not called failed. Users who came
 * back without a result mostly know what they did, so a toast is enough.
 */
export async function reportFailure(failure: PaymentFailure) {
  if (isSilent(failure)) return
  const isUncertain = failure.kind === 'uncertain'
  if (isUncertain && !failure.code) return void showToast(failure.errMsg)
  const title = isUncertain ? '提示' : '支付未成功'
  await showModal({ title, content: failure.errMsg, showCancel: false })
}
