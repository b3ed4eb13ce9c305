import { hasInjectionContext, inject, onScopeDispose } from 'vue'
import { signInCount } from '@/app/session'
import { staysBelow, topPage, type Page } from '@/platform/pages'
import { PAGE } from '@/platform/pages/hooks'
import { parseUrl } from '@/platform/pages/url'
import { getUserInfo } from '@/store/user'
import { askedReturns, LOGIN_PAGE, loginReturnUrls } from '@/utils/login'

/*
 * Signing in replaces every page, whether the session has expired or a guest needs one, and a link to a tab closes them.
 * These let the user go on after.
 */

const ownPage = () => (hasInjectionContext() ? inject(PAGE, undefined) : undefined)

const memberId = () => getUserInfo()?.id || undefined
/** Whoever is a guest after somebody has signed in may be another one. */
const currentUser = () => memberId() ?? `guest ${signInCount()}`

/** By user, address and name. In memory only, since they hold what the user has typed. */
const drafts = new Map<string, unknown>()

/** The address at which the page opens again. The way back may name more than the page was opened with. */
function nextAddress(page: Page) {
  const next = parseUrl(askedReturns.get(page) ?? '')
  return next.route === page.route ? next.fullPath : page.fullPath
}

/**
 * Keeps what `read` returns when the user must sign in, and hands it to `restore` when he is back. A form has this
 * from `useForm`, also when a link closes it: `overLinks`. While there is something to keep, the page also stays below
 * what it opens.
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
    const login = topPage.value?.route === LOGIN_PAGE ? topPage.value : undefined
    const mustSignIn = login !== undefined || currentUser() !== user
    if (!mustSignIn && !(overLinks && page.isClosedByLink)) return
    const draft = read()
    if (draft === undefined) return
    const address = nextAddress(page)
    if (!isGuest || !mustSignIn) return void drafts.set(keyOf(user, address), draft)
    // What a guest has typed belongs to whoever signs in to send it, and to nobody who comes later.
    if (login?.options.reUrl !== address) return
    login.hooks.unload.add(() => memberId() && drafts.set(keyOf(memberId(), address), draft))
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
