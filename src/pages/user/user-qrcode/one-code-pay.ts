import { onScopeDispose } from 'vue'
import { querySign } from '@/api/one-code-pay'
import { pollPayNotice } from '@/api/payment-listener'
import { unwrap } from '@/api/request'
import { useLoader } from '@/composables/loader'
import { navigateTo, onHide, onShow } from '@/platform/pages'
import { writeStorage } from '@/platform/storage'
import { isOn } from '@/utils/values'

/** When the page shows again, a sign-up that was just made may take the bank this long (ms) to report. */
const QUERY_DELAYS = [0, 1000, 2000]

/** The sign state of one-code pay. While it is signed and the page shows, it listens for a payment at a till. */
export function useOneCodePay() {
  const payInfo = useLoader(() => unwrap(querySign()), { loadOn: 'demand' })

  let isHidden = false
  /** Stays set after an unexpected response, so that nothing polls again until the page shows again. */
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

    let result = await pollPayNotice(signal)
    while (result.status === 'idle') result = await pollPayNotice(signal)
    if (result.status !== 'notice' || result.notice.notifyType !== 'UNIONPAY') return

    poll = undefined
    writeStorage('qrPayNotifyContent', result.notice.notifyContent)
    navigateTo('/pages/qrcodepay/success/index')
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
