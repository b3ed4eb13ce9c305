import { hasInjectionContext, inject, onScopeDispose } from 'vue'
import { staysBelow, topPage, type Page } from '@/platform/pages'
import { PAGE } from '@/platform/pages/hooks'
import { parseUrl } from '@/platform/pages/url'
import { getUserInfo } from '@/store/user'
import { LOGIN_PAGE, loginReturnUrls } from '@/utils/login'

/* Signing in replaces every page, whether the session has expired or a guest needs one. These let him go on after. */

const ownPage = () => (hasInjectionContext() ? inject(PAGE, undefined) : undefined)

const GUEST = 'guest'
const currentUser = () => getUserInfo()?.id || GUEST

/** By user, address and name. In memory only, since they hold what the user has typed. */
const drafts = new Map<string, unknown>()

/** The address at which the page opens again. The way back may name more than the page was opened with. */
function addressAfterLogin(page: Page) {
  const { value: top } = topPage
  const next = parseUrl((top?.route === LOGIN_PAGE ? top.options.reUrl : top?.fullPath) ?? '')
  return next.route === page.route ? next.fullPath : page.fullPath
}

/**
 * Keeps what `read` returns when the user must sign in, and hands it to `restore` when he is back. A form has this
 * from `useForm`. While there is something to keep, the page also stays below what it opens.
 */
export function keepOverLogin<Draft>(
  name: string,
  read: () => Draft | undefined,
  restore: (draft: Draft) => unknown,
) {
  const page = ownPage()
  if (!page) return
  const user = currentUser()
  const keyOf = (owner: unknown, address: string) => `${String(owner)} ${address} ${name}`

  // What a guest typed belongs to whoever signs in to send it.
  const kept = [user, GUEST].map((owner) => keyOf(owner, page.fullPath)).find((key) => drafts.has(key))
  if (kept) {
    restore(drafts.get(kept) as Draft)
    drafts.delete(kept)
  }
  staysBelow(() => read() !== undefined)
  onScopeDispose(() => {
    if (currentUser() === user && topPage.value?.route !== LOGIN_PAGE) return
    const draft = read()
    if (draft !== undefined) drafts.set(keyOf(user, addressAfterLogin(page)), draft)
  })
}

/** Drops what pages of this route have kept: they will open for something else. */
export function forgetDrafts(route: string) {
  for (const key of drafts.keys()) if (key.includes(` ${route}`)) drafts.delete(key)
}

/**
 * While `url` returns one, signing in leads there instead of back to this page: for a page that no longer shows what its
 * URL names. A component inside the page may know better than the page.
 */
export function returnAfterLogin(url: () => string | undefined) {
  const page = ownPage()
  if (!page) return
  const urls = loginReturnUrls.get(page) ?? []
  loginReturnUrls.set(page, urls)
  urls.unshift(url)
  onScopeDispose(() => void urls.splice(urls.indexOf(url), 1))
}
