import { onScopeDispose } from 'vue'
import { onHide, onShow } from '@/platform/pages'

/** What was just done on the bank's page may take it this long (ms) to report. */
const DELAYS = [0, 1000, 2000]

/** Asks how things stand whenever this page shows again, several times. */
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
