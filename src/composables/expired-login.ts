import { hasInjectionContext, inject, onScopeDispose } from 'vue'
import { signInCount } from '@/app/session'
import { staysBelow, topPage, type Page } from '@/platform/pages'
import { PAGE } from '@/platform/pages/hooks'
import { parseUrl } from '@/platform/pages/url'
import { getUserInfo } from '@/store/user'
import { askedReturns, LOGIN_PAGE, loginReturnUrls } from '@/utils/login'

/*
 * When a user has to sign in, the login page replaces all pages; a link to a tab closes them too. These functions keep
 * what the user had begun, and restore it when the page opens again.
 */

const ownPage = () => (hasInjectionContext() ? inject(PAGE, undefined) : undefined)

const memberId = () => getUserInfo()?.id || undefined
/** Guests have no id. After somebody has signed in and out, the next guest may be another person. */
const currentUser = () => memberId() ?? `guest ${signInCount()}`

/** The kept values, by user, page URL and name. Only in memory, since they contain what the user has typed. */
const drafts = new Map<string, unknown>()

/** Pages on which the purchase is made, or whatever else had been begun. */
const donePages = new WeakSet<Page>()

/**
 * For a component whose fields serve one purchase. Call the returned function when that is made: from then on nothing
 * that was typed or chosen for it is kept.
 */
export function useDraftsEnd() {
  const page = ownPage()
  if (page) donePages.delete(page)
  return () => void (page && donePages.add(page))
}

/** The URL at which the page will open again. It may contain more than the one that the page was opened with. */
function nextAddress(page: Page) {
  const next = parseUrl(askedReturns.get(page) ?? '')
  return next.route === page.route ? next.fullPath : page.fullPath
}

/**
 * Keeps what `read` returns when the user must sign in, and passes it to `restore` when the page opens again. With
 * `overLinks`, also when a link closes the page. `useForm` does both for forms. While there is something to keep, a
 * full stack doesn't drop the page.
 */
export function keepOverLogin<Draft>(
  name: string,
  read: () => Draft | undefined,
  restore: (draft: Draft) => unknown,
  { overLinks = false } = {},
) {
  const page = ownPage()
  if (!page) return
  const user = currentUser()
  const isGuest = !memberId()
  const keyOf = (owner: unknown, address: string) => `${String(owner)} ${address} ${name}`

  const key = keyOf(user, page.fullPath)
  if (drafts.has(key)) restore(drafts.get(key) as Draft)
  drafts.delete(key)

  staysBelow(() => read() !== undefined)
  onScopeDispose(() => {
    if (donePages.has(page)) return
    const login = topPage.value?.route === LOGIN_PAGE ? topPage.value : undefined
    const mustSignIn = login !== undefined || currentUser() !== user
    if (!mustSignIn && !(overLinks && page.isClosedByLink)) return
    const draft = read()
    if (draft === undefined) return
    const address = nextAddress(page)
    if (!isGuest || !mustSignIn) return void drafts.set(keyOf(user, address), draft)
    // What a guest has typed is kept for the user who signs in to send it, and for nobody who signs in later.
    if (login?.options.reUrl !== address) return
    login.hooks.unload.add(() => memberId() && drafts.set(keyOf(memberId(), address), draft))
  })
}

/** Drops what was kept for pages of this route, because they will open for something else. */
export function forgetDrafts(route: string) {
  for (const key of drafts.keys()) if (key.includes(` ${route}`)) drafts.delete(key)
}

/**
 * While `url` returns a URL, signing in leads there instead of back to this page's own URL: for pages that have changed
 * what they show. The function of a component overrides that of its page.
 */
export function returnAfterLogin(url: () => string | undefined) {
  const page = ownPage()
  if (!page) return
  const urls = loginReturnUrls.get(page) ?? []
  loginReturnUrls.set(page, urls)
  urls.unshift(url)
  onScopeDispose(() => void urls.splice(urls.indexOf(url), 1))
}
