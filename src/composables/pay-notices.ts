import { onScopeDispose } from 'vue'
import { pollPayNotice, type PayNotice } from '@/api/payment-listener'
import { onHide, onShow } from '@/platform/pages'

const PAUSE = 1000

interface Options {
  /** Milliseconds before each poll. After one that broke off it is always a second. */
  pause?: number
  /** An answer that is neither such a notice nor "nothing yet" ends the listening until the page shows again. */
  endsOnOtherAnswer?: boolean
}

/**
 * Listens for payments at a till of one kind: one poll at a time, and only while the page shows. A line that breaks off
 * while the member stands there is tried again.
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

  /** An outstanding request goes on: aborting it could lose a notice. */
  function pollAfter(milliseconds: number) {
    if (!isShown || hasEnded || outstanding) return
    clearTimeout(timer)
    timer = setTimeout(poll, milliseconds)
  }

  async function poll() {
    outstanding = new AbortController()
    const result = await pollPayNotice(outstanding.signal)
    if (result.status === 'aborted') return
    outstanding = undefined
    const isNotice = result.status === 'notice' && result.notice.notifyType === kind
    if (isNotice) onNotice(result.notice.notifyContent)
    hasEnded = endsOnOtherAnswer && !isNotice && (result.status === 'notice' || result.status === 'refused')
    pollAfter(result.status === 'idle' ? pause : PAUSE)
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
