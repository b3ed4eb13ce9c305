import type { Page, Request } from 'playwright-core'
import { expect } from 'vitest'

const running = new WeakMap<Page, Set<Request>>()

/** Keeps track of a page's running API requests, for `apiIdle`. */
export function trackRequests(page: Page) {
  const requests = new Set<Request>()
  running.set(page, requests)
  page.on('request', (request) => request.resourceType() === 'fetch' && requests.add(request))
  page.on('requestfinished', (request) => requests.delete(request))
  page.on('requestfailed', (request) => requests.delete(request))
}

/** Waits until no request runs, three checks in a row. A long jump of the clock would make running ones time out. */
export async function apiIdle(page: Page) {
  let idleChecks = 0
  await expect
    .poll(() => (idleChecks = running.get(page)!.size ? 0 : idleChecks + 1), { interval: 150 })
    .toBeGreaterThan(2)
}
