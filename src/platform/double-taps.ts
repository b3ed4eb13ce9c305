import { watch } from 'vue'
import { topDialog } from './pages/dialog-focus'
import { topPage } from './pages/stack'

/** How long the second half of a double tap is awaited, in ms, and how far from the first it may be, in px. */
const PAUSE = 500
const REACH = 40

/** Some tap again because nothing seems to happen, and see too late that it has. */
const LONG_PAUSE = 900

const LONGEST_SWIPE = 2000

/**
 * What a tap on one of its buttons may take away: a row of a `PagedList`, a row to swipe, and a dialog. Rows of a list with
 * `entryHeight` don't match, as scrolling takes them away too.
 */
const PASSING = '.body > .item, .swipe-row, [role="dialog"]'

/**
 * When a tap brings another page or a dialog to the top, or when the row or the dialog that was tapped goes, an empty layer
 * lies for a moment where the tap was: the second half of a double tap would press whatever comes there. All else can be tapped
 * at once.
 */
export function watchDoubleTaps() {
  let tap: MouseEvent | undefined
  /** When it was handled: a phone that stutters lets taps wait, and then handles them all at once. */
  let handledAt = -Infinity
  /** How long that was ago when the page on top was opened. */
  let passed = Infinity
  /** When that page had been rendered. Its file may come after the page itself. */
  let renderedAt = 0
  let watcher: MutationObserver | undefined

  const isOn = (control: string) => (tap!.target as Element).closest(control) !== null
  /** Some close one dialog after another, and a tap on "×" is seen to work. */
  const longPause = () => (isOn('[aria-label="关闭"]') ? PAUSE : LONG_PAUSE)

  function cover(pause: number, isNewPage = false) {
    const { clientX, clientY } = tap!
    // The layer is part of what scrolls, as the finger may go on to scroll at once, unless it has to lie over a dialog or the
    // tab bar. A dialog of the page below doesn't count.
    const page = document.querySelector('.on-top > .scroller')
    const isOverBar =
      topPage.value?.settings.tab !== undefined && (isNewPage || clientY + REACH > page!.clientHeight)
    const scroller = !isOverBar && !topDialog.value?.element.closest('.on-top, #overlays') && page
    // The finger may go on to swipe the row that has come there. The layer moves with it, off the buttons that appear. After a tap
    // in a dialog, the row below may be the one that goes, and would take the layer with it.
    const row =
      scroller &&
      !isNewPage &&
      isOn('.swipe-row') &&
      document
        .elementsFromPoint(clientX, clientY)
        .find((element) => scroller.contains(element))
        ?.closest('.swipe-row > .slider')
    const around = (x: number) => `left: ${x - REACH}px; width: ${2 * REACH}px`
    let place = `position: fixed; ${around(clientX)}`
    let y = clientY
    if (row) {
      const { left, top } = row.getBoundingClientRect()
      place = `position: absolute; ${around(clientX - left)}`
      y -= top
    } else if (scroller) {
      // Sticky elements keep off the padding, which a page has on a tablet.
      const start = scroller.getBoundingClientRect().left + parseFloat(getComputedStyle(scroller).paddingLeft)
      // A new page still slides in, so all its width is covered.
      const width = isNewPage ? 'width: 100%' : around(clientX - start)
      place = `position: sticky; float: left; margin-bottom: ${-2 * REACH}px; ${width}`
    }
    const layer = document.createElement('i')
    layer.style.cssText = `${place}; top: ${y - REACH}px; height: ${2 * REACH}px; z-index: 10002`
    const holder = row || scroller || document.body
    holder.prepend(layer)
    setTimeout(() => (layer.style.cssText = 'display: none'), pause)
    // A finger that has begun to swipe there needs it longer: without it the browser would swallow the next tap.
    setTimeout(() => layer.remove(), pause + LONGEST_SWIPE)
  }

  function remember(event: MouseEvent) {
    // Keys and scripts click at no place.
    if (!event.clientX) return
    // It has waited since before this page was there, and would press what nobody has seen. On a phone whose taps are stamped by
    // a clock that is behind, all look so, but those that have waited come soon after the page.
    const isLate = event.timeStamp < renderedAt && performance.now() < renderedAt + LONG_PAUSE
    if (isLate && (event.target as Element).closest('.page-view')) {
      event.preventDefault()
      event.stopImmediatePropagation()
      return
    }
    tap = event
    handledAt = performance.now()
    watcher?.disconnect()
    const passing = (event.target as Element).closest(PASSING)
    if (!passing) return
    watcher = new MutationObserver(() => {
      if (passing.isConnected) return
      watcher!.disconnect()
      cover(longPause())
    })
    // It may go together with what holds it.
    for (let holder = passing.parentElement; holder; holder = holder.parentElement)
      watcher.observe(holder, { childList: true })
  }
  window.addEventListener('click', remember, { capture: true })

  watch(topPage, () => (passed = performance.now() - handledAt), { flush: 'sync' })
  watch([topPage, () => topPage.value?.component], () => (renderedAt = performance.now()), { flush: 'post' })
  watch(
    topPage,
    () => {
      watcher?.disconnect()
      // The user has swiped back or used the back key, or the page was long in coming.
      if (passed > PAUSE) return
      // A button to buy opens a page with another at its place, which would order.
      cover(isOn('.bottom-bar') ? Math.max(PAUSE, LONG_PAUSE - passed) : PAUSE, true)
    },
    { flush: 'post' },
  )

  // A dialog has come, gone or taken another's place since the tap. Dialogs have layers of their own (`controls.css`), which end
  // sooner.
  watch(topDialog, (dialog) => {
    // `PicturePreview` is swiped at once, and a second tap only closes it.
    if (dialog?.element.matches('.preview')) return
    const rest = tap ? tap.timeStamp + longPause() - performance.now() : 0
    if (rest > 0) cover(rest)
  })
}
