import { hasInjectionContext, inject, onScopeDispose } from 'vue'
import { PAGE } from '@/platform/pages/hooks'
import { getUserInfo } from '@/store/user'
import { loginReturnUrls } from '@/utils/login'

/* An expired sign-in replaces every page with the login page. These let the user go on afterwards. */

const ownPage = () => (hasInjectionContext() ? inject(PAGE, undefined) : undefined)

/** By user, route and name. In memory only, since they hold what the user has typed. */
const drafts = new Map<string, unknown>()

/** Keeps what `read` returns when the sign-in expires, and hands it to `restore` when the same user is back. */
export function keepOverLogin<Draft>(name: string, read: () => Draft, restore: (draft: Draft) => unknown) {
  const page = ownPage()
  const userId = getUserInfo()?.id
  if (!page || !userId) return

  const key = `${userId} ${page.route} ${name}`
  if (drafts.has(key)) restore(drafts.get(key) as Draft)
  drafts.delete(key)
  onScopeDispose(() => {
    if (!getUserInfo()?.id) drafts.set(key, read())
  })
}

/** While `url` returns one, signing in again leads there instead of back to this page. */
export function returnAfterLogin(url: () => string | undefined) {
  const page = ownPage()
  if (!page) return
  loginReturnUrls.set(page, url)
  onScopeDispose(() => loginReturnUrls.get(page) === url && loginReturnUrls.delete(page))
}
