import { loadForTap } from '../dialogs'
import { nativePlugin } from '../native'

interface ScanPlugin {
  mpaasScan(options: {
    scanType: ('qrCode' | 'barCode')[]
    hideAlbum: boolean
  }): Promise<{ resp_code: number | string; resp_message: string; resp_result?: string }>
}

const READ = 1000

/** Reads a QR or bar code, from the camera or a picture. Returns its text, or undefined when the user gives up. */
export async function scanCode(): Promise<string | undefined> {
  const plugin = nativePlugin<ScanPlugin>('Mpaas-Scan-Module')
  if (!plugin) {
    const standIn = await loadForTap(import('./stand-in'))
    return standIn?.scan()
  }
  const answer = await plugin
    .mpaasScan({ scanType: ['qrCode', 'barCode'], hideAlbum: false })
    .catch(() => undefined)
  const isRead = Number(answer?.resp_code) === READ && answer?.resp_message === 'success'
  return isRead ? (answer?.resp_result ?? '') : undefined
}
