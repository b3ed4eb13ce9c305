import { nativePlugin, fireAndForget } from './native'

interface SplashScreen {
  hide(): Promise<void>
}

/**
 * The first Chinese text takes long to lay out, so it shows when the first requests are on their way. index.html shows
 * it by itself when the app is late.
 */
export function showLaunchText() {
  const text = document.getElementById('launch-text')
  if (text) text.hidden = false
}

/** The phone's launch screen stays up until the app has something to show; a browser's is part of index.html. */
export const closeLaunchScreen = () => fireAndForget(nativePlugin<SplashScreen>('SplashScreen')?.hide())
