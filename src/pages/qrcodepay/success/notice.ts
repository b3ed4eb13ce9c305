import { readStorage, writeStorage } from '@/platform/storage'
import { difference, hasAmount, type Money } from '@/utils/money'
import { parseJson } from '@/utils/values'

const STORED_NOTICE = 'qrPayNotifyContent'

/** A payment at a till. Its amounts are in cents. */
interface Notice {
  txnAmt?: Money
  discountAmount?: Money
  orderId?: string | number
  createTime?: string
}

const CENTS = 100
const yuan = (cents: Money) => (Number(cents) / CENTS).toFixed(2)

/** The payment of a notice in yuan; undefined when it holds none. */
export function readNotice(content: unknown) {
  const notice = parseJson<Notice>(content)
  if (!notice || !hasAmount(notice.txnAmt)) return undefined
  const { txnAmt, discountAmount, orderId, createTime } = notice
  const isReduced = Number(discountAmount) > 0
  return {
    paid: yuan(isReduced ? difference(txnAmt, discountAmount) : txnAmt),
    /** Only of a reduced payment. */
    full: isReduced ? yuan(txnAmt) : undefined,
    discount: isReduced ? yuan(discountAmount) : undefined,
    orderId,
    createTime,
  }
}

/** Takes the notice that the member-code page has stored: each is shown once. */
export function takeNotice() {
  const content = readStorage(STORED_NOTICE)
  if (content !== undefined) writeStorage(STORED_NOTICE, null)
  return readNotice(content)
}
