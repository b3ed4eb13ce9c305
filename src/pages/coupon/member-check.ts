import { reactive } from 'vue'
import { doLogin, isUser, UserState } from '@/app/session'
import { useNavigation } from '@/composables/navigation'
import { tell } from '@/platform/dialogs'
import { navigateTo, pageUrl } from '@/platform/pages'

/**
 * For pages that are opened by links. Unlike `isLogin`, it opens the login page above the current one, so that a guest
 * can come back without signing in. `isRefused` is true then, and the page can offer the sign-in again.
 */
export function useMemberCheck(returnUrl: () => string) {
  const { isOnTop } = useNavigation()
  const member = reactive({ isRefused: false, check })

  async function check() {
    const isMember = await (isUser() === UserState.NoMember ? renewLogin() : checkUser())
    member.isRefused = !isMember
    return isMember
  }

  function checkUser() {
    if (isUser() === UserState.Member) return true
    if (isOnTop()) navigateTo(pageUrl('/pages/login/index', { reUrl: returnUrl() }))
    return false
  }

  async function renewLogin() {
    const isRenewed = await doLogin().then(Boolean, () => false)
    if (isRenewed && isUser() !== UserState.Member) await tell('登录错误')
    return isRenewed && checkUser()
  }

  return member
}
