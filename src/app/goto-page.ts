import { erpOpenIdBind } from '@/api/account'
import { webPage } from '@/app/links'
import { startConfig } from '@/config/start-settings'
import { chatApp } from '@/platform/chat-app'
import { loadForTap, showToast } from '@/platform/dialogs'
import { openProgram } from '@/platform/outside'
import {
  getCurrentPages,
  isTab,
  navigateTo,
  redirectTo,
  refreshShown,
  reLaunch,
  topMustStay,
  topPage,
} from '@/platform/pages'
import { writeStorage } from '@/platform/storage'
import { EventBus } from '@/store/event-bus'
import { isUserLogin, LOGIN_PAGE } from '@/utils/login'
import { parseJson } from '@/utils/values'
import { withSourceModule } from './navigate'
import { postTimelineAdvertAction } from './page-defaults'

/*
 * Links that the store's operators have entered in the page designer: the URL of a page, a tab page with a parameter,
 * an action ("api:..."), a URL with a prefix ("customUrl:..."), a WeChat mini program ("mpUrl:" and a JSON record) or
 * the name of a dialog.
 */

/** With this many pages open, a page of that kind replaces the current one. Each kind has its own numbers. */
const REPLACING_DEPTHS = { web: [10, 7, 6], page: [10, 8, 5, 7], program: [10, 8] }

/** Passed as the depth: the page never replaces the current one, however many are open. */
export const ALWAYS_PUSHED = 0

/** Where a guest gets after signing in for a link. A link that isn't a page leads back to where it was tapped. */
export function returnUrlOf(link: string) {
  const url = link.replace(/^customUrl:/, '')
  if (isWebUrl(url)) return webPage(url)
  return /^\w+:/.test(url) ? getCurrentPages().at(-1)?.fullPath : url
}

interface Caller {
  depth: number
  /** Always replace the current page. */
  force: boolean
}

/** Follows a designer's link. Goods pages report that they were opened from one. */
export function gotoPage(link: string | undefined, depth = getCurrentPages().length, { force = false } = {}) {
  if (link) follow(withSourceModule(link, '热区组件'), { depth, force })
}

/** Follows a link from outside of the designed pages, as in an advert, a message or a prize. It is opened unchanged. */
export function openLink(link: string | undefined, depth = getCurrentPages().length) {
  if (link) follow(link, { depth, force: false })
}

/** Follows an entry of the goods categories, which leads to the goods list unless it says otherwise. */
export const gotoCategoryPage = (link: string | undefined) =>
  follow(link || '/pages/goods/goods-list/index', { depth: getCurrentPages().length, force: false })

function follow(link: string, caller: Caller) {
  const [, action] = /^api:(\w+)/.exec(link) ?? []
  if (action === 'receiveCoupon') void claim(link, 'receiveCoupon')
  else if (action === 'receiveOfflineCoupon') void claim(link, 'receiveStoreCoupon')
  else if (link.startsWith('mpUrl:')) openProgramLink(link.slice('mpUrl:'.length), caller)
  else if (link === NORTHEAST_ACTIVITY) EventBus.emit(NORTHEAST_ACTIVITY)
  else open(link.replace(/^customUrl:/, ''), 'page', caller)
}

export const NORTHEAST_ACTIVITY = 'dialog:showNortheastActivity'

const isWebUrl = (url: string) => /^https?:\/\//i.test(url)

function open(url: string, kind: 'page' | 'program', { depth, force }: Caller) {
  if (isTab(url)) return openTab(url, force)
  const isWeb = isWebUrl(url)
  const replaces = force || (REPLACING_DEPTHS[isWeb ? 'web' : kind].includes(depth) && !topMustStay())
  const openPage = replaces ? redirectTo : navigateTo
  openPage(isWeb ? webPage(url) : url)
}

/** A tab page takes no query: it reads the link's first pair from storage when it shows. */
function openTab(link: string, force: boolean) {
  const [pair] = (link.split('?')[1] ?? '').split('&')
  const [key, ...value] = pair.split('=')
  // `selectPoi` is the only pair that a tab reads so far.
  if (value.length) writeStorage(`tab-${key}` as 'tab-selectPoi', value.join('='))
  const openPage = force ? redirectTo : navigateTo
  const { value: before } = topPage
  openPage(link)
  // A link on the tab itself leaves it in sight.
  if (value.length && topPage.value === before) refreshShown()
}

/* Coupons */

/** Claims the coupon that the link's second pair names, whatever the pair is called. */
async function claim(link: string, action: 'receiveCoupon' | 'receiveStoreCoupon') {
  if (!link.includes('?') || !link.includes('&')) return
  const id = link.split('&')[1].split('=')[1]
  if (!(Number(id) > 0)) return showToast('请先配置优惠券链接')
  const links = await loadForTap(import('./coupon-links'))
  await links?.[action](id)
}

/* WeChat mini programs */

interface ProgramLink {
  /** 1: a page of this app; 2: another mini program. */
  type?: number | string
  pageUrl?: string
  appId?: string
}

export const LIVE_PLAYER = `plugin-private://${startConfig.livePlayerId}/pages/live-player-plugin`
const BUSINESS_CIRCLE = 'plugin://business-circle-plugin/index'
/** Signs a customer in for the business circle; the login page reads both pairs. */
export const BUSINESS_CIRCLE_LOGIN = `/${LOGIN_PAGE}?fromChannel=SMART&&reUrl=business-circle-plugin`

function openProgramLink(text: string, caller: Caller) {
  const { type, pageUrl = '', appId = '' } = parseJson<ProgramLink>(text) ?? {}
  const isLive = pageUrl.startsWith(LIVE_PLAYER)
  if (isLive) postTimelineAdvertAction('LIVE_STREAM')
  if (pageUrl.startsWith(BUSINESS_CIRCLE)) return joinBusinessCircle(pageUrl)
  if (Number(type) === 2) void gotoProgram(appId, pageUrl)
  if (Number(type) !== 1) return
  // WeChat's live player only runs in the shop's mini program.
  if (isLive) void gotoProgram(startConfig.originAppid, pageUrl)
  else open(pageUrl, 'program', caller)
}

/** Opens a page of a WeChat mini program, and tells the user when it can't. */
export async function gotoProgram(appId: string, path: string) {
  if (!chatApp) void showToast('请在手机APP中打开')
  else if (!(await openProgram(appId, path))) void showToast('打开失败')
}

function joinBusinessCircle(pageUrl: string) {
  if (!pageUrl.split('mch_id=')[1]) void showToast('请给链接添加商户号')
  if (isUserLogin()) void erpOpenIdBind({ channelId: 'SMART' })
  else reLaunch(BUSINESS_CIRCLE_LOGIN)
}
