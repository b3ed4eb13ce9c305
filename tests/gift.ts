import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { at } from './phone'
import { follow, press, sees, top as topOf } from './steps'

export const GIFT = '/pages/gift/'

/** What a test does as the user of the gift-card pages. Apart from dialogs, all of it is on the page on top. */
export function giftUser(page: Page) {
  const top = topOf(page)
  return {
    page,
    top,
    tap: (text: string) => press(top.getByText(text, { exact: true }).first()),
    sees: (text: string | RegExp) => sees(page, text),
    /** Waits for a toast or a dialog of the app. */
    isTold: (text: string) => page.locator('#overlays').getByText(text).waitFor(),
    types: (digits: string) => top.getByLabel('六位数字').fill(digits),
    isAt: (url: string) => expect.poll(() => at(page)).toBe(url),
    stored: (key: string) => page.evaluate((name) => JSON.parse(localStorage.getItem(`shop.${name}`)!), key),
    follows: (url: string) => follow(page, url),
  }
}

/** Collects the method and body of the requests whose path ends with `path`. */
export function watchSent(page: Page, path: string) {
  const sent: { method: string; body: Record<string, unknown> }[] = []
  page.on('request', (request) => {
    if (new URL(request.url()).pathname.endsWith(path))
      sent.push({ method: request.method(), body: request.postDataJSON() })
  })
  return sent
}

/** Responds in the store's place. */
export const respond = (page: Page, path: string, json: object, options?: { times: number }) =>
  page.route(
    (url) => url.pathname.endsWith(path),
    (route) => route.fulfill({ json }),
    options,
  )
