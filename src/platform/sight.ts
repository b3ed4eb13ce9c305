/** How far from the screen, in heights of it, something still counts as near. */
const MARGIN = 1.5

type Heard = (near: boolean) => void

const listeners = new WeakMap<Element, Heard>()
const observers = new WeakMap<Element, IntersectionObserver>()

/** One observer for all that lies in one scrolling area. */
function observerOf(scroller: Element) {
  let observer = observers.get(scroller)
  if (!observer) {
    observer = new IntersectionObserver(
      (entries) => {
        for (const { target, isIntersecting, rootBounds } of entries) {
          // A covered page has no size, and all that it holds would seem far.
          if (rootBounds?.height) listeners.get(target)?.(isIntersecting)
        }
      },
      { root: scroller, rootMargin: `${MARGIN * 100}% 0%` },
    )
    observers.set(scroller, observer)
  }
  return observer
}

/** Tells whether an element of a page is on the screen or near it, now and whenever that changes. */
export function watchNear(element: Element, heard: Heard) {
  const scroller = element.closest('[data-scroller]')
  if (!scroller) return (heard(true), () => {})
  const observer = observerOf(scroller)
  listeners.set(element, heard)
  observer.observe(element)
  return () => observer.unobserve(element)
}
