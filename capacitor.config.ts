import type { CapacitorConfig } from '@capacitor/cli'
import { KeyboardResize } from '@capacitor/keyboard'

const config: CapacitorConfig = {
  appId: 'com.chengfeng.qinghe',
  appName: '青禾悦选APP',
  webDir: 'dist',
  // As `build.target` in vite.config.ts. The shell only logs an older web view; index.html tells the user.
  android: { minWebViewVersion: 111 },
  plugins: {
    // Requests are sent by native code, because the API's origin differs from that of the app's own files.
    CapacitorHttp: { enabled: true },
    CapacitorCookies: { enabled: true },
    // The launch screen stays until the first page has something to show.
    SplashScreen: { launchAutoHide: false, backgroundColor: '#f5f5f7' },
    // The app keeps itself above the keyboard; on Android only the plug-in makes its window lower.
    Keyboard: { resize: KeyboardResize.None, resizeOnFullScreen: true },
    // Off by default: only the gift-card pay code turns it on.
    PrivacyScreen: { enable: false },
    // Pages draw their own bar below the status bar.
    StatusBar: { overlaysWebView: true },
  },
}

export default config
