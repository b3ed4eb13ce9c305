import { downloadFile } from './http'
import { nativePlugin } from './native'

interface ViewerPlugin {
  openDocumentFromUrl(options: { url: string }): Promise<void>
}

/** A page that says what went wrong is no document. */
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
    await checkDocument(url)
    return viewer.openDocumentFromUrl({ url })
  }
  // A browser opens a tab only at the tap itself.
  const tab = window.open('', '_blank')
  // What it shows must not reach into the app.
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
