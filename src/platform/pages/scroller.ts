/** What scrolls an element: its page, or a box of its own within the page. */
export const scrollerOf = (element: Element) => element.closest<HTMLElement>('[data-scroller]')

/** Puts the page around an element back to its top. */
export const scrollToTop = (element: Element) => scrollerOf(element)?.scrollTo(0, 0)

let isHeld = false

/** What `scrollToElement` keeps in its place by itself. */
export const kept: { scroller?: Element } = {}

/**
 * Call it before something above the screen changes its height: what is on screen stays in its place. Chromium does so by
 * itself, Safari doesn't.
 */
export function holdStill() {
  if (isHeld || CSS.supports('overflow-anchor', 'auto')) return
  const seen = document.elementFromPoint(innerWidth / 2, innerHeight / 2)
  const scroller = seen && scrollerOf(seen)
  // At its start a page stays there.
  if (!scroller || !scroller.scrollTop || scroller === kept.scroller) return
  const place = () => scroller.scrollTop + seen.getBoundingClientRect().top
  const before = place()
  isHeld = true
  requestAnimationFrame(() => {
    isHeld = false
    if (seen.isConnected) scroller.scrollTop += place() - before
  })
}
