import type { Page } from 'playwright-core'

/** How often a measurement is made. Its median counts. */
export const RUNS = 7

export const median = (values: number[]) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]

export const ms = (values: number[]) => `${Math.round(median(values))} ms`

interface ElementTiming extends PerformanceEntry {
  identifier: string
  renderTime: number
}

/** Records when each page's banner was painted (by the browser's element timing), and when its skeleton went. */
export const noteBlocks = () => {
  let isCovered = false
  new MutationObserver(() => {
    const wasCovered = isCovered
    isCovered = Boolean(document.querySelector('.page-view .skeleton'))
    if (wasCovered && !isCovered) performance.mark('uncovered')
    for (const picture of document.querySelectorAll('.hot > img[src*="/banners/"]:not([elementtiming])')) {
      picture.setAttribute('elementtiming', picture.closest<HTMLElement>('[data-route]')!.dataset.route!)
    }
  }).observe(document, { childList: true, subtree: true })

  new PerformanceObserver((list) => {
    for (const { identifier, renderTime } of list.getEntries() as ElementTiming[]) {
      performance.mark(`drawn ${identifier}`, { startTime: renderTime })
    }
  }).observe({ type: 'element' })
}

/** Milliseconds until the first block of a route stands: from opening the app, or from a tap. */
export const untilDrawn = (page: Page, route: string, tapped?: string) =>
  page.evaluate(
    async ([mark, selector]) => {
      performance.clearMarks(mark)
      const start = selector ? performance.now() : 0
      if (selector) document.querySelector<HTMLElement>(selector)!.click()
      while (!performance.getEntriesByName(mark).length) await new Promise((next) => setTimeout(next, 20))
      return performance.getEntriesByName(mark)[0].startTime - start
    },
    [`drawn ${route}`, tapped] as const,
  )
