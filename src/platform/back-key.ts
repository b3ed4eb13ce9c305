import { manifest } from '@/config/manifest'
import { showToast } from './dialogs'
import { exitApp, onBackKey } from './launch'
import { closeOverlay, getCurrentPages, leavePage, switchTab } from './pages'

const TWICE_WITHIN = 2000

/** Closes the dialog, pop-up or page on top; a page with none below gives way to the home tab. False on a bare tab. */
export function goBack() {
  if (closeOverlay() || leavePage()) return true
  return getCurrentPages()[0]?.settings.tab === undefined && switchTab(`/${manifest.entryPage}`)
}

/** A keyboard's Escape key closes what the back key would, but no page. No control sees it then. */
function watchEscapeKey() {
  const pressed = (event: KeyboardEvent) => {
    if (event.key === 'Escape' && !event.isComposing && closeOverlay()) event.stopPropagation()
  }
  window.addEventListener('keydown', pressed, { capture: true })
}

/** The phone's back key goes back. On a tab it leaves the app, at the second press. */
export function watchBackKey() {
  watchEscapeKey()
  let pressed = -Infinity
  onBackKey(() => {
    if (goBack()) return
    if (Date.now() - pressed < TWICE_WITHIN) return exitApp()
    pressed = Date.now()
    void showToast('再按一次退出应用')
  })
}
