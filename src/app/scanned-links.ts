import { succeeded } from '@/api/parts'
import type { ApiResult } from '@/api/records/result'
import { showToast } from '@/platform/dialogs'
import { navigateTo, topPage, type Page } from '@/platform/pages'
import { webUrl } from './links'

interface PageLookup {
  (code: { url: string }): Promise<ApiResult<string | null>>
}

const scannedPages = new WeakSet<Page>()

/** Whether the app's own scanner has opened the page. A link with the same URL could come from anybody. */
export const isScanned = (page: Page) => scannedPages.has(page)

/** Opens the app's page for a scanned URL of the group. For any other URL it shows the text `unknown`. */
export async function scanH5ToMaPage(scanned: string, lookup: PageLookup, unknown = '无法识别该二维码') {
  if (!scanned.includes('https://')) return
  // The codes on posters are links of this app, which the server need not know.
  const own = webUrl('')
  if (scanned.startsWith(own) && navigateTo(scanned.slice(own.length))) return
  const response = await lookup({ url: scanned })
  const page: unknown = succeeded(response) && response.data
  if (page && typeof page === 'string' && navigateTo(page)) scannedPages.add(topPage.value!)
  else void showToast(unknown)
}
