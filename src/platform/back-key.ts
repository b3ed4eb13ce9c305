import { manifest } from '@/config/manifest'
import { showToast } from './dialogs'
import { exitApp, onBackKey } from './launch'
import { closeOverlay, getCurrentPages, navigateBack, switchTab } from './pages'

const TWICE_WITHIN = 2000

/** The phone's back key closes the pop-up or page on top. On a tab it leaves the app, at the second press. */
export function watchBackKey() {
  let pressed = -Infinity
  onBackKey(() => {
    if (closeOverlay() || navigateBack()) return
    if (getCurrentPages()[0]?.settings.tab === undefined) return switchTab(`/${manifest.entryPage}`)
    if (Date.now() - pressed < TWICE_WITHIN) return exitApp()
    pressed = Date.now()
    void showToast('再按一次退出应用')
  })
}
