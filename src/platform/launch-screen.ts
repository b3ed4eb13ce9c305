import { nativePlugin, fireAndForget } from './native'

interface SplashScreen {
  hide(): Promise<void>
}

/** The phone's launch screen stays up until the app has something to show; a browser's is part of index.html. */
export const closeLaunchScreen = () => fireAndForget(nativePlugin<SplashScreen>('SplashScreen')?.hide())
