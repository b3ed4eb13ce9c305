import { encodedUrl } from './data-url'
import { nativePlugin } from './native'
import { openOutside } from './outside'
import { downloadFile } from './transfers'

interface ViewerPlugin {
  openDocumentFromUrl(options: { url: string }): Promise<void>
}

/** An HTML response is an error page, not a document. */
async function checkDocument(url: string) {
  const { statusCode, tempFilePath } = await downloadFile({ url })
  URL.revokeObjectURL(tempFilePath)
  if (statusCode !== 200) throw new Error(`no document at ${url}`)
}

/** Shows a document in the phone's viewer, or in a new tab of the browser. Rejects when there is none to show. */
export async function openDocument(url: string) {
  if (!url) throw new Error('no document')
  const viewer = nativePlugin<ViewerPlugin>('FileViewer')
  if (viewer) {
    const sent = encodedUrl(url)
    // Phones refuse plain connections to the app, but not to their browser.
    if (sent.startsWith('http:')) return openOutside(sent)
    await checkDocument(url)
    // An iPhone's viewer refuses a URL without a file extension, and an Android phone may have no app for PDFs.
    return viewer.openDocumentFromUrl({ url: sent }).catch(() => openOutside(sent))
  }
  // Browsers allow a new tab only during the tap itself, so it is opened before the document has loaded.
  const tab = window.open('', '_blank')
  // The document must not get access to the app's window.
  if (tab) tab.opener = null
  try {
    // A browser's script may not read another host's documents, but its tab may.
    if (new URL(url, location.href).origin === location.origin) await checkDocument(url)
  } catch (reason) {
    tab?.close()
    throw reason
  }
  if (tab) tab.location.href = url
  else location.assign(url)
}
