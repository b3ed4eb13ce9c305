/** What scrolls an element: its page, or a box of its own within the page. */
export const scrollerOf = (element: Element) => element.closest<HTMLElement>('[data-scroller]')

/** Puts the page around an element back to its top. */
export const scrollToTop = (element: Element) => scrollerOf(element)?.scrollTo(0, 0)
