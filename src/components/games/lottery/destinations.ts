import { ALWAYS_PUSHED, gotoPage } from '@/app/goto-page'
import { toPage } from '@/app/navigate'
import { appConfig } from '@/config/settings'
import { pageUrl, topPage } from '@/platform/pages'

const SUBSIDY_PAGE = 'pages/micro-page/index'

/** Whether a lottery's link leads to the page that the user is on. Its one parameter counts, whatever it is called. */
export function isHere(link: string) {
  const { route, options } = topPage.value!
  const [, value = ''] = (link.split('?')[1] ?? '').split('=')
  return link.includes(route) && (options.id || options.scene || '') === decodeURIComponent(value)
}

const TABS_WITHOUT_SLASH = /^pages\//

export const followGoTo = (link: string) =>
  gotoPage(link.replace(TABS_WITHOUT_SLASH, '/pages/'), ALWAYS_PUSHED)

export const isOnSubsidyPage = () =>
  topPage.value!.route === SUBSIDY_PAGE && topPage.value!.options.id === appConfig.subsidyPageId

/** The designed page where subsidies and points are spent. */
export const openSubsidyPage = () => toPage(pageUrl(`/${SUBSIDY_PAGE}`, { id: appConfig.subsidyPageId }))
