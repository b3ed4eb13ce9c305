import { onScopeDispose } from 'vue'
import { onHide, onShow } from '@/platform/pages'

/** Milliseconds until each question: the bank may take a moment to report what the user has just done there. */
const DELAYS = [0, 1000, 2000]

/** When the user returns to this page, asks the server several times for the new state. */
export function onReturnFromBank(ask: () => unknown) {
  let isCovered = false
  let timers: ReturnType<typeof setTimeout>[] = []
  const stop = () => timers.forEach(clearTimeout)

  onShow(() => {
    if (isCovered) timers = DELAYS.map((delay) => setTimeout(ask, delay))
    isCovered = false
  })
  onHide(() => {
    isCovered = true
    stop()
  })
  onScopeDispose(stop)
}
