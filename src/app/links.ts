import { appConfig } from '@/config/settings'
import { showToast } from '@/platform/dialogs'
import { getCurrentPages, navigateTo, pageUrl, topPage, withQuery, type Page } from '@/platform/pages'
import { parseUrl } from '@/platform/pages/url'
import { keepUntilClosed, readUntilClosed } from '@/platform/storage'
import { ownOrigin } from '@/platform/system'

export const getCurPage = (pages: readonly Page[]) => pages.at(-1)?.route ?? ''

/** Where a page of the app opens on the web; a phone's own origin means nothing to anybody else. */
export const webUrl = (path: string) => `${appConfig.h5HostUrl || ownOrigin()}/#/${path.replace(/^\//, '')}`

/**
 * Kept for sharing whichever page is on top: where that opens on the web. It ends in a query, to which callers add pairs
 * beginning with "&".
 */
export function setAppPlusShareUrl() {
  const path = getCurrentPages().at(-1)?.fullPath ?? ''
  return webUrl(path) + (path.includes('?') ? '' : '?')
}

/** The app's page that shows a URL. */
export const webPage = (url: string, title?: string) =>
  pageUrl('/pages/public/webview/webview', { url, title: title || undefined })

/** The same for a page that knows its visitor by the URL, as the bank's do. It can't be shared. */
export const personalWebPage = (url: string) => withQuery(webPage(url), { isPersonal: 1 })

export const handleCustomerService = () =>
  void navigateTo('/pages/customer-service/customer-service-list/index')

/** Kept through a reload, in a store that only the app itself writes. */
const ownUrls = new Set(readUntilClosed('own-urls'))

const KEPT = 20

/**
 * Marks a URL that the app has written itself, with words of the server's in it. Anybody can write others into a link,
 * so their page shows words only if `isOwnUrl`.
 */
export function ownUrl<Url extends string>(url: Url) {
  ownUrls.add(parseUrl(url).fullPath)
  keepUntilClosed('own-urls', [...ownUrls].slice(-KEPT))
  return url
}

export const isOwnUrl = ({ fullPath }: Page) => ownUrls.has(fullPath)

interface PageLookup {
  (code: { url: string }): Promise<{ data?: string } | undefined>
}

const scannedPages = new WeakSet<Page>()

/** The app's own scanner has opened the page. A link can have the same address, but comes from anybody. */
export const isScanned = (page: Page) => scannedPages.has(page)

/** Opens the app's page that a scanned URL of the group stands for. `unknown` is said of any other. */
export async function scanH5ToMaPage(scanned: string, lookup: PageLookup, unknown = '无法识别该二维码') {
  if (!scanned.includes('https://')) return
  const response = await lookup({ url: scanned })
  if (response?.data && navigateTo(response.data)) scannedPages.add(topPage.value!)
  else void showToast(unknown)
}
