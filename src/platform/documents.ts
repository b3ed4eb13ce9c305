import { downloadFile } from './http'
import { nativePlugin } from './native'

interface ViewerPlugin {
  openDocumentFromUrl(options: { url: string }): Promise<void>
}

/** Shows a document in the phone's viewer, or in a new tab of the browser. Rejects when there is none to show. */
export async function openDocument(url: string) {
  const viewer = nativePlugin<ViewerPlugin>('FileViewer')
  // A browser opens a tab only at the tap itself.
  const tab = viewer ? undefined : window.open('', '_blank')
  try {
    const { statusCode, tempFilePath } = await downloadFile({ url })
    URL.revokeObjectURL(tempFilePath)
    // A page that says what went wrong is no document.
    if (statusCode !== 200) throw new Error(`no document at ${url}`)
    if (viewer) await viewer.openDocumentFromUrl({ url })
    else if (tab) tab.location.href = url
    else location.assign(url)
  } catch (reason) {
    tab?.close()
    throw reason
  }
}
