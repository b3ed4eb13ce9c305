import { getCurrentPages, reLaunch, withQuery, type Page } from '@/platform/pages'
import { onOpening } from '@/platform/pages/stack'
import { parseUrl } from '@/platform/pages/url'
import { currentOwner, expiredOwner, forgetDrafts } from '@/store/kept'
import { LOGIN_PAGE, loginUrl } from '@/utils/login'

/*
 * The way to the login page, and back to where the user was.
 */

/** Functions that name the URL to return to after signing in from a page, the latest first; see `returnAfterLogin`. */
export const returnUrls = new WeakMap<Page, (() => string | undefined)[]>()

/** For each page that has asked for a sign-in: the URL that opens afterwards. */
export const askedReturns = new WeakMap<Page, string>()

/** The member with whom the app has started, until its first page opens. */
let starter: string | undefined
/** Call it at the start: a request may find out before the first page opens that the sign-in has run out. */
export const noteStarter = () => void (starter = currentOwner())

/** The member who has opened each page; empty for a guest. */
const openers = new WeakMap<Page, string>()
onOpening((page, { isReopened }) => {
  const before = starter ?? expiredOwner()
  starter = undefined
  if (!openers.has(page)) openers.set(page, currentOwner() || (isReopened ? before : ''))
})

// The drafts at the address that a login page leads to go on only if a page there has asked for the sign-in, and somebody
// signs in.
onOpening(({ route, options: { reUrl }, hooks }, { isReopened }) => {
  if (route !== LOGIN_PAGE || !reUrl) return
  const { fullPath } = parseUrl(reUrl)
  if (!isReopened) forgetDrafts(fullPath)
  hooks.unload.add(() => void (currentOwner() || forgetDrafts(fullPath)))
})

/**
 * Sends the user to sign in, and back to the page on top afterwards. What a member has opened is nobody else's, so another
 * one gets home.
 */
export function backLoginPage() {
  const page = getCurrentPages().at(-1)
  if (page?.route === LOGIN_PAGE) return
  const known = page && returnUrls.get(page)?.map((url) => url())
  const returnUrl = known?.find((url) => url !== undefined) ?? page?.fullPath ?? ''
  if (page) askedReturns.set(page, returnUrl)
  const returnOf = page && openers.get(page)
  reLaunch(withQuery(loginUrl(returnUrl), { returnOf: returnOf || undefined }), { isReopened: true })
}
