import { senLogin } from '@/analytics/track'
import { userInfoGet } from '@/api/account'
import { ReportedError } from '@/api/errors'
import { succeeded } from '@/api/parts'
import { loginHooks } from '@/api/request'
import { hideLoading, showLoading, tell } from '@/platform/dialogs'
import { onAppShow } from '@/platform/launch'
import { reloadApp, reloadPage, topPage } from '@/platform/pages'
import { onChangedElsewhere } from '@/platform/storage'
import { shieldTaps } from '@/platform/taps'
import { globalData } from '@/store/global-data'
import { currentOwner, expiredOwner } from '@/store/kept'
import { removeSharerUserCode } from '@/store/sharer'
import { updateData } from '@/store/store'
import {
  getToken,
  getUserInfo,
  removeToken,
  saveGuest,
  saveToken,
  saveUser,
  type UserInfo,
} from '@/store/user'
import { forgetOtherUsers, forgetUserRecords } from '@/store/user-records'
import { isMiniPg, isWeiXinBrowser } from '@/utils/login'
import { shoppingCartCount } from './cart-badge'
import { afterLaunchLink } from './launch-link'
import { backLoginPage, noteStarter } from './login-page'
import { resumePayments } from './payments/open-payments'
import { setTabBar } from './theme'

export enum UserState {
  None = -1,
  Guest = 0,
  Member = 1,
  /** Signed in, but without a member id: only signing in again can give one. */
  NoMember = 2,
}

export function isUser(): UserState {
  const user = getUserInfo()
  if (!user) return UserState.None
  if (!user.id) return UserState.Guest
  return user.erpCid ? UserState.Member : UserState.NoMember
}

async function askToSignInAgain() {
  const confirmed = await tell('登录失效，请重新登录')
  if (confirmed) backLoginPage()
}

/** Whether a member is signed in. Anyone else is sent to the login page; `force` skips the dialog before it. */
export function isLogin(force = false): boolean {
  const state = isUser()
  if (state === UserState.Member) return true
  if (state === UserState.NoMember && !force) void askToSignInAgain()
  else backLoginPage()
  return false
}

const LOOK_AGAIN = 100

/**
 * Waits until the login state is known. Resolves for a member; a guest is sent to the login page and the promise
 * never settles.
 */
export function loopUser(): Promise<void> {
  void showLoading('加载中')
  return new Promise((resolve, reject) => {
    const timer = setInterval(() => {
      const state = isUser()
      if (state === UserState.None) return
      clearInterval(timer)
      void hideLoading()
      if (state === UserState.Member) resolve()
      else if (state === UserState.Guest) backLoginPage()
      else {
        void askToSignInAgain()
        reject()
      }
    }, LOOK_AGAIN)
  })
}

let signIns = 0

/**
 * How many sign-ins there have been since the app started. A response that may come after another one reads it before
 * and after; the token may also change because it has run out.
 */
export const signInCount = () => signIns

/** Called by every way of signing in. */
export function startSession(user: UserInfo) {
  signIns++
  keepSession(user)
}

/** The member whose data the open pages may show; empty while there was none. */
let shownOwner = ''

/** Longer than any reload takes, in ms. */
const FOR_GOOD = 1e9

/**
 * In a browser, another tab may have signed the user out, or somebody else in. What this tab shows and holds then belongs
 * to nobody here, so it starts anew. If the sign-in has only run out, the next request finds out.
 */
function followOtherTabs() {
  const owner = currentOwner()
  if (!shownOwner) shownOwner = owner
  else if (owner !== shownOwner && (owner || expiredOwner() !== shownOwner)) {
    // The old page stays until the new one has come, and a tap on it would act for whoever is signed in now.
    shieldTaps(FOR_GOOD)
    reloadApp()
  }
}

/** Stores the user's record and token, and updates the app. */
function keepSession(user: UserInfo) {
  forgetOtherUsers(user)
  senLogin(user)
  saveToken(user.thirdSession!)
  saveUser(user)
  shownOwner = currentOwner()
  updateData({ isSession: true, isLogin: true })
  // If the new sign-in expires at once, the login page must open again.
  globalData.logining = false
  globalData.logining2 = false
  void shoppingCartCount()
  void resumePayments()
}

/** Makes the user a guest, and removes everything that belongs to the last user. */
export function endSession({ expired = false } = {}) {
  forgetUserRecords({ expired })
  removeToken()
  saveGuest()
  if (!expired) {
    shownOwner = ''
    // Nobody has brought the next user, neither by a link nor by a bargain.
    removeSharerUserCode()
    if (globalData.sf?.startsWith('bargainUserId:')) globalData.sf = ''
  }
  updateData({ isSession: false, isLogin: false })
  void shoppingCartCount()
}

/** The token that the running silent login was sent with. */
let renewedToken: string | undefined

/** Renews the user's record and token from the server; calls made while one runs share its outcome. */
export function doLogin(): Promise<'success'> {
  const token = getToken()
  if (globalData.loginPromise && renewedToken === token) return globalData.loginPromise
  renewedToken = token
  const renewal = renewSession(token).finally(() => {
    if (globalData.loginPromise === renewal) globalData.loginPromise = null
  })
  return (globalData.loginPromise = renewal)
}

async function renewSession(token: string) {
  void showLoading('登录中')
  const response = await userInfoGet()
  // Somebody has signed out or in meanwhile.
  if (token !== getToken()) throw new ReportedError('登录已变更')
  if (!succeeded(response) || !response.data?.thirdSession) throw new Error('登录失败')
  keepSession(response.data)
  return 'success' as const
}

/** Inside WeChat the user is signed in silently, because WeChat knows who they are. */
const inChatHost = () => isMiniPg() || (Boolean(globalData.appId) && isWeiXinBrowser())

/** Runs before the first load of every page. */
export async function initPage(withoutLogin = false): Promise<'success'> {
  setTabBar()
  if (inChatHost() && !withoutLogin && !getToken()) await doLogin()
  return 'success'
}

const GUARD = 2000

/** Several calls fail together when a sign-in runs out; only the first acts on it. */
function once(guard: 'logining' | 'logining2', act: () => void) {
  if (globalData[guard]) return
  globalData[guard] = true
  setTimeout(() => (globalData[guard] = false), GUARD)
  act()
}

/** The response may come before the first page is open. The login page waits for that, to return there afterwards. */
const openLoginPage = () => afterLaunchLink(backLoginPage)

function signInAgain() {
  if (!inChatHost()) {
    endSession({ expired: true })
    openLoginPage()
    return
  }
  removeToken()
  doLogin().then(
    () => topPage.value && reloadPage(topPage.value),
    () => {}, // The request has shown its dialog.
  )
}

export function watchLogin() {
  shownOwner = currentOwner()
  noteStarter()
  onChangedElsewhere('user_info', followOtherTabs)
  // WebKit tells nothing to a page that it keeps for the back button, and shows it as it was.
  onAppShow(followOtherTabs)
  // Going back ends a reload that is on its way, and so does the login page when it opens.
  globalThis.addEventListener?.('popstate', followOtherTabs)
  loginHooks.expired = () => once('logining', signInAgain)
  loginHooks.needed = () => once('logining2', openLoginPage)
}
