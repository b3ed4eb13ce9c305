import { senGoods, senTrack } from '@/analytics/track'
import { webUrl } from '@/app/links'
import { SAVE_FAILED, savePicture } from '@/platform/album'
import { CHATS, MOMENTS, shareProgramToChat, shareToChat, type SharedCard } from '@/platform/chat-cards'
import { copyText } from '@/platform/clipboard'
import { showToast } from '@/platform/dialogs'
import { canShare, isDismissed, shareLink } from '@/platform/share'
import { getUserInfo } from '@/store/user'
import type { ShareParams } from './records'

/** The URL at which a friend finds what is shared; purchases there are credited to the sharer. */
export function linkOf({ url, page = '', scene }: ShareParams) {
  if (url) return /^https?:/i.test(url) ? url : webUrl(url)
  // Gifts are a whole link already.
  if (/^https?:/i.test(page)) return page
  if (page.includes('?') || scene === undefined) return webUrl(page)
  const code = getUserInfo()?.userCode
  const sharer = code ? `&sharer_user_code=${encodeURIComponent(code)}` : ''
  return webUrl(`${page}?scene=${encodeURIComponent(scene)}${sharer}`)
}

export interface Target {
  name: string
  icon: 'chat' | 'moments' | 'friend' | 'link' | 'picture'
  send: () => Promise<unknown>
}

function chatTargets(card: SharedCard, programPath?: string): Target[] {
  if (programPath && shareProgramToChat) {
    const program = { ...card, path: programPath, webUrl: card.url }
    return [{ name: '微信好友', icon: 'chat', send: () => shareProgramToChat!(program) }]
  }
  if (!shareToChat) return []
  return [
    { name: '微信好友', icon: 'chat', send: () => shareToChat!(card, CHATS) },
    { name: '朋友圈', icon: 'moments', send: () => shareToChat!(card, MOMENTS) },
  ]
}

/** Where a card can go from this phone. */
export function targetsOf(params: ShareParams): Target[] {
  const url = linkOf(params)
  const card = { title: params.title, text: params.desc, url, picture: params.imgUrl }
  const others: Target[] = canShare()
    ? [
        {
          name: '分享给好友',
          icon: 'friend',
          send: () => shareLink({ title: card.title, text: card.text, url }),
        },
      ]
    : []
  return [
    ...chatTargets(card, params.programPath),
    ...others,
    { name: '复制链接', icon: 'link', send: () => copyText(url).then(() => showToast('链接已复制')) },
  ]
}

export const savePoster = (poster: string): Target => ({
  name: '保存海报',
  icon: 'picture',
  send: () => savePicture(poster, '青禾悦选').then(() => showToast('海报已保存')),
})

const FAILURES: Partial<Record<Target['icon'], string>> = { link: '复制失败', picture: SAVE_FAILED }

/** Shares the card and returns whether it was sent. Closing the phone's own sheet is no failure. */
export async function sendTo(target: Target, { trackParams }: ShareParams) {
  try {
    await target.send()
  } catch (reason) {
    if (!isDismissed(reason)) void showToast(FAILURES[target.icon] ?? '分享失败')
    return false
  }
  const { trackType, goodsSpu, ...properties } = trackParams ?? {}
  if (trackType && goodsSpu) senGoods(trackType, properties, goodsSpu)
  else if (trackType) senTrack(trackType, properties)
  return true
}
