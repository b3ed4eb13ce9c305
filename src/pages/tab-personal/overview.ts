import { computed, ref } from 'vue'
import { erpOpenIdBind, userInfoGet } from '@/api/account'
import { getRecommendCoupon } from '@/api/coupons'
import { getRoll } from '@/api/favourites'
import { orderCountAll } from '@/api/orders'
import { succeeded } from '@/api/parts'
import { getPaypayCode } from '@/api/pay-code'
import { getHomePop } from '@/api/pop-ups'
import type { ApiResult } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { shoppingCartCount } from '@/app/cart-badge'
import { scheduleLoad } from '@/composables/load-on'
import { useLoader } from '@/composables/loader'
import { getUserInfo, type UserInfo } from '@/store/user'
import { isUserLogin } from '@/utils/login'
import { useWallet } from './wallet'

const useRecord = <Data>(fetchData: () => Promise<ApiResult<Data | null>>) =>
  useLoader(() => unwrap(fetchData()), { loadOn: 'demand' })

/** All that the tab shows of the user. It is loaded whenever the tab shows; after a failure the last value stays. */
export function useOverview() {
  const user = useRecord(userInfoGet)
  const orderCounts = useRecord(orderCountAll)
  // For a user without cards, the server may send no record.
  const giftCards = useLoader(async () => (await unwrap(getPaypayCode())) ?? {}, { loadOn: 'demand' })
  const wallet = useWallet()
  const rollList = useRecord(getRoll)
  // There may be none, which stays known while the server is asked again.
  const recommendCoupon = useLoader(
    async () => ({ best: (await unwrap(getRecommendCoupon())) ?? undefined }),
    { loadOn: 'demand' },
  )
  // "No rain now" may come as one of the refusals that show nothing.
  const redPacketInfo = useLoader(
    async () => {
      const response = await getHomePop()
      return succeeded(response) ? response.data : undefined
    },
    { loadOn: 'demand' },
  )

  const isInitPage = ref(false)
  // The stored record stands in until the response, so that the header and the member card don't jump in.
  const stored = isUserLogin() ? getUserInfo() : undefined
  const userInfo = computed<UserInfo>(() => user.data ?? stored ?? {})

  function load() {
    isInitPage.value = true
    void shoppingCartCount()
    for (const each of [user, orderCounts, giftCards, wallet]) void each.reload()
    if (!isUserLogin()) return
    void erpOpenIdBind()
    for (const each of [rollList, recommendCoupon, redPacketInfo]) void each.reload()
  }
  scheduleLoad(load, { loadOn: 'show' })

  return { userInfo, orderCounts, giftCards, wallet, rollList, recommendCoupon, redPacketInfo, isInitPage }
}
