import { watch } from 'vue'
import { nativePlugin, tell } from './native'
import { topPage } from './pages'

interface StatusBar {
  /** "LIGHT" is for light grounds: its text is dark. */
  setStyle(options: { style: 'LIGHT' | 'DARK' }): Promise<void>
}

/** Keeps the phone's status bar readable: each route says whether its text is black or white. */
export function watchStatusText() {
  const bar = nativePlugin<StatusBar>('StatusBar')
  if (!bar) return
  watch(
    () => topPage.value?.settings.statusText === 'white',
    (white) => tell(bar.setStyle({ style: white ? 'DARK' : 'LIGHT' })),
    { immediate: true },
  )
}
