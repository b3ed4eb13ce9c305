import { startConfig } from '@/config/start-settings'
import { getCurrentPages, navigateTo, pageUrl, topPage, withQuery, type Page } from '@/platform/pages'
import { parseUrl } from '@/platform/pages/url'
import { keepUntilClosed, readUntilClosed } from '@/platform/storage'
import { ownOrigin } from '@/platform/system'
import { getUserInfo } from '@/store/user'

export const getCurPage = (pages: readonly Page[]) => pages.at(-1)?.route ?? ''

/** A page's URL on the web, for sharing. A phone's own origin would be of no use to others. */
export const webUrl = (path: string) => `${startConfig.h5HostUrl || ownOrigin()}/#/${path.replace(/^\//, '')}`

/**
 * Kept for sharing whichever page is on top: its URL on the web. It always contains a "?", so that callers can append
 * pairs beginning with "&".
 */
export function setAppPlusShareUrl() {
  const path = getCurrentPages().at(-1)?.fullPath ?? ''
  return webUrl(path) + (path.includes('?') ? '' : '?')
}

/** The URL of the app's page that shows a web page. */
export const webPage = (url: string, title?: string) =>
  pageUrl('/pages/public/webview/webview', { url, title: title || undefined })

/**
 * As `webPage`, for a web page whose URL identifies the user, such as the bank's. It can't be shared, and opens for this user
 * alone. A new sign-in leads back to the page on top now, which asks for a new URL.
 */
export const personalWebPage = (url: string) =>
  withQuery(webPage(url), { personOf: getUserInfo()?.id, askedBy: topPage.value?.fullPath })

export const handleCustomerService = () =>
  void navigateTo('/pages/customer-service/customer-service-list/index')

/** Stored in a place that only the app itself can write to, so that it survives a reload. */
const ownUrls = new Set(readUntilClosed('own-urls'))

const KEPT = 20

/**
 * Marks a URL that the app itself has made, and that contains a text from the server. Anybody could write another text
 * into such a link, so the page shows the text only if `isOwnUrl`.
 */
export function ownUrl<Url extends string>(url: Url) {
  ownUrls.add(parseUrl(url).fullPath)
  keepUntilClosed('own-urls', [...ownUrls].slice(-KEPT))
  return url
}

export const isOwnUrl = ({ fullPath }: Page) => ownUrls.has(fullPath)
