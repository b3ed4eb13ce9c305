import type { GiftPayment } from '@/api/records/gift-card'
import { parseJson } from '@/utils/values'

/** The storage key under which the code page hands a notice to the result page. */
export const STORED_NOTICE = 'giftPayNotifyContent'

/** The payment in a notice's text; undefined when it holds none. */
export function readPayment(content: unknown) {
  const payment = parseJson<GiftPayment>(content)
  return payment?.amount || payment?.orderId || payment?.trans ? payment : undefined
}
