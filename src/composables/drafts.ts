import { onScopeDispose, shallowRef } from 'vue'
import { askedReturns } from '@/app/login-page'
import { getCurrentPages, staysBelow, topPage, type Page } from '@/platform/pages'
import { parseUrl } from '@/platform/pages/url'
import { currentOwner, draftKey, findKept, forgetKept, keep, keepOverReload } from '@/store/kept'
import { LOGIN_PAGE } from '@/utils/login'
import { useOwnPage } from './own-page'

/*
 * A draft is what the user has typed or chosen on a page, and not sent yet. When a user has to sign in, the login page
 * replaces all pages; a link to a tab closes them too, and phones reload an app that was long in the background. The drafts
 * go on when the app itself opens the page again. Where the user opens it, it begins anew: what was given up must not spend
 * anybody's money later. `src/store/kept.ts` has the table of what outlasts what.
 */

/** Pages on which the purchase is made, or whatever else the drafts were for. */
const donePages = new WeakSet<Page>()

/**
 * For a component whose drafts serve one purchase. Call the returned function when that is made: from then on none of them
 * is kept.
 */
export function useDraftsEnd() {
  const page = useOwnPage()
  if (page) donePages.delete(page)
  return () => void (page && donePages.add(page))
}

/** Pages that open again for the same purchase, so that all their drafts outlast a link. */
const lastingPages = new WeakSet<Page>()

/** Call it in the setup of such a page. */
export function keepDraftsOverLinks() {
  const page = useOwnPage()
  if (page) lastingPages.add(page)
}

/** The URL at which the page will open again. It may contain more than the one that the page was opened with. */
function nextAddress(page: Page) {
  const next = parseUrl(askedReturns.get(page) ?? '')
  return next.route === page.route ? next.fullPath : page.fullPath
}

interface DraftOptions {
  /** For what spends nothing, as typed texts: keeps it also when a link closes the page. */
  overLinks?: boolean
  /**
   * A member finds it even if they leave the login page, as for a forgotten password, and open the page by themselves after
   * signing in. So it is with all that outlasts links.
   */
  isLasting?: boolean
  /** A reload forgets it: it holds the number of a card, an account, an identity or a coupon, which must not be stored. */
  isSecret?: boolean
  /** Not worth an open page: a full stack may drop this one. */
  isLight?: boolean
}

/**
 * Keeps what `read` returns when the page is reloaded or the user must sign in, and passes it to `restore` when the page
 * opens again. `useForm` does so for forms. While there is something to keep, a full stack doesn't drop the page, unless
 * the option `isLight` is set.
 */
export function keepDraft<Draft>(
  name: string,
  read: () => Draft | undefined,
  restore: (draft: Draft) => unknown,
  { overLinks = false, isLasting = overLinks, isSecret = false, isLight = false }: DraftOptions = {},
) {
  const page = useOwnPage()
  if (!page) return
  const owner = currentOwner()

  const key = draftKey(page.fullPath, name)
  const draft = findKept(key)
  if (draft !== undefined) {
    forgetKept(key)
    restore(draft as Draft)
  }

  function recordFor(address: string) {
    const value = donePages.has(page!) ? undefined : read()
    return value === undefined ? undefined : { key: draftKey(address, name), owner, value, isSecret }
  }

  /** Whether the user has opened the same address anew above this page, where nothing of this may be spent. */
  function isOpenAbove() {
    const newest = getCurrentPages().findLast(
      ({ fullPath }) => draftKey(fullPath) === draftKey(page!.fullPath),
    )
    return newest !== undefined && newest !== page
  }

  if (!isLight) staysBelow(() => read() !== undefined)
  const stopKeeping = keepOverReload(() =>
    !isLasting && isOpenAbove() ? undefined : recordFor(page.fullPath),
  )
  onScopeDispose(() => {
    stopKeeping()
    const login = topPage.value?.route === LOGIN_PAGE ? topPage.value : undefined
    const mustSignIn = login !== undefined || currentOwner() !== owner
    const isLed = page.isClosedByLink && (overLinks || lastingPages.has(page))
    if (!mustSignIn && !isLed) return
    const address = nextAddress(page)
    // What a guest has typed is kept for the user who signs in to send it, and for nobody who signs in later.
    if (mustSignIn && !owner && login?.options.reUrl !== address) return
    // Another page at the same address has asked for the sign-in, so that one opens again.
    const isAsked = draftKey(login?.options.reUrl ?? '') === draftKey(address)
    if (owner && !isLasting && isAsked && !askedReturns.has(page)) return
    const record = recordFor(address)
    if (!record) return
    keep({ ...record, isLasting: mustSignIn ? isLasting && owner !== '' : isLed })
  })
}

/** A draft that is one value, as the tab that the user has chosen. It is kept while it is another than `initial`. */
export function useDraft<Value>(name: string, initial: Value, options?: DraftOptions) {
  const draft = shallowRef(initial)
  keepDraft<Value>(
    name,
    () => (draft.value === initial ? undefined : draft.value),
    (value) => (draft.value = value),
    options,
  )
  return draft
}
