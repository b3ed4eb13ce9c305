import { analyticsInit } from '@/analytics/start'
import { senLogin } from '@/analytics/track'
import { appConfig } from '@/config/settings'
import { httpRequest } from '@/platform/http'
import { clearLaunchArguments, getLaunchArguments } from '@/platform/launch'
import {
  decode,
  firstPage,
  getCurrentPages,
  navigateTo,
  reLaunch,
  showTabBar,
  type Query,
} from '@/platform/pages'
import { writeStorage } from '@/platform/storage'
import { getNetworkType, onNetworkStatusChange, onWindowResize, system } from '@/platform/system'
import { globalData } from '@/store/global-data'
import { updateData } from '@/store/store'
import { getToken, getUserInfo, saveGuest } from '@/store/user'
import { UrlParamHash } from '@/utils/query'
import { shoppingCartCount } from './cart-badge'
import { $isResolve } from './launched'
import { setGlobalSize } from './metrics'
import { startPush } from './push'
import { setGlobalStyle } from './theme'
import { promptUpdate } from './update'

export interface LaunchOptions {
  /** The page that the app was opened on, without a leading slash. */
  path?: string
  query?: Query
  /** Number of the chat platform's place that the app was opened from. */
  scene?: number
  /** What a launching program hands over. */
  referrerInfo?: { extraData?: unknown }
}

const SINGLE_PAGE_SCENE = 1154
/** The designed tabs wait this long for the theme; then they say that it did not come. */
const PATIENCE = 10_000

export function onLaunch(options: LaunchOptions) {
  updateData({ isSession: getToken() !== '' })
  // The query may come with a channel code that the first page already asks for.
  readLaunchQuery(options.query)
  setTimeout($isResolve, PATIENCE)
  if (system.platform === 'ios') void isNetwork(options)
  else resloveOnLaunch(options)
}

/** On iOS the first start asks for the network: nothing can load until the user has allowed it. */
export async function isNetwork(options: LaunchOptions) {
  const type = await getNetworkType().catch(() => 'unknown')
  if (type !== 'none') return resloveOnLaunch(options)
  // Until then the first page says that nothing could be loaded, and needs its bar for that.
  setGlobalSize()
  const stop = onNetworkStatusChange(({ isConnected }) => {
    if (!isConnected) return
    stop()
    resloveOnLaunch(options)
    const page = getCurrentPages().at(-1)
    if (page) reLaunch(page.fullPath)
  })
}

function readLaunchQuery(query: Query = {}) {
  if (Object.keys(query).length === 0) return
  if (query.gdt_vid) globalData.gdtVid = query.gdt_vid
  globalData.sf = query.sf
  globalData.nGo = query.nGo
  if (query.weixinadinfo) globalData.weixinadinfoId = query.weixinadinfo.split('.')[0]
  if (!query.scene) return
  const scene = decode(query.scene)
  globalData.sf = (UrlParamHash(scene, 'sf') as string | undefined) || globalData.sf
  globalData.nGo = (UrlParamHash(scene, 'nGo') as string | undefined) || globalData.nGo
}

let stopResize = () => {}

/** The launch sequence; account cancellation runs it again, without options. */
export function resloveOnLaunch({ path, scene }: LaunchOptions = {}) {
  startPush()
  showTabBar()
  setGlobalSize()
  stopResize()
  stopResize = onWindowResize(setGlobalSize)

  globalData.isSinglePage = scene === SINGLE_PAGE_SCENE
  if (path === 'pages/home/index' && !globalData.isSinglePage) globalData.showOpenScreen = true
  void setGlobalStyle()
  if (!getUserInfo()) saveGuest()
  void promptUpdate()
  globalData.tenantId = appConfig.tenantId
  if (getToken()) void shoppingCartCount()
  globalData.isShowingPage = true
  if (scene) void readScene(scene)
  if (appConfig.isSen) analyticsInit()
}

/** What the launch scenes of the chat platform mean to the shop, by their numbers. */
export const getScene = async () => (await httpRequest({ url: appConfig.appScene })).data

async function readScene(scene: number) {
  const table = (await getScene().catch(() => undefined)) as Record<string, unknown> | undefined
  globalData.scene = table?.[scene]
}

const OPEN_LINK_AFTER = 100
const LINK = /^(?:chengfeng|yuexuan):\/\/(.+)/

export function onShow({ referrerInfo }: LaunchOptions = {}) {
  globalData.appState = 'show'
  if (referrerInfo?.extraData) writeStorage('school_user_info', referrerInfo.extraData)
  const user = getUserInfo()
  if (user) senLogin(user)
  else saveGuest()
  setTimeout(openLaunchLink, OPEN_LINK_AFTER)
}

/** The one place that reads a link which opened the app, so that its page opens once. */
async function openLaunchLink() {
  await firstPage
  const target = LINK.exec(getLaunchArguments())?.[1]
  clearLaunchArguments()
  if (target) navigateTo(target)
}

export function onHide() {
  globalData.appState = 'hide'
}
