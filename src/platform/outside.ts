import { chatApp } from './chat-app'
import { phonePlugin, tell } from './native'

interface LauncherPlugin {
  openUrl(link: { url: string }): Promise<unknown>
}

/** Hands an address to the phone itself: its store, its browser, or the app that the address belongs to. */
export const openOutside = (url: string) => tell(phonePlugin<LauncherPlugin>('AppLauncher').openUrl({ url }))

/** Opens a program of the chat platform; answers whether the chat app can be asked at all. */
export function openProgram(username: string, path: string) {
  tell(chatApp?.openMiniProgram({ username, path }))
  return chatApp !== undefined
}
