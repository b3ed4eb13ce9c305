import { nativePlugin } from './native'

interface ClipboardPlugin {
  write: (options: { string: string }) => Promise<void>
}

/**
 * A browser lets a page write only when the user has just tapped, and rejects otherwise. A phone takes nothing but texts, and
 * the server may send an order's or account's number as a number.
 */
export const copyText = (text: string) =>
  nativePlugin<ClipboardPlugin>('Clipboard')?.write({ string: String(text) }) ??
  navigator.clipboard.writeText(text)
