import { senTrack } from '@/analytics/track'
import type { ApiResult } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { setPushAlias } from '@/app/push'
import { signInCount, startSession } from '@/app/session'
import { manifest } from '@/config/manifest'
import { getCurrentPages, isPage, reLaunch, replacePage, topPage, type Page } from '@/platform/pages'
import { readStorage, removeStorage } from '@/platform/storage'
import { globalData } from '@/store/global-data'
import type { UserInfo } from '@/store/user'
import { LOGIN_PAGE } from '@/utils/login'

/** Through which campaign or shop a new customer came; kept until he has signed in or registered with it. */
export const heldChannel = () => readStorage('newUser') || undefined
export const dropHeldChannel = () => removeStorage('newUser')

const OWN_CHANNEL = 'QINGHE'

/** The channel that signing in by code registers a new customer under; the most particular one counts. */
export const channelOf = (fromChannel?: string) =>
  heldChannel() || globalData.sf || readStorage('cabinetGroup') || fromChannel || OWN_CHANNEL

export const ADDRESS_FORM = '/pages/user/user-address/form/index'

const HOME = `/${manifest.entryPage}`

export type SignInWay = '验证码' | '密码登录' | 'app一键登录'

/** Asks the server to sign a user in. When another has signed in before its response comes, there is nobody to name. */
export async function askToSignIn(call: Promise<ApiResult<UserInfo | null>>) {
  const before = signInCount()
  const user = await unwrap(call)
  return before === signInCount() ? user : null
}

interface SignIn {
  way: SignInWay
  /** The login page that he has signed in on. */
  page: Page
  /** Where that one leads. */
  returnTo?: string
}

/**
 * Every way of signing in ends here: starts the session and opens the page that asked for it, unless the user has left
 * the login page meanwhile. A response without a user does nothing.
 */
export function completeSignIn(user: UserInfo | null, { way, page, returnTo }: SignIn) {
  if (!user?.thirdSession) return
  startSession(user)
  setPushAlias(user.id)
  if (Number(user.erpCid) > 0) {
    senTrack('RegisterLoginSucceed', { login_method: way, is_register: false })
  }

  // Where the URL names no page of the app, he starts at home.
  function nextOf(loginPage: Page) {
    const url = loginPage === page ? returnTo : loginPage.options.reUrl
    return url && isPage(url) ? url : HOME
  }
  // A link may have opened a login page over another. Both have done their part.
  const loginPages = getCurrentPages().filter(({ route }) => route === LOGIN_PAGE)
  const onTop = loginPages.find((loginPage) => loginPage === topPage.value)
  if (onTop) reLaunch(nextOf(onTop))
  else for (const loginPage of loginPages) replacePage(loginPage, nextOf(loginPage))
}
