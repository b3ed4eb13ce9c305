import { nativePlugin, fireAndForget } from './native'
import { system } from './system'

interface PrivacyScreen {
  enable(): Promise<void>
  disable(): Promise<void>
  addListener(event: 'screenshotTaken', listener: () => void): Promise<{ remove(): Promise<void> }>
}

const plugin = () => nativePlugin<PrivacyScreen>('PrivacyScreen')

/** The flag belongs to the app's one window, so it stays until its last holder lets go. */
let holders = 0

/** Marks Android's window as secure, which refuses screenshots. Returns the function that undoes it. */
export function blockCapture() {
  if (system.platform !== 'android') return () => {}
  if (holders++ === 0) fireAndForget(plugin()?.enable())
  return () => {
    if (--holders === 0) fireAndForget(plugin()?.disable())
  }
}

/** Reports the user's screenshots; a browser never does. Returns the function that stops listening. */
export function onUserScreenshot(listener: () => void) {
  const added = plugin()?.addListener('screenshotTaken', listener)
  fireAndForget(added)
  return () => fireAndForget(added?.then((handle) => handle.remove()))
}
