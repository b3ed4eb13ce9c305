import { goBack } from './back-key'
import { hasOverlay } from './pages/overlays'
import { detourBack, getCurrentPages, isDragged, topPage } from './pages/stack'

/** A swipe starts within this many px of the left edge, and counts as one after this many px of movement. */
const EDGE = 24
const SLOP = 8
/** It goes back when it covers this part of the width, or ends faster than this many px per millisecond. */
const FAR = 0.35
const FAST = 0.5
const SNAP_BACK = { duration: 180, easing: 'ease-out' }

/** An iPhone has no back key: a swipe from the left edge drags the top page off the one below. */
export function watchEdgeSwipe() {
  const pages = document.getElementById('pages')!
  let pointer: PointerEvent
  const options = { capture: true, passive: true }
  pages.addEventListener('pointerdown', (event) => (pointer = event), options)
  pages.addEventListener('touchstart', (event) => startSwipe(pages, event, pointer), options)
}

function startSwipe(pages: HTMLElement, start: TouchEvent, pointer: PointerEvent) {
  const page = topPage.value
  const { clientX: startX, clientY: startY } = start.touches[0]
  if (startX > EDGE || start.touches.length > 1 || !page || page.settings.tab !== undefined) return

  // Unless back leads to the page below, the swipe acts as the back key without moving anything.
  const movable = getCurrentPages().length > 1 && !hasOverlay() && !detourBack()
  const view = movable ? pages.querySelector<HTMLElement>(':scope > .page-view.on-top') : null
  const listening = new AbortController()
  let isSwipe = false
  let distance = 0
  let speed = 0
  let movedAt = start.timeStamp

  function move(event: TouchEvent) {
    const right = event.touches[0].clientX - startX
    if (!isSwipe) {
      if (event.touches.length > 1) return listening.abort()
      const vertical = Math.abs(event.touches[0].clientY - startY)
      if (Math.max(Math.abs(right), vertical) < SLOP) return
      if (vertical > right) return listening.abort()
      isSwipe = true
      pointer.target!.dispatchEvent(new PointerEvent('pointercancel', pointer))
    }
    // Lists under the finger stay still.
    event.stopPropagation()
    if (event.cancelable) event.preventDefault()
    speed = (right - distance) / Math.max(1, event.timeStamp - movedAt)
    movedAt = event.timeStamp
    distance = Math.max(0, right)
    if (!view) return
    isDragged.value = true
    view.style.transform = `translateX(${distance}px)`
    view.style.boxShadow = 'var(--lift)'
  }

  async function end({ type }: TouchEvent) {
    listening.abort()
    if (!isSwipe) return
    const wanted = speed > FAST || (distance > pages.clientWidth * FAR && speed > -FAST)
    if (type === 'touchend' && wanted && page === topPage.value) goBack()
    // A page that was closed slides out from where the finger left it.
    if (view && page!.state !== 'leaving') {
      const { transform } = view.style
      view.style.transform = view.style.boxShadow = ''
      await view.animate([{ transform }, { transform: 'none' }], SNAP_BACK).finished.catch(() => {})
    }
    isDragged.value = false
  }

  // Galleries and canvases follow the pointer, but not before it is known that the finger does not swipe.
  pages.addEventListener('pointermove', (event) => event.stopPropagation(), {
    capture: true,
    signal: listening.signal,
  })
  // On the touched element itself: its events no longer reach `pages` if a render removes it during the swipe.
  const target = start.target as HTMLElement
  const options = { passive: false, signal: listening.signal }
  target.addEventListener('touchmove', move, options)
  target.addEventListener('touchend', end, options)
  target.addEventListener('touchcancel', end, options)
}
