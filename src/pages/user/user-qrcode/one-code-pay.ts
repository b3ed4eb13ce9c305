import { querySign } from '@/api/one-code-pay'
import { unwrap } from '@/api/request'
import { useLoader } from '@/composables/loader'
import { usePayNotices } from '@/composables/pay-notices'
import { onReturnFromBank } from '@/composables/return-from-bank'
import { navigateTo } from '@/platform/pages'
import { writeStorage } from '@/platform/storage'
import { isOn } from '@/utils/values'

/** The sign state of one-code pay. While it is signed and the page shows, it listens for a payment at a till. */
export function useOneCodePay() {
  const payInfo = useLoader(() => unwrap(querySign()), { loadOn: 'demand' })
  const notices = usePayNotices('UNIONPAY', showPayment, { pause: 0, endsOnOtherAnswer: true })

  function showPayment(content: string) {
    writeStorage('qrPayNotifyContent', content)
    navigateTo('/pages/qrcodepay/success/index')
  }

  async function loadSignState() {
    await payInfo.reload()
    if (isOn(payInfo.data?.signStatus)) notices.start()
    else notices.stop()
  }

  onReturnFromBank(loadSignState)

  return { payInfo, loadSignState }
}
