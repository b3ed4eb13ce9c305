import { promiseTimeout } from '@vueuse/core'
import { startConfig } from '@/config/start-settings'
import { chatApp } from './chat-app'
import { holdLoading } from './dialogs'
import { createCanvas, loadPicture } from './files'
import { resultTimeout } from './payment/result-timeout'
import type { SharedLink } from './share'

export interface SharedCard extends SharedLink {
  picture?: string
}

/** Where in WeChat a card can be sent: to a chat, or to the user's Moments. */
export const CHATS = 0
export const MOMENTS = 1

/** The longest side of a card's picture. WeChat refuses links with more than 32 kB of it, programs with more than 128. */
const LINK_SIDE = 200
const PROGRAM_SIDE = 400
/** How long a tap waits for the picture, in milliseconds. */
const PATIENCE = 5000

let isWaiting = false

async function loadInTime(url: string) {
  // A second tap meanwhile must not send a second card. It counts as called off.
  if (isWaiting) throw new DOMException('another card is on its way', 'AbortError')
  isWaiting = true
  const hide = holdLoading()
  try {
    return await Promise.race([loadPicture(url).catch(() => undefined), promiseTimeout(PATIENCE)])
  } finally {
    isWaiting = false
    hide()
  }
}

/** A card's picture as the data of a small JPEG. One that can't be loaded leaves it white. */
async function smallPicture(url: string | undefined, side: number) {
  const picture = url ? await loadInTime(url) : undefined
  const { naturalWidth: width, naturalHeight: height } = picture ?? { naturalWidth: 5, naturalHeight: 4 }
  const scale = Math.min(1, side / Math.max(width, height))
  const canvas = createCanvas(Math.ceil(width * scale), Math.ceil(height * scale))
  const context = canvas.getContext('2d')!
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  if (picture) context.drawImage(picture, 0, 0, canvas.width, canvas.height)
  return canvas.toDataURL('image/jpeg', 0.8)
}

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
      // On an iPhone an empty text would fail the card.
      thumbUrl: picture ? await smallPicture(picture, LINK_SIDE) : undefined,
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
          type: 'miniprogram',
          title,
          description: text,
          // WeChat refuses a program's card without a picture.
          imageUrl: await smallPicture(picture, PROGRAM_SIDE),
          miniProgramUsername: startConfig.originAppid,
          miniProgramPath: path,
          miniProgramType: 0,
          miniProgramWebPageUrl: webUrl,
        })
    : undefined
