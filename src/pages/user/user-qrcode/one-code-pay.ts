import { onScopeDispose } from 'vue'
import { querySign } from '@/api/one-code-pay'
import { pollPayNotice } from '@/api/payment-listener'
import { unwrap } from '@/api/request'
import { useDelay } from '@/composables/delay'
import { useLoader } from '@/composables/loader'
import { navigateTo, onHide, onShow } from '@/platform/pages'
import { writeStorage } from '@/platform/storage'
import { isOn } from '@/utils/values'

/** When the page shows again, a sign-up that was just made may take the bank this long (ms) to report. */
const QUERY_DELAYS = [0, 1000, 2000]

/** Between a poll that broke off and the next (ms). */
const PAUSE = 3000

/** The sign state of one-code pay. While it is signed and the page shows, it listens for a payment at a till. */
export function useOneCodePay() {
  const payInfo = useLoader(() => unwrap(querySign()), { loadOn: 'demand' })

  const wait = useDelay()
  let isHidden = false
  let poll: AbortController | undefined
  let timers: ReturnType<typeof setTimeout>[] = []

  function abortPoll() {
    poll?.abort()
    poll = undefined
  }

  async function longLink() {
    if (isHidden || !isOn(payInfo.data?.signStatus)) return abortPoll()
    if (poll) return
    const { signal } = (poll = new AbortController())

    while (!signal.aborted) {
      const result = await pollPayNotice(signal)
      if (result.status === 'notice' && result.notice.notifyType === 'UNIONPAY') {
        poll = undefined
        writeStorage('qrPayNotifyContent', result.notice.notifyContent)
        navigateTo('/pages/qrcodepay/success/index')
        return
      }
      // The member may stand at the till: a connection that broke off must not hide his payment.
      if (result.status !== 'idle') await wait(PAUSE)
    }
  }

  async function loadSignState() {
    await payInfo.reload()
    await longLink()
  }

  function stop() {
    isHidden = true
    abortPoll()
    timers.forEach(clearTimeout)
  }

  onShow(() => {
    if (isHidden) timers = QUERY_DELAYS.map((delay) => setTimeout(loadSignState, delay))
    isHidden = false
  })
  onHide(stop)
  onScopeDispose(stop)

  return { payInfo, loadSignState }
}
