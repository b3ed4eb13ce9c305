import { startConfig } from '@/config/start-settings'
import { chatApp } from './chat-app'
import { fetchAsDataUrl } from './data-url'
import { nativePlugin } from './native'

interface SharePlugin {
  share(link: SharedLink): Promise<unknown>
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

/** The user looked at the share sheet and closed it. */
export const isDismissed = (reason: unknown) =>
  /abort|cancel/i.test(`${(reason as Error)?.name} ${(reason as Error)?.message}`)

export interface SharedCard extends SharedLink {
  picture?: string
}

/** Where in WeChat a card can be sent: to a chat, or to the user's Moments. */
export const CHATS = 0
export const MOMENTS = 1

/** Native code can't read a `blob:` URL of the web view, so it gets the picture's data. */
const readable = (picture: string | undefined) =>
  picture?.startsWith('blob:') ? fetchAsDataUrl(picture) : picture

/** Sends a card straight to WeChat; undefined where this build can't. */
export const shareToChat =
  chatApp &&
  (async ({ title, text, url, picture }: SharedCard, scene: typeof CHATS | typeof MOMENTS) =>
    chatApp!.share({
      scene,
      type: 'link',
      title,
      description: text,
      link: url,
      thumbUrl: await readable(picture),
    }))

export interface ProgramCard {
  title: string
  /** A line under the title. */
  text?: string
  /** The page of the shop's WeChat mini program that the card opens, with its query. */
  path: string
  picture?: string
  /** Opened instead by versions of WeChat that have no mini programs. */
  webUrl: string
}

/** Sends a card of the shop's WeChat mini program to a single chat; undefined where this build can't. */
export const shareProgramToChat =
  chatApp && startConfig.originAppid
    ? async ({ title, text, path, picture, webUrl }: ProgramCard) =>
        chatApp!.share({
          scene: CHATS,
          type: 'miniProgram',
          title,
          description: text,
          thumbUrl: await readable(picture),
          miniProgramUsername: startConfig.originAppid,
          miniProgramPath: path,
          miniProgramType: 0,
          miniProgramWebPageUrl: webUrl,
        })
    : undefined
