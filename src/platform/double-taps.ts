import { watch } from 'vue'
import { topPage } from './pages/stack'

/** How long the second half of a double tap is awaited, in ms, and how far from the first it may be, in px. */
const PAUSE = 500
const REACH = 40

/**
 * When a tap brings another page to the top, an empty layer lies for a moment where the tap was: the second half of a double
 * tap would press whatever the page has there. All else of the page can be tapped at once.
 */
export function watchDoubleTaps() {
  let tap: MouseEvent | undefined
  window.addEventListener('click', (event) => (tap = event), { capture: true })

  function cover() {
    // The user has swiped back or used the back key, or the page was long in coming.
    if (!tap || performance.now() - tap.timeStamp > PAUSE) return
    // The layer is part of what scrolls, as the finger may go on to scroll at once, and as wide as the page, which still slides
    // in. On a tab page it may have to lie over the tab bar.
    const scroller =
      topPage.value?.settings.tab === undefined && document.querySelector('.on-top > .scroller')
    const place = scroller
      ? `position: sticky; float: left; width: 100%; margin-bottom: ${-2 * REACH}px`
      : `position: fixed; left: ${tap.clientX - REACH}px; width: ${2 * REACH}px`
    const layer = document.createElement('i')
    layer.style.cssText = `${place}; top: ${tap.clientY - REACH}px; height: ${2 * REACH}px; z-index: 10002`
    const holder = scroller || document.body
    holder.prepend(layer)
    setTimeout(() => layer.remove(), PAUSE)
  }
  watch(topPage, cover, { flush: 'post' })
}
