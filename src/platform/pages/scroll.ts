import { kept, scrollerOf } from './scroller'

/** The page around an element is too short to be scrolled. An element that is hidden has no page to fill. */
export function hasRoomBelow(element: Element) {
  const scroller = element.getClientRects().length ? scrollerOf(element) : null
  return scroller !== null && scroller.scrollHeight <= scroller.clientHeight
}

/** Between a bar and what was scrolled into view, in px. `PageView` has the same below the page's own bar. */
const CLEAR = 8

/**
 * Whatever the browser scrolls into view around this element, such as a field that gets the keyboard, stays above a bar
 * of so many px at the page's foot.
 */
export function keepAboveFoot(element: Element, height: number) {
  const scroller = scrollerOf(element)
  if (scroller) scroller.style.scrollPaddingBottom = `${height + CLEAR}px`
}

/** How much of a scroller's top is covered by bars that stick there above an element, in px. */
function coveredAbove(element: Element, scroller: Element) {
  const bar = scroller.querySelector('[data-bar]')
  let covered = bar ? bar.getBoundingClientRect().bottom - scroller.getBoundingClientRect().top : 0
  for (let each = element; each !== scroller; each = each.parentElement!) {
    let before = each.previousElementSibling
    for (; before; before = before.previousElementSibling) {
      const { position, top } = getComputedStyle(before)
      if (position === 'sticky') covered = Math.max(covered, parseFloat(top) + before.clientHeight)
    }
  }
  return covered
}

/**
 * For a list that begins anew: if its start has been scrolled past, it comes back into view. Until the returned function
 * is called, the browser doesn't keep in place what stands below the list, which would scroll it away again.
 */
export function showFromStart(element: Element) {
  const scroller = element.getClientRects().length ? scrollerOf(element) : null
  if (!scroller) return () => {}
  const top = element.getBoundingClientRect().top - scroller.getBoundingClientRect().top
  scroller.scrollTop += Math.min(0, top - coveredAbove(element, scroller))
  scroller.style.overflowAnchor = 'none'
  return () => scroller.style.removeProperty('overflow-anchor')
}

/** For how long an element that was scrolled to is kept in its place, in ms. */
const KEPT = 5000

let glide = 0

const isCalm = () => matchMedia('(prefers-reduced-motion: reduce)').matches

/**
 * Scrolls the page until an element stands at the top of what it shows: under its bar, when it has one. The element
 * is looked at again in every frame, since pictures above it may still be arriving, also once it is there: Safari would
 * let them push it away. A finger ends the move.
 */
export function scrollToElement(element: Element, duration: number) {
  const scroller = scrollerOf(element)
  if (!scroller) return
  const bar = scroller.querySelector('[data-bar]')
  const from = scroller.scrollTop
  const start = performance.now() - (isCalm() ? duration : 0)
  let reached: number | undefined

  const step = () => {
    // Something else has scrolled the page, or has taken the element away.
    if (!element.isConnected || (reached ?? scroller.scrollTop) !== scroller.scrollTop) return stop()
    const time = performance.now() - start
    const done = Math.min(1, time / duration)
    const top = bar ? bar.getBoundingClientRect().bottom : scroller.getBoundingClientRect().top
    const to = scroller.scrollTop + element.getBoundingClientRect().top - top
    scroller.scrollTop = from + (to - from) * (1 - (1 - done) ** 3)
    if (done === 1) reached = scroller.scrollTop
    if (time < KEPT) glide = requestAnimationFrame(step)
    else stop()
  }
  const stop = () => {
    cancelAnimationFrame(glide)
    kept.scroller = undefined
  }
  stop()
  kept.scroller = scroller
  scroller.addEventListener('touchstart', stop, { once: true, passive: true })
  step()
}
