import { analyticsInit } from '@/analytics/start'
import { senLogin } from '@/analytics/track'
import { startConfig } from '@/config/start-settings'
import { httpRequest } from '@/platform/http'
import { isNative } from '@/platform/native'
import { getCurrentPages, reLaunch, showTabBar, type Query } from '@/platform/pages'
import { writeStorage } from '@/platform/storage'
import { getNetworkType, onConnected, onWindowResize, system } from '@/platform/system'
import { globalData } from '@/store/global-data'
import { updateData } from '@/store/store'
import type { StoredRecord } from '@/store/stored-records'
import { getToken, getUserInfo, saveGuest } from '@/store/user'
import { shoppingCartCount } from './cart-badge'
import { launchLinkQuery, openLaunchLink, readLaunchQuery } from './launch-link'
import { $isResolve } from './launched'
import { setGlobalSize } from './metrics'
import { resumePayments } from './payments/open-payments'
import { startPush } from './push'
import { setGlobalStyle } from './theme'

export interface LaunchOptions {
  /** The page that the app was opened on, without a leading slash. */
  path?: string
  query?: Query
  /** WeChat's number for the place that the app was opened from. */
  scene?: number
  /** Data from the mini program that opened the app. */
  referrerInfo?: { extraData?: StoredRecord<'school_user_info'> }
  /** Sends the requests that need not wait for the theme's response. */
  onThemeRequested?: () => void
}

const SINGLE_PAGE_SCENE = 1154
/** How long the designed tabs wait for the theme before they show a failure. */
const TIMEOUT = 10_000

export function onLaunch(options: LaunchOptions) {
  updateData({ isSession: getToken() !== '' })
  // The query may come with a channel code that the first page already asks for.
  readLaunchQuery({ ...options.query, ...launchLinkQuery() })
  setTimeout($isResolve, TIMEOUT)
  if (system.platform === 'ios') void isNetwork(options)
  else resloveOnLaunch(options)
}

/** On iOS the first start asks for the network: nothing can load until the user has allowed it. */
export async function isNetwork(options: LaunchOptions) {
  const type = await getNetworkType().catch(() => 'unknown')
  if (type !== 'none') return resloveOnLaunch(options)
  // Meanwhile the first page shows its failed state, whose bar needs the metrics.
  setGlobalSize()
  const stop = onConnected(() => {
    stop()
    resloveOnLaunch(options)
    const page = getCurrentPages().at(-1)
    if (page) reLaunch(page.fullPath, { isReopened: true })
  })
}

let stopResize = () => {}

/** The launch sequence; account cancellation runs it again, without options. */
export function resloveOnLaunch({ path, scene, onThemeRequested }: LaunchOptions = {}) {
  startPush()
  showTabBar()
  setGlobalSize()
  stopResize()
  stopResize = onWindowResize(setGlobalSize)

  globalData.isSinglePage = scene === SINGLE_PAGE_SCENE
  if (path === 'pages/home/index' && !globalData.isSinglePage) globalData.showOpenScreen = true
  void setGlobalStyle()
  if (!getUserInfo()) saveGuest()
  onThemeRequested?.()
  // Only an installed app has a version to compare.
  if (isNative) void import('./update').then(({ promptUpdate }) => promptUpdate())
  globalData.tenantId = startConfig.tenantId
  if (getToken()) void shoppingCartCount()
  // Without a check for a sign-in, as guests can pay for some orders too.
  void resumePayments()
  globalData.isShowingPage = true
  if (scene) void readScene(scene)
  if (startConfig.isSen) analyticsInit()
}

/** What WeChat's scene numbers mean to the shop. */
export const getScene = async () => (await httpRequest({ url: startConfig.appScene })).data

async function readScene(scene: number) {
  const table = (await getScene().catch(() => undefined)) as Record<string, unknown> | undefined
  globalData.scene = table?.[scene]
}

export function onShow({ referrerInfo }: LaunchOptions = {}) {
  globalData.appState = 'show'
  if (referrerInfo?.extraData) writeStorage('school_user_info', referrerInfo.extraData)
  const user = getUserInfo()
  if (user) senLogin(user)
  else saveGuest()
  openLaunchLink()
}

export function onHide() {
  globalData.appState = 'hide'
}
