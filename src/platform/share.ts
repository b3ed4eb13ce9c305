import { nativePlugin } from './native'

interface SharePlugin {
  share(content: { title?: string; text?: string; url?: string; files?: string[] }): Promise<unknown>
}

interface FilesPlugin {
  writeFile(file: { path: string; data: string; directory: 'CACHE' }): Promise<{ uri: string }>
}

interface SharedLink {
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

/** The same for a drawn picture, which the sheet can also save; a browser without one saves it itself. */
export async function sharePicture(dataUrl: string, name: string) {
  if (plugin) {
    const files = nativePlugin<FilesPlugin>('Filesystem')!
    const data = dataUrl.split(',')[1]
    const { uri } = await files.writeFile({ path: name, data, directory: 'CACHE' })
    return void (await plugin.share({ files: [uri] }))
  }
  const blob = await (await fetch(dataUrl)).blob()
  const picture = { files: [new File([blob], name, { type: blob.type })] }
  if (navigator.canShare?.(picture)) return navigator.share(picture)
  const link = document.createElement('a')
  link.href = dataUrl
  link.download = name
  link.click()
}

/** The user looked at the share sheet and closed it. */
export const isDismissed = (reason: unknown) =>
  /abort|cancel/i.test(`${(reason as Error)?.name} ${(reason as Error)?.message}`)

interface ChatPlugin {
  share(card: {
    scene: number
    type: 'link'
    title: string
    description?: string
    link: string
    thumbUrl?: string
  }): Promise<void>
}

const chat = nativePlugin<ChatPlugin>('CapacitorWechat')

export interface ChatCard extends SharedLink {
  picture?: string
}

/** Places of the chat app that take cards. */
export const CHATS = 0
export const MOMENTS = 1

/** Hands a card to the chat app without a detour; nothing where this build can't. */
export const shareToChat =
  chat &&
  (({ title, text, url, picture }: ChatCard, scene: typeof CHATS | typeof MOMENTS) =>
    chat.share({ scene, type: 'link', title, description: text, link: url, thumbUrl: picture }))
