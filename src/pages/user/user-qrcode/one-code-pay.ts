import type { SignState } from '@/api/one-code-pay'
import { useLoader } from '@/composables/loader'
import { usePayNotices } from '@/composables/pay-notices'
import { onReturnFromBank } from '@/composables/return-from-bank'
import { navigateTo } from '@/platform/pages'
import { writeStorage } from '@/platform/storage'
import { isOn } from '@/utils/values'

/** The sign state of one-code pay. While it is signed and the page shows, it listens for a payment at a till. */
export function useOneCodePay(ask: () => Promise<SignState | null>, onPaid: () => unknown) {
  const payInfo = useLoader(ask, { loadOn: 'demand' })
  const notices = usePayNotices('UNIONPAY', showPayment, { pause: 0, endsOnOtherAnswer: true })

  function showPayment(content: string) {
    onPaid()
    writeStorage('qrPayNotifyContent', content)
    navigateTo('/pages/qrcodepay/success/index')
  }

  /** Unknown after a failure, it counts as signed: the code is on screen, and a till may take a payment with it. */
  const mayBePaid = () => isOn(payInfo.data?.signStatus) || payInfo.state === 'failed'

  async function loadSignState() {
    // A bad line may hold the response up for a minute, in which the till has long been paid.
    if (mayBePaid()) notices.start()
    await payInfo.reload()
    if (mayBePaid()) notices.start()
    // While a later question is on its way, nothing new is known.
    else if (payInfo.state !== 'loading') notices.stop()
  }

  onReturnFromBank(loadSignState)

  return { payInfo, loadSignState }
}
