/** Reports whether an element is within `distance` px of what its scroller shows, now and on every change. */
export function watchNear(element: Element, distance: number, listener: (isNear: boolean) => void) {
  const observer = new IntersectionObserver((changes) => listener(changes.at(-1)!.isIntersecting), {
    root: element.closest('[data-scroller]'),
    rootMargin: `${distance}px 0px`,
  })
  observer.observe(element)
  return () => observer.disconnect()
}
