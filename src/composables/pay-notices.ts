import { onScopeDispose } from 'vue'
import { pollPayNotice, type PayNotice } from '@/api/payment-listener'
import { onHide, onShow } from '@/platform/pages'

const PAUSE = 1000

/**
 * Listens for payments at a till of one kind: one poll at a time, and only while the page shows. A line that breaks off
 * while the member stands there is tried again.
 */
export function usePayNotices(
  kind: PayNotice['notifyType'],
  onNotice: (content: string) => void,
  /** Milliseconds before each poll. After one that broke off it is always a second. */
  pause = PAUSE,
) {
  let isShown = false
  let timer: ReturnType<typeof setTimeout> | undefined
  let outstanding: AbortController | undefined

  /** An outstanding request goes on: aborting it could lose a notice. */
  function pollAfter(milliseconds: number) {
    if (!isShown || outstanding) return
    clearTimeout(timer)
    timer = setTimeout(poll, milliseconds)
  }

  async function poll() {
    outstanding = new AbortController()
    const result = await pollPayNotice(outstanding.signal)
    if (result.status === 'aborted') return
    outstanding = undefined
    if (result.status === 'notice' && result.notice.notifyType === kind) onNotice(result.notice.notifyContent)
    pollAfter(result.status === 'idle' ? pause : PAUSE)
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

  return { start: () => pollAfter(pause), stop }
}
