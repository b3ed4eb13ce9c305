import { onScopeDispose } from 'vue'
import { querySign } from '@/api/one-code-pay'
import { unwrap } from '@/api/request'
import { useLoader } from '@/composables/loader'
import { usePayNotices } from '@/composables/pay-notices'
import { navigateTo, onHide, onShow } from '@/platform/pages'
import { writeStorage } from '@/platform/storage'
import { isOn } from '@/utils/values'

/** When the page shows again, a sign-up that was just made may take the bank this long (ms) to report. */
const QUERY_DELAYS = [0, 1000, 2000]

/** The sign state of one-code pay. While it is signed and the page shows, it listens for a payment at a till. */
export function useOneCodePay() {
  const payInfo = useLoader(() => unwrap(querySign()), { loadOn: 'demand' })
  const notices = usePayNotices('UNIONPAY', showPayment, 0)

  function showPayment(content: string) {
    writeStorage('qrPayNotifyContent', content)
    navigateTo('/pages/qrcodepay/success/index')
  }

  async function loadSignState() {
    await payInfo.reload()
    if (isOn(payInfo.data?.signStatus)) notices.start()
    else notices.stop()
  }

  let isCovered = false
  let timers: ReturnType<typeof setTimeout>[] = []
  const stopQueries = () => timers.forEach(clearTimeout)

  onShow(() => {
    if (isCovered) timers = QUERY_DELAYS.map((delay) => setTimeout(loadSignState, delay))
    isCovered = false
  })
  onHide(() => {
    isCovered = true
    stopQueries()
  })
  onScopeDispose(stopQueries)

  return { payInfo, loadSignState }
}
