import { onScopeDispose } from 'vue'
import { pollPayNotice } from '@/api/payment-listener'
import type { GiftPayment } from '@/api/records/gift-card'
import { onHide, onShow } from '@/platform/pages'
import { parseJson } from '@/utils/values'

/** The storage key under which the code page hands a notice to the result page. */
export const STORED_NOTICE = 'giftPayNotifyContent'

const PAUSE = 1000

/** The payment in a notice's text; undefined when it holds none. */
export function readPayment(content: unknown) {
  const payment = parseJson<GiftPayment>(content)
  return payment?.amount || payment?.orderId || payment?.trans ? payment : undefined
}

/** Listens for payments with the gift-card pay code: one poll at a time, and only while the page shows. */
export function usePayNotices(onNotice: (content: string) => void) {
  let isShown = false
  let timer: ReturnType<typeof setTimeout> | undefined
  let outstanding: AbortController | undefined

  /** An outstanding request goes on: aborting it could lose a notice. */
  function start() {
    if (!isShown || outstanding) return
    clearTimeout(timer)
    timer = setTimeout(poll, PAUSE)
  }

  async function poll() {
    outstanding = new AbortController()
    const result = await pollPayNotice(outstanding.signal)
    if (result.status === 'aborted') return
    outstanding = undefined
    if (result.status === 'notice' && result.notice.notifyType === 'GIFTCARD') {
      onNotice(result.notice.notifyContent)
    }
    start()
  }

  function stop() {
    clearTimeout(timer)
    outstanding?.abort()
    outstanding = undefined
  }

  function hide() {
    isShown = false
    stop()
  }

  onShow(() => (isShown = true))
  onHide(hide)
  onScopeDispose(hide)

  return { start, stop }
}
