import { nativePlugin } from './native'
import type { ShareCard } from './pages'
import { ownOrigin } from './system'

interface SharePlugin {
  share(card: { title: string; url: string }): Promise<unknown>
}

/** Hands a card to the phone's own share sheet; rejects when nothing was shared. */
export async function shareCard({ title, path }: ShareCard) {
  const card = { title, url: /^https?:/.test(path) ? path : `${ownOrigin()}/#/${path.replace(/^\//, '')}` }
  const plugin = nativePlugin<SharePlugin>('Share')
  await (plugin ? plugin.share(card) : navigator.share(card))
}
