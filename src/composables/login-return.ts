import { onScopeDispose } from 'vue'
import { returnUrls } from '@/app/login-page'
import { useOwnPage } from './own-page'

/**
 * While `url` returns a URL, signing in leads there instead of back to this page's own URL: for pages that have changed
 * what they show. The function of a component overrides that of its page.
 */
export function returnAfterLogin(url: () => string | undefined) {
  const page = useOwnPage()
  if (!page) return
  const urls = returnUrls.get(page) ?? []
  returnUrls.set(page, urls)
  urls.unshift(url)
  onScopeDispose(() => void urls.splice(urls.indexOf(url), 1))
}
