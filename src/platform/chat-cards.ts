import { startConfig } from '@/config/start-settings'
import { chatApp } from './chat-app'
import { fetchAsDataUrl } from './data-url'
import { resultTimeout } from './payment/result-timeout'
import type { SharedLink } from './share'

export interface SharedCard extends SharedLink {
  picture?: string
}

/** Where in WeChat a card can be sent: to a chat, or to the user's Moments. */
export const CHATS = 0
export const MOMENTS = 1

/** Native code can't read a `blob:` URL of the web view, so it gets the picture's data. */
const readable = (picture: string | undefined) =>
  picture?.startsWith('blob:') ? fetchAsDataUrl(picture) : picture

/** Whoever stays in WeChat afterwards, and returns by hand, leaves the call without an answer. */
function send(card: Parameters<NonNullable<typeof chatApp>['share']>[0]) {
  const sending = chatApp!.share(card)
  return Promise.race([sending, resultTimeout(sending)])
}

/** Sends a card straight to WeChat; undefined where this build can't. */
export const shareToChat =
  chatApp &&
  (async ({ title, text, url, picture }: SharedCard, scene: typeof CHATS | typeof MOMENTS) =>
    send({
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
        send({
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
