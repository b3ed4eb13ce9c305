import type { CapacitorConfig } from '@capacitor/cli'
import { KeyboardResize } from '@capacitor/keyboard'

const config: CapacitorConfig = {
  appId: 'com.chengfeng.qinghe',
  appName: '青禾悦选APP',
  webDir: 'dist',
  // As `build.target` in vite.config.ts. The shell only logs an older web view; index.html tells the user.
  android: { minWebViewVersion: 99 },
  plugins: {
    // Requests are sent by native code, because the API's origin differs from that of the app's own files.
    CapacitorHttp: { enabled: true },
    CapacitorCookies: { enabled: true },
    // The launch screen stays until the first page has something to show. It must not fade: Android 12 would then leave the
    // status bar's text white.
    SplashScreen: { launchAutoHide: false, launchFadeOutDuration: 0, backgroundColor: '#f5f5f7' },
    // The window ends above the keyboard, or a form at a page's foot would lie under it. With the plug-in, an iPhone's web
    // view doesn't learn of the keyboard in any other way. On Android `SystemBars` sees to it.
    Keyboard: { resize: KeyboardResize.Native },
    // Off by default: only the gift-card pay code turns it on, and on Android alone. An iPhone's window is left as it is.
    PrivacyScreen: { enable: false, preventScreenshots: false },
    // Pages reach under the system's bars. On Android, web views before 140 end between them.
    SystemBars: { insetsHandling: 'native', initialViewportFitValueHint: 'cover', style: 'LIGHT' },
  },
}

export default config
