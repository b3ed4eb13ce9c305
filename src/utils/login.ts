import { getCurrentPages, reLaunch, type Page } from '@/platform/pages'
import { isChatBrowser } from '@/platform/system'
import { getToken, getUserInfo } from '@/store/user'

export const LOGIN_PAGE = 'pages/login/index'

/** A user is signed in. A stored token alone does not say so: a guest holds one after signing out. */
export const isUserLogin = () => getToken() !== '' && Boolean(getUserInfo()?.id)

/** Where a sign-in returns to from a page, the latest first; see `returnAfterLogin`. */
export const loginReturnUrls = new WeakMap<Page, (() => string | undefined)[]>()

/** The login page, which leads to `returnUrl` afterwards. */
export const loginUrl = (returnUrl: string) => `/${LOGIN_PAGE}?reUrl=${encodeURIComponent(returnUrl)}`

/** Where the sign-in leads that each page has asked for. */
export const askedReturns = new WeakMap<Page, string>()

/** Sends the user to sign in, and back to the page on top afterwards. */
export function backLoginPage() {
  const page = getCurrentPages().at(-1)
  if (page?.route === LOGIN_PAGE) return
  const known = page && loginReturnUrls.get(page)?.map((url) => url())
  const returnUrl = known?.find((url) => url !== undefined) ?? page?.fullPath ?? ''
  if (page) askedReturns.set(page, returnUrl)
  reLaunch(loginUrl(returnUrl))
}

/** This build runs as an installed app, never as the chat platform's program. */
export const isMiniPg = () => false
export const isWeiXinBrowser = isChatBrowser
