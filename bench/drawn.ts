import type { Page } from 'playwright-core'

export const median = (values: number[]) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]

export const ms = (values: number[]) => `${Math.round(median(values))} ms`

/** Notes, by the page's own clock, when the banner of each page has come and been drawn. */
export const noteBlocks = () => {
  document.addEventListener(
    'load',
    ({ target }) => {
      const picture = target as HTMLElement
      if (!picture.matches?.('.hot > img[src*="/banners/"]')) return
      const route = picture.closest<HTMLElement>('[data-route]')!.dataset.route!
      requestAnimationFrame(() => requestAnimationFrame(() => performance.mark(`drawn ${route}`)))
    },
    true,
  )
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
