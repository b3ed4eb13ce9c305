import { myGiftCardList } from '@/api/gift-cards'
import { unwrap } from '@/api/request'
import { backLoginPage } from '@/app/login-page'
import { toPage } from '@/app/navigate'
import { loadPaySettings, openPayCode } from '@/app/payments/pay-password'
import { useLoader } from '@/composables/loader'
import { useNavigation } from '@/composables/navigation'
import { useSubmit } from '@/composables/submit'
import { showToast } from '@/platform/dialogs'
import { isUserLogin } from '@/utils/login'

/** The user's gift cards of one counter. For a guest nothing is requested, as the response would ask for a sign-in. */
export function useCounterCards(counter: () => string | undefined) {
  const { isOnTop } = useNavigation()
  const mayAsk = () => Boolean(counter()) && isUserLogin()

  const cards = useLoader(
    () => (mayAsk() ? unwrap(myGiftCardList({ cabinetGroup: counter() })) : undefined),
    {
      loadOn: 'show',
      restartOn: counter,
    },
  )
  const settings = useLoader(() => (mayAsk() ? loadPaySettings() : undefined), { restartOn: counter })

  const { submit: buy } = useSubmit(async () => {
    if (!isUserLogin()) return backLoginPage()
    // They may have failed to load, or the user has signed in since. A second failure has its own dialog.
    const found = settings.data ?? (await settings.reload())
    if (!found || !isOnTop()) return
    if (found.shopId) toPage('/pages/shop/shop-detail/index', { query: { id: found.shopId } })
    else void showToast('礼品卡店铺不存在！')
  })

  const pay = () => (isUserLogin() ? openPayCode() : backLoginPage())

  return { cards, buy, pay }
}
