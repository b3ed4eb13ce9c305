import { postTimelineAdvertAction as reportAdvertAction } from '@/api/content'
import { webUrl } from '@/app/links'
import { copyText } from '@/platform/clipboard'
import { showToast } from '@/platform/dialogs'
import { topPage, type Page, type ShareCard } from '@/platform/pages'
import { canShare, isDismissed, shareLink } from '@/platform/share'
import { globalData } from '@/store/global-data'
import { saveSceneCode } from '@/store/sharer'

/** What every page does when it loads, before its own load. */
export function pageLoaded(page: Page) {
  saveSceneCode(page.options)
  if (page.route.includes('order')) page.shareMenu = false
}

/** Reports an action, but only for a user who came from an advert. */
export function postTimelineAdvertAction(action: 'SHARE' | 'LIVE_STREAM') {
  if (globalData.gdtVid) void reportAdvertAction({ action, clickId: globalData.gdtVid })
}

/** Shares a page's web URL. Without a share sheet it copies the URL, and resolves with the toast that says so. */
export async function sharePageLink({ title, desc, path }: Pick<ShareCard, 'title' | 'desc' | 'path'>) {
  const url = webUrl(path)
  if (canShare()) return shareLink({ title, text: desc, url })
  await copyText(url)
  return '链接已复制'
}

/** Shares the card of the page on top. A page with its own `onShareMessage` reports the sharing itself. */
export async function sharePage() {
  const page = topPage.value
  if (!page?.shareMenu) return
  const ownCard = [...page.hooks.share].at(0)
  if (!ownCard) postTimelineAdvertAction('SHARE')
  const card: ShareCard = ownCard?.() ?? { ...page.share, path: page.share.path || page.fullPath }
  try {
    const copied = await sharePageLink(card)
    if (copied || !ownCard) void showToast(copied ?? '分享成功')
    else card.success?.()
  } catch (reason) {
    if (!isDismissed(reason)) void showToast('分享失败')
  }
}
