import { computed, watch } from 'vue'
import { nativePlugin, fireAndForget } from './native'
import { topPage } from './pages'
import { getWindowInfo } from './system'

interface SystemBars {
  /** "LIGHT" is for light backgrounds: its text is dark. */
  setStyle(options: { style: 'LIGHT' | 'DARK'; bar: 'StatusBar' }): Promise<void>
}

/**
 * Keeps the phone's status bar readable: each page says whether its text is black or white. Under older Android web views
 * the bar has a white ground of its own, since pages end below it.
 */
export function watchStatusText() {
  const bars = nativePlugin<SystemBars>('SystemBars')
  if (!bars) return
  // Until a page that opens has drawn its bar, the text stays as it was, or it would flicker.
  const isWhite = computed<boolean>((before) =>
    before !== undefined && topPage.value?.state === 'loading'
      ? before
      : (topPage.value?.viewText ?? topPage.value?.statusText) === 'white' &&
        getWindowInfo().statusBarHeight > 0,
  )
  watch(
    isWhite,
    (white) => fireAndForget(bars.setStyle({ style: white ? 'DARK' : 'LIGHT', bar: 'StatusBar' })),
    { immediate: true, flush: 'post' },
  )
}
