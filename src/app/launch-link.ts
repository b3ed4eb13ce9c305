import { clearLaunchArguments, getLaunchArguments, getLaunchLink } from '@/platform/launch'
import { decode, firstPage, isTab, navigateTo, type Query } from '@/platform/pages'
import { parseUrl } from '@/platform/pages/url'
import { globalData } from '@/store/global-data'
import { saveSceneCode, saveSharerUserCode } from '@/store/sharer'
import { UrlParamHash } from '@/utils/query'

const OPEN_LINK_AFTER = 100
const LINK = /^(?:chengfeng|yuexuan):\/\/(.+)/

const pageOf = (link: string) => LINK.exec(link)?.[1] ?? ''

export const launchLinkQuery = () => parseUrl(pageOf(getLaunchLink())).query

/**
 * Keeps the channel code, the advert's click id and the new-customer flag that the app was opened with. A later link
 * replaces only those that it carries.
 */
export function readLaunchQuery(query: Query = {}) {
  if (Object.keys(query).length === 0) return
  if (query.gdt_vid) globalData.gdtVid = query.gdt_vid
  if (query.sf) globalData.sf = query.sf
  if (query.nGo) globalData.nGo = query.nGo
  if (query.weixinadinfo) globalData.weixinadinfoId = query.weixinadinfo.split('.')[0]
  if (!query.scene) return
  const scene = decode(query.scene)
  globalData.sf = (UrlParamHash(scene, 'sf') as string | undefined) || globalData.sf
  globalData.nGo = (UrlParamHash(scene, 'nGo') as string | undefined) || globalData.nGo
}

let opening: Promise<void> | undefined

/** Opens the page of the link that brought the user here, if there is one, over the app's first page. */
export function openLaunchLink() {
  opening ??= new Promise((resolve) => setTimeout(resolve, OPEN_LINK_AFTER))
    .then(() => firstPage)
    .then(openLinkedPage)
}

function openLinkedPage() {
  opening = undefined
  const url = pageOf(getLaunchArguments())
  const { query } = parseUrl(url)
  if (!url) return clearLaunchArguments()
  readLaunchQuery(query)
  // A tab that is already open doesn't load again, so it wouldn't read these values itself.
  if (isTab(url)) {
    saveSharerUserCode(query)
    saveSceneCode(query)
  }
  navigateTo(url)
  clearLaunchArguments()
}

/** Runs the task at once or, during a launch, when the page that the user came for is on top. */
export function afterLaunchLink(task: () => void) {
  if (opening) void opening.then(task)
  else task()
}
