import { nativePlugin } from './native'

interface SharedLink {
  title: string
  url: string
}

interface SharePlugin {
  share(link: SharedLink): Promise<unknown>
}

/** Hands a link to the phone's own share sheet; rejects when nothing was shared. */
export async function shareLink(link: SharedLink) {
  const plugin = nativePlugin<SharePlugin>('Share')
  await (plugin ? plugin.share(link) : navigator.share(link))
}
