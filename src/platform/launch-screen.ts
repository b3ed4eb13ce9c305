import { nativePlugin, fireAndForget } from './native'

interface SplashScreen {
  hide(): Promise<void>
}

/**
 * Shows the launch screen's text. Laying out the first Chinese text takes long, so this waits until the first requests
 * are sent. If the app is late, index.html shows the text by itself.
 */
export function showLaunchText() {
  const text = document.getElementById('launch-text')
  if (text) text.hidden = false
}

/** The phone's launch screen stays up until the app has something to show; a browser's is part of index.html. */
export const closeLaunchScreen = () => fireAndForget(nativePlugin<SplashScreen>('SplashScreen')?.hide())
