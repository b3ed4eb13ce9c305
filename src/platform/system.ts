import { system, userAgent } from './device'
import { nativePlugin } from './native'

export { system }

export const isChatBrowser = () => /micromessenger/i.test(userAgent)

/** The element that holds the app: the window's width on a phone, a column of its own on a desktop. */
const appElement = () => document.getElementById('app')!

/** The app's window in px. Asking makes the browser lay the page out, so ask once and keep the response. */
export const getWindowInfo = () => ({
  windowWidth: appElement().clientWidth,
  statusBarHeight: parseFloat(getComputedStyle(appElement()).getPropertyValue('--status-bar-px')) || 0,
})

export function onWindowResize(listener: (windowWidth: number) => void) {
  const notify = () => listener(appElement().clientWidth)
  window.addEventListener('resize', notify)
  return () => window.removeEventListener('resize', notify)
}

interface NetworkPlugin {
  getStatus(): Promise<{ connected: boolean; connectionType: string }>
  addListener(
    event: 'networkStatusChange',
    notify: (status: { connected: boolean; connectionType: string }) => void,
  ): Promise<{ remove(): Promise<void> }>
}

const network = nativePlugin<NetworkPlugin>('Network')

/** "none" without a connection; otherwise what is known of it ("wifi", "cellular", "unknown"). */
export async function getNetworkType(): Promise<string> {
  if (network) return (await network.getStatus()).connectionType
  return navigator.onLine ? 'unknown' : 'none'
}

/** Reports that there is a connection again. Returns the function that stops listening. */
export function onConnected(notify: () => void): () => void {
  if (network) {
    const registered = network.addListener('networkStatusChange', ({ connected }) => {
      if (connected) notify()
    })
    return () => void registered.then((handle) => handle.remove())
  }
  window.addEventListener('online', notify)
  return () => window.removeEventListener('online', notify)
}

/** The phone as its browser describes it. */
export function getDevice() {
  const [, android, model] = /Android ([\d.]+)(?:; ([^;)]+))?/.exec(userAgent) ?? []
  const [, device, ios] = /\((iPhone|iPad)[^)]* OS ([\d_]+)/.exec(userAgent) ?? []
  return {
    platform: system.platform,
    os: android ? `Android ${android}` : ios ? `iOS ${ios.replaceAll('_', '.')}` : 'unknown',
    model: model ?? device ?? 'unknown',
    userAgent,
  }
}

interface StrayErrorListeners {
  /** An uncaught error, except those of other sites' scripts. */
  onError: (error: unknown) => void
  onRejection: (reason: unknown, promise: Promise<unknown>) => void
  /** Rejections that are no bugs; they also stay out of the console. */
  ignore: (reason: unknown) => boolean
}

export function onStrayErrors({ onError, onRejection, ignore }: StrayErrorListeners) {
  window.addEventListener('error', ({ error }) => error && onError(error))
  window.addEventListener('unhandledrejection', (event) => {
    if (ignore(event.reason)) event.preventDefault()
    else onRejection(event.reason, event.promise)
  })
}

/** Makes a value of the app reachable from the developer's console. */
export const publish = (name: string, value: unknown) => void Object.assign(window, { [name]: value })

/** Origin of the page that the app was loaded from. */
export const ownOrigin = () => location.origin

/** Sets design tokens (CSS variables) for the whole app. */
export function setStyleTokens(tokens: Record<`--${string}`, string>) {
  for (const [name, value] of Object.entries(tokens)) document.documentElement.style.setProperty(name, value)
}
