import type { InAppBrowserPlugin, WebViewOptions } from '@capacitor/inappbrowser'
import { appConfig } from '@/config/settings'
import { isNative, fireAndForget, nativePlugin } from './native'
import { openOutside } from './outside'

/*
 * The iOS shell accepts plug-in calls from any iframe, so a stranger's page in one could read the user's token. On a
 * phone only our own web server is shown in an iframe. Other pages get a native web view, which has no plug-ins.
 */

const trustedOrigin = () => new URL(appConfig.h5HostUrl, location.href).origin

/** The shop's own server answers for this page. */
export const isOwnPage = ({ origin }: URL) =>
  origin === trustedOrigin() || (!isNative && origin === location.origin)

export const canFrame = (url: URL) => !isNative || isOwnPage(url)

let policy: HTMLMetaElement | undefined

/**
 * On a phone, stops links and redirects from taking an iframe to another origin, and calls the listener when one tried.
 * Returns the function that removes the listener.
 */
export function guardFrames(onBlocked: () => void) {
  if (isNative && !policy) {
    policy = document.createElement('meta')
    policy.httpEquiv = 'Content-Security-Policy'
    policy.content = `frame-src ${trustedOrigin()}`
    document.head.append(policy)
  }
  document.addEventListener('securitypolicyviolation', onBlocked)
  return () => document.removeEventListener('securitypolicyviolation', onBlocked)
}

/**
 * Listens to what the page of one iframe posts, and to nobody else. `originOf` names its origin, which is "null" for a
 * page that was given none of its own.
 */
export function onFrameMessage(
  frameOf: () => HTMLIFrameElement | null,
  originOf: () => string | undefined,
  listener: (data: unknown) => void,
) {
  const hear = ({ source, origin, data }: MessageEvent) => {
    const frame = frameOf()
    if (frame && source === frame.contentWindow && origin === originOf()) listener(data)
  }
  window.addEventListener('message', hear)
  return () => window.removeEventListener('message', hear)
}

const TOP = 0
const FULL_SCREEN = 2
const FROM_BELOW = 2

/** None may be missing: an iPhone reads them all. */
const OPTIONS: WebViewOptions = {
  showToolbar: true,
  toolbarPosition: TOP,
  showURL: true,
  showNavigationButtons: true,
  leftToRight: false,
  closeButtonText: '关闭',
  // The cookies that these would clear may be the app's too.
  clearCache: false,
  clearSessionCache: false,
  mediaPlaybackRequiresUserAction: false,
  customWebViewUserAgent: null,
  android: { allowZoom: false, hardwareBack: true, pauseMedia: true },
  iOS: {
    viewStyle: FULL_SCREEN,
    animationEffect: FROM_BELOW,
    allowsBackForwardNavigationGestures: true,
    allowOverScroll: true,
    allowInLineMediaPlayback: false,
    enableViewportScale: false,
    surpressIncrementalRendering: false,
  },
}

/** Shows a URL in a native web view over the app. Resolves when the user has closed it, or `signal` has. */
export async function showNativeWebView(url: URL, signal: AbortSignal) {
  const browser = nativePlugin<InAppBrowserPlugin>('InAppBrowser')
  // Without the plug-in, the phone's browser shows the page. Phones refuse plain connections to the app, but not to it.
  if (!browser || (url.protocol === 'http:' && !isOwnPage(url))) return openOutside(url.href)
  let onClosed = () => {}
  const closed = new Promise<void>((resolve) => (onClosed = resolve))
  const close = () => {
    fireAndForget(browser.close())
    onClosed()
  }
  let listener
  try {
    listener = await browser.addListener('browserClosed', onClosed)
    if (signal.aborted) return
    signal.addEventListener('abort', close)
    await browser.openInWebView({ url: url.href, options: OPTIONS })
    await closed
  } catch {
    if (!signal.aborted) openOutside(url.href)
  } finally {
    signal.removeEventListener('abort', close)
    fireAndForget(listener?.remove())
  }
}
