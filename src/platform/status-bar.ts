import { watch } from 'vue'
import { nativePlugin, fireAndForget } from './native'
import { topPage } from './pages'
import { getWindowInfo, setStyleTokens, system } from './system'

interface StatusBar {
  /** "LIGHT" is for light backgrounds: its text is dark. */
  setStyle(options: { style: 'LIGHT' | 'DARK' }): Promise<void>
  getInfo(): Promise<{ overlays: boolean; height: number }>
}

/** Older Android web views report no top inset under the status bar, so the plug-in's height is used instead. */
export async function reserveStatusBar() {
  const bar = system.platform === 'android' ? nativePlugin<StatusBar>('StatusBar') : undefined
  const info = await bar?.getInfo().catch(() => undefined)
  if (info?.overlays && !getWindowInfo().statusBarHeight) setStyleTokens({ '--safe-top': `${info.height}px` })
}

/** Keeps the phone's status bar readable: each route says whether its text is black or white. */
export function watchStatusText() {
  const bar = nativePlugin<StatusBar>('StatusBar')
  if (!bar) return
  watch(
    () => topPage.value?.settings.statusText === 'white',
    (white) => fireAndForget(bar.setStyle({ style: white ? 'DARK' : 'LIGHT' })),
    { immediate: true },
  )
}
