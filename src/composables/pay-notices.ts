import { onScopeDispose } from 'vue'
import { pollPayNotice, type PayNotice } from '@/api/payment-listener'
import { onHide, onShow } from '@/platform/pages'

const PAUSE = 1000

interface Options {
  /** Milliseconds before each poll. After a poll that broke off, it is always a second. */
  pause?: number
  /** After any response but a payment or "nothing yet", stop polling until the page shows again. */
  endsOnOtherAnswer?: boolean
}

/**
 * Listens for one kind of payments at a till: one poll at a time, and only while the page shows. If the connection
 * breaks off, it tries again, as the member may be standing at the till.
 */
export function usePayNotices(
  kind: PayNotice['notifyType'],
  onNotice: (content: string) => void,
  { pause = PAUSE, endsOnOtherAnswer = false }: Options = {},
) {
  let isShown = false
  let hasEnded = false
  let timer: ReturnType<typeof setTimeout> | undefined
  let outstanding: AbortController | undefined

  /** A running poll is not aborted, because that could lose a notice. */
  function pollAfter(milliseconds: number) {
    if (!isShown || hasEnded || outstanding) return
    clearTimeout(timer)
    timer = setTimeout(poll, milliseconds)
  }

  async function poll() {
    outstanding = new AbortController()
    const sentAt = performance.now()
    const result = await pollPayNotice(outstanding.signal)
    if (result.status === 'aborted') return
    outstanding = undefined
    const isNotice = result.status === 'notice' && result.notice.notifyType === kind
    if (isNotice) onNotice(result.notice.notifyContent)
    hasEnded = endsOnOtherAnswer && !isNotice && (result.status === 'notice' || result.status === 'refused')
    // A server in trouble may answer at once. Polls that follow without a pause would then keep it down.
    pollAfter(result.status === 'idle' ? Math.max(pause, sentAt + PAUSE - performance.now()) : PAUSE)
  }

  function stop() {
    clearTimeout(timer)
    outstanding?.abort()
    outstanding = undefined
  }

  function hide() {
    isShown = false
    hasEnded = false
    stop()
  }

  onShow(() => (isShown = true))
  onHide(hide)
  onScopeDispose(hide)

  return { start: () => pollAfter(pause), stop }
}
