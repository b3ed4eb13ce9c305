import { watch } from 'vue'
import { showToast } from '@/platform/dialogs'
import { hasOverlay, replacePage, topPage, withQuery, type Page } from '@/platform/pages'
import { sentStep } from '@/store/steps'
import type { Target } from '@/store/targets'
import { getUserInfo, isAnother } from '@/store/user'
import { isUserLogin, LOGIN_PAGE, loginUrl } from '@/utils/login'

/**
 * Handles a sign-in that expires while the payment app is in front. The login page then replaces the page on which the
 * user pays, before or after the payment ends. Call the returned function when they have paid: after signing in they
 * get to `next`, not back to a page that offers the same again, and `tells` says whether to tell them that they have
 * paid.
 */
export function followOverLogin(page: Page, targets: Target[]) {
  const user = getUserInfo()?.id
  let loginPage: Page | undefined
  let paid: { next?: string; tells: boolean } | undefined

  function leadOn() {
    if (!loginPage || !paid) return
    // If the store has confirmed the payment already, the page itself has told the user.
    paid.tells &&= targets.some(sentStep)
    // The result is nobody else's, so another member gets home.
    if (paid.next) replacePage(loginPage, withQuery(loginUrl(paid.next), { returnOf: user }))
  }

  /** The store has confirmed the payment, and the user has closed the dialog that said so: the page goes on selling. */
  const isOver = () => paid !== undefined && !targets.some(sentStep) && !hasOverlay()

  const stop = watch(topPage, (top) => {
    if (top === page) return
    if (!loginPage) {
      if (top?.route !== LOGIN_PAGE || isOver()) return stop()
      loginPage = top
      return leadOn()
    }
    // The user may look around as a guest before signing in.
    if (!isUserLogin()) return
    stop()
    if (paid?.tells && !isAnother(user)) void showToast('支付成功', { icon: 'success' })
  })

  return (next: string | undefined, { tells }: { tells: boolean }) => {
    paid = { next, tells }
    leadOn()
  }
}
