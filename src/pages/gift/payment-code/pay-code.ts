import { ref, shallowRef } from 'vue'
import { attempt } from '@/api/errors'
import { getOnePaypayCode, getPaypayCode } from '@/api/pay-code'
import type { PayCodeInfo } from '@/api/records/gift-card'
import { unwrap } from '@/api/request'
import { useLatest } from '@/composables/latest'
import { usePayNotices } from '@/composables/pay-notices'
import { navigateTo } from '@/platform/pages'
import { writeStorage } from '@/platform/storage'
import { STORED_NOTICE } from '../pay-notices'

/** The pay code of one card or of all. A payment with it opens the result page. */
export function usePayCode(cardNo?: string) {
  /** The last response. Its balance stays while the next code loads. */
  const info = shallowRef<PayCodeInfo>()
  const code = ref<string>()
  const isLoading = ref(true)
  const begin = useLatest()

  const notices = usePayNotices('GIFTCARD', (content) => {
    writeStorage(STORED_NOTICE, content)
    navigateTo('/pages/gift/success/index')
  })

  async function refresh() {
    const isLatest = begin()
    // Whether or not a new code comes, the till may have scanned the last one. So the page waits for its payment.
    if (info.value?.orcode) notices.start()
    code.value = undefined
    isLoading.value = true
    const response = await attempt(unwrap(cardNo ? getOnePaypayCode(cardNo) : getPaypayCode()))
    if (!isLatest()) return
    isLoading.value = false
    if (response !== undefined) info.value = response ?? {}
    code.value = response?.orcode
    if (code.value) notices.start()
  }

  return { info, code, isLoading, refresh }
}
