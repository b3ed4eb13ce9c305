import { createHub } from './hub'
import { isNative, nativePlugin, fireAndForget } from './native'
import { keepUntilClosed, readUntilClosed } from './storage'

interface AppPlugin {
  getInfo(): Promise<{ id: string; version: string; build: string }>
  getLaunchUrl(): Promise<{ url: string } | undefined>
  addListener(event: 'appUrlOpen', notify: (event: { url: string }) => void): Promise<unknown>
  addListener(event: 'appStateChange', notify: (state: { isActive: boolean }) => void): Promise<unknown>
  addListener(event: 'backButton', notify: () => void): Promise<unknown>
  exitApp(): Promise<void>
}

const app = nativePlugin<AppPlugin>('App')

let launchArguments = ''
let launchLink = ''
const links = createHub<{ open: void }>()

/** A link has reached the running app; `getLaunchArguments` returns it. */
export const onAppLink = (listener: () => void) => links.on('open', listener)

/** The link of another app or web page that opened this one, until it is cleared. */
export const getLaunchArguments = () => launchArguments
/** The link that launched the app, also after its page has been opened. */
export const getLaunchLink = () => launchLink

/** Storage key of the links that were opened already. The list lasts as long as the web view, reloads included. */
const TAKEN = 'taken-links'

/** Call it when the link's page is open. */
export function clearLaunchArguments() {
  const opened = launchArguments
  launchArguments = ''
  const taken = readUntilClosed(TAKEN)
  if (opened && !taken.includes(opened)) keepUntilClosed(TAKEN, [...taken, opened])
}

/**
 * Reads the link that opened the app; called before the app starts. No such link reaches a browser, so there the URL
 * may carry one: `/?arguments=yuexuan://pages/...`.
 *
 * A phone may end the web process of an app in the background, and reload the app when the user returns to it. The
 * shell then reports the old link again, although nobody has tapped it. Links that were opened already are ignored.
 */
export async function takeLaunchArguments() {
  launchLink = isNative
    ? ((await app?.getLaunchUrl().catch(() => undefined))?.url ?? '')
    : (new URLSearchParams(location.search).get('arguments') ?? '')
  if (!readUntilClosed(TAKEN).includes(launchLink)) launchArguments = launchLink
  fireAndForget(
    app?.addListener('appUrlOpen', ({ url }) => {
      launchArguments = url
      links.emit('open')
    }),
  )
}

/** What the phone's installer knows this app as; undefined in a browser, which always has the newest. */
export async function getInstalledVersion() {
  const info = await app?.getInfo().catch(() => undefined)
  return info && { id: info.id, versionCode: Number(info.build), versionName: info.version }
}

const visibility = createHub<{ show: void; hide: void }>()

export const onAppShow = (notify: () => void) => visibility.on('show', notify)
export const onAppHide = (notify: () => void) => visibility.on('hide', notify)
/** The document is about to go, as for a reload. */
export const onPageHide = (notify: () => void) => globalThis.addEventListener?.('pagehide', notify)

/** Reports from now on when the app comes to the front and leaves it. */
export function watchVisibility() {
  const report = (shown: boolean) => visibility.emit(shown ? 'show' : 'hide')
  if (app) fireAndForget(app.addListener('appStateChange', ({ isActive }) => report(isActive)))
  else document.addEventListener('visibilitychange', () => report(document.visibilityState === 'visible'))
}

/** The phone's own back key; a browser's works through its history. */
export const onBackKey = (pressed: () => void) => fireAndForget(app?.addListener('backButton', pressed))
export const exitApp = () => fireAndForget(app?.exitApp())
