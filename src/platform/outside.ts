import { chatApp } from './chat-app'
import { isNative, phonePlugin, fireAndForget } from './native'
import { resultTimeout } from './payment/result-timeout'

interface LauncherPlugin {
  openUrl(link: { url: string }): Promise<unknown>
}

/** Hands a URL to the phone itself: its store, its browser, or the app that the URL belongs to. */
export const openOutside = (url: string) =>
  fireAndForget(phonePlugin<LauncherPlugin>('AppLauncher').openUrl({ url }))

/** Opens a URL of another app's scheme, such as "tel:". A phone's browser can do that too, and stays on its page. */
export const openScheme = (url: string) => (isNative ? openOutside(url) : location.assign(url))

export const succeeds = async (call: Promise<unknown> | undefined) =>
  call?.then(
    () => true,
    () => false,
  ) ?? false

/** Opens a WeChat mini program. Resolves with whether it opened, which it never does in a browser. */
export async function openProgram(username: string, path = '') {
  const call = chatApp?.openMiniProgram({ username, path })
  // Few programs answer. The next call would make the plug-in reject this one, long after its program was open.
  return succeeds(call && Promise.race([call, resultTimeout(call)]))
}
