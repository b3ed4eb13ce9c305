import { nativePlugin } from './native'

interface ClipboardPlugin {
  write: (options: { string: string }) => Promise<void>
}

/** A browser lets a page write only when the user has just tapped, and rejects otherwise. */
export const copyText = (text: string) =>
  nativePlugin<ClipboardPlugin>('Clipboard')?.write({ string: text }) ?? navigator.clipboard.writeText(text)
