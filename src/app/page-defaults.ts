import { postTimelineAdvertAction as reportAdvertAction } from '@/api/content'
import { showToast } from '@/platform/dialogs'
import { topPage, type Page } from '@/platform/pages'
import { shareCard } from '@/platform/share'
import { globalData } from '@/store/global-data'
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

/** The share menu: sends the card of the page on top, its own answer first, to a friend. */
export async function sharePage() {
  const page = topPage.value
  if (!page?.shareMenu) return
  const [answer] = page.hooks.share
  if (answer) return shareCard(answer())

  postTimelineAdvertAction('SHARE').catch(() => {}) // The request has told the user.
  const { title, imageUrl, path } = page.share
  try {
    await shareCard({ title, imageUrl, path: path || page.fullPath })
    void showToast('分享成功')
  } catch {
    void showToast('分享失败')
  }
}
