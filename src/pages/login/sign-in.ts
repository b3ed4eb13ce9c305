import { senTrack } from '@/analytics/track'
import type { ApiResult } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { setPushAlias } from '@/app/push-alias'
import { signInCount, startSession } from '@/app/session'
import { manifest } from '@/config/manifest'
import { getCurrentPages, isPage, reLaunch, replacePage, topPage, type Page } from '@/platform/pages'
import { readStorage, removeStorage } from '@/platform/storage'
import { globalData } from '@/store/global-data'
import type { UserInfo } from '@/store/user'
import { LOGIN_PAGE } from '@/utils/login'

/** The campaign or shop that has brought a new customer; kept until they have signed in or registered with it. */
export const heldChannel = () => readStorage('newUser') || undefined
export const dropHeldChannel = () => removeStorage('newUser')

/** The way back to the page that has asked for the sign-in. The forms for accounts and passwords keep it. */
export const wayBackOf = ({ options: { reUrl, returnOf } }: Page) => ({ reUrl, returnOf })

const OWN_CHANNEL = 'QINGHE'

/** The channel under which a new customer is registered: the most specific one that is known. */
export const channelOf = (fromChannel?: string) =>
  heldChannel() || globalData.sf || readStorage('cabinetGroup') || fromChannel || OWN_CHANNEL

export const ADDRESS_FORM = '/pages/user/user-address/form/index'
/** The form's `nGo` when a campaign for new customers has led there. */
export const NEW_CUSTOMER = 2

const HOME = `/${manifest.entryPage}`

export type SignInWay = '验证码' | '密码登录' | 'app一键登录'

/** Sends a sign-in request. Resolves with null if another user has signed in before the response. */
export async function askToSignIn(call: Promise<ApiResult<UserInfo | null>>) {
  const before = signInCount()
  const user = await unwrap(call)
  return before === signInCount() ? user : null
}

interface SignIn {
  way: SignInWay
  /** The login page that the user has signed in on. */
  page: Page
  /** The URL that opens after the sign-in. */
  returnTo?: string
}

/**
 * Called by every way of signing in. It starts the session and opens the page that asked for it, unless the user has
 * left the login page meanwhile. A response without a user does nothing.
 */
export function completeSignIn(user: UserInfo | null, { way, page, returnTo }: SignIn) {
  if (!user?.thirdSession) return
  startSession(user)
  setPushAlias(user.id)
  if (Number(user.erpCid) > 0) {
    senTrack('RegisterLoginSucceed', { login_method: way, is_register: false })
  }

  // If the URL is none of the app's pages, the home tab opens.
  function nextOf(loginPage: Page) {
    const { reUrl, returnOf } = loginPage.options
    const url = loginPage === page ? returnTo : reUrl
    const isOthers = returnOf !== undefined && returnOf !== String(user!.id)
    return url && isPage(url) && !isOthers ? url : HOME
  }
  // A link may have opened a second login page above the first. Neither is needed any more.
  const loginPages = getCurrentPages().filter(({ route }) => route === LOGIN_PAGE)
  const onTop = loginPages.find((loginPage) => loginPage === topPage.value)
  if (onTop) reLaunch(nextOf(onTop), { isReopened: true })
  else for (const loginPage of loginPages) replacePage(loginPage, nextOf(loginPage), { isReopened: true })
}
