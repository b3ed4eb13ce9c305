import { postTimelineAdvertAction as reportAdvertAction } from '@/api/content'
import { showToast } from '@/platform/dialogs'
import { topPage, type Page, type ShareCard } from '@/platform/pages'
import { shareLink } from '@/platform/share'
import { globalData } from '@/store/global-data'
import { webAddress } from '@/utils/links'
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

const send = ({ title, path }: ShareCard) => shareLink({ title, url: webAddress(path) })

/** The share menu: sends the card of the page on top to a friend. A page that answers for itself also says so itself. */
export async function sharePage() {
  const page = topPage.value
  if (!page?.shareMenu) return
  const [answer] = page.hooks.share
  if (answer) {
    const card = answer()
    return send(card).catch(() => card.fail?.())
  }

  postTimelineAdvertAction('SHARE').catch(() => {}) // The request has told the user.
  const shared = await send({ ...page.share, path: page.share.path || page.fullPath }).then(
    () => true,
    () => false,
  )
  void showToast(shared ? '分享成功' : '分享失败')
}
