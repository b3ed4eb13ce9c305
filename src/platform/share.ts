import { nativePlugin } from './native'

interface SharePlugin {
  share(link: SharedLink): Promise<unknown>
}

export interface SharedLink {
  title: string
  text?: string
  url: string
}

const plugin = nativePlugin<SharePlugin>('Share')

/** Whether links can be handed on from here at all; a desktop's browser may not. */
export const canShare = () => plugin !== undefined || 'share' in navigator

/** Hands a link to the phone's own share sheet; rejects when nothing was shared. */
export async function shareLink(link: SharedLink): Promise<void> {
  await (plugin ? plugin.share(link) : navigator.share(link))
}

/** The user looked at the share sheet and closed it. */
export const isDismissed = (reason: unknown) =>
  /abort|cancel/i.test(`${(reason as Error)?.name} ${(reason as Error)?.message}`)
