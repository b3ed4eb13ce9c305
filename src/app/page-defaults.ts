import { postTimelineAdvertAction as reportAdvertAction } from '@/api/content'
import { showToast } from '@/platform/dialogs'
import { topPage, type Page, type ShareCard } from '@/platform/pages'
import { copyText } from '@/platform/clipboard'
import { canShare, isDismissed, shareLink } from '@/platform/share'
import { globalData } from '@/store/global-data'
import { webUrl } from '@/utils/links'
import { saveSceneCode } from '@/utils/sharer'

/** What every page does when it loads, before its own load. */
export function pageLoaded(page: Page) {
  saveSceneCode(page.options)
  if (page.route.includes('order')) page.shareMenu = false
}

/** Reports an action of a user whom an advert brought; nobody else's. */
export async function postTimelineAdvertAction(action: 'SHARE' | 'LIVE_STREAM') {
  if (globalData.gdtVid) await reportAdvertAction({ action, clickId: globalData.gdtVid })
}

/** Shares a page's web URL. Without a share sheet it copies the URL, and resolves with the toast that says so. */
export async function sharePageLink({ title, path }: Pick<ShareCard, 'title' | 'path'>) {
  const url = webUrl(path)
  if (canShare()) return shareLink({ title, url })
  await copyText(url)
  return '链接已复制'
}

/** The share menu: sends the card of the page on top to a friend. A page that answers for itself also says so itself. */
export async function sharePage() {
  const page = topPage.value
  if (!page?.shareMenu) return
  const answer = [...page.hooks.share].at(0)
  if (!answer) void postTimelineAdvertAction('SHARE')
  const card = answer?.() ?? { ...page.share, path: page.share.path || page.fullPath }
  try {
    const copied = await sharePageLink(card)
    if (copied || !answer) void showToast(copied ?? '分享成功')
  } catch (reason) {
    if (answer) card.fail?.()
    else if (!isDismissed(reason)) void showToast('分享失败')
  }
}
