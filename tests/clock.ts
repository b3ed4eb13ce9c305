import type { Locator, Page, Request } from 'playwright-core'
import { expect } from 'vitest'

const running = new WeakMap<Page, Set<Request>>()

/** Scripts and styles count too: the code in them may send requests as soon as it arrives. */
const TRACKED = ['fetch', 'script', 'stylesheet']

/** Keeps track of a page's running requests; `shop.open` calls it. */
export function trackRequests(page: Page) {
  const requests = new Set<Request>()
  running.set(page, requests)
  page.on('request', (request) => TRACKED.includes(request.resourceType()) && requests.add(request))
  page.on('requestfinished', (request) => requests.delete(request))
  page.on('requestfailed', (request) => requests.delete(request))
}

/** The call to the page waits until it is no longer busy: otherwise it could seem idle just before its next request. */
const isRequesting = (page: Page) => page.evaluate('0').then(() => running.get(page)!.size > 0)

const responsesArrive = (page: Page) => expect.poll(() => isRequesting(page), { interval: 20 }).toBe(false)

/** Waits until no request runs, three checks in a row. */
export async function apiIdle(page: Page) {
  let idleChecks = 0
  await expect
    .poll(async () => (idleChecks = (await isRequesting(page)) ? 0 : idleChecks + 1), { interval: 150 })
    .toBeGreaterThan(2)
}

/** Waits until the page has added or removed no element for five frames, each with its idle time. */
export const renderIdle = (page: Page) =>
  page.evaluate(async () => {
    let quietFrames = 0
    const observer = new MutationObserver(() => (quietFrames = 0))
    observer.observe(document.body, { childList: true, subtree: true })
    while (quietFrames++ < 5) {
      await new Promise(requestAnimationFrame)
      await new Promise((idle) => requestIdleCallback(idle, { timeout: 500 }))
    }
    observer.disconnect()
  })

/** For `before` of `shop.open`. The page's clock runs on normally, and the functions below can move it forward. */
export const withClock = (page: Page) => page.clock.install()

/** Much shorter than the time-out of a request. */
const LONGEST_STEP = 15_000

/**
 * Moves the page's clock in steps, and lets responses arrive before each: one long jump would time out all running
 * requests. `fastForward` fires a timer once a step, `runFor` as often as it is due.
 */
export async function passTime(page: Page, time: number, way: 'fastForward' | 'runFor' = 'fastForward') {
  for (let left = time; left > 0; left -= LONGEST_STEP) {
    await responsesArrive(page)
    await page.clock[way](Math.min(left, LONGEST_STEP))
  }
}

/** Moves the page's clock a second at a time until the element is there. */
export const passUntil = (element: Locator) =>
  expect
    .poll(() => passTime(element.page(), 1000).then(() => element.count()), { timeout: 60_000, interval: 20 })
    .toBeGreaterThan(0)
