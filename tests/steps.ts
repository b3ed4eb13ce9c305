import type { Locator, Page } from 'playwright-core'
import { expect } from 'vitest'
import { at } from './phone'

/** The page on top. Covered pages stay in the document, with the same ids and texts. */
export const top = (page: Page) => page.locator('.page-view.on-top')

/** Waits for the button's own task to end, as a shopper does: until then a tap on it does nothing. */
export const press = (button: Locator) =>
  button.and(button.page().locator(':not([aria-busy=true], [aria-busy=true] *)')).tap()

/** Presses a button of the page on top. */
export const tap = (page: Page, name: string | RegExp) =>
  press(top(page).getByRole('button', { name, exact: true }).first())

export const sees = (page: Page, text: string | RegExp) =>
  top(page).getByText(text).filter({ visible: true }).first().waitFor()

/** Waits for a URL. The login page carries its way back in its query, which does not count as having arrived. */
export function arrives(page: Page, url: string) {
  const isWayBack = (here: string) => here.startsWith('/pages/login/') && !/login|reUrl/.test(url)
  const current = () => (isWayBack(at(page)) ? 'the login page' : decodeURIComponent(at(page)))
  return expect.poll(current).toContain(url)
}

/** Opens an address in the running app, as a link does. */
export async function follow(page: Page, url: string) {
  // Until its first page stands, the app takes an address for the one that it starts with.
  await page.locator('.page-view').first().waitFor({ state: 'attached' })
  await page.evaluate((hash) => void (location.hash = hash), url)
}

export const openTab = (page: Page, name: string) => top(page).getByRole('tab', { name, exact: true }).tap()

/** Taps what stands there as text. Of several, that is the last, as in a sheet over its page. */
export const tapText = (page: Page, text: string) =>
  top(page).getByText(text).filter({ visible: true }).last().tap()

export const fill = (page: Page, placeholder: string, text: string) =>
  top(page).getByPlaceholder(placeholder).fill(text)

export const scrollListToEnd = (page: Page) =>
  top(page)
    .locator('[data-scroller]')
    .evaluateAll((boxes) => boxes.forEach((box) => box.scrollTo(0, box.scrollHeight)))

/** Waits for the app's dialog with this text, and taps one of its buttons. */
export async function choose(page: Page, text: string | RegExp, name: string) {
  const dialog = page.locator('#overlays .van-dialog', { hasText: text })
  await dialog.getByRole('button', { name }).tap()
  await dialog.waitFor({ state: 'hidden' })
}

export const confirm = (page: Page, text: string | RegExp) => choose(page, text, '确定')

/** Signs in on the login page, as the demo store's first member unless told otherwise. */
export async function signIn(page: Page, phone = '13800138000', password = 'qinghe2026') {
  await page.getByRole('tab', { name: '账号登录' }).tap()
  await page.getByPlaceholder('请输入手机号').fill(phone)
  await page.getByPlaceholder('请输入密码').fill(password)
  await top(page).getByRole('checkbox').tap()
  await tap(page, '立即登录')
}

export const signInAsSecond = (page: Page) => signIn(page, '13800138001')

/* The demo's payment app, whose sheet stands over the shop */

export const seesCashier = (page: Page) => page.getByRole('button', { name: '确认支付' }).waitFor()
export const pay = (page: Page) => page.getByRole('button', { name: '确认支付' }).tap()
export const cancelPayment = (page: Page) => page.getByRole('button', { name: '取消支付' }).tap()

/** The requests to match, as `page.route` takes them. */
type Requests = Parameters<Page['route']>[0]

/** The middle platform's endpoints differ by their dotted method alone. */
export const byMethod = (method: string) => (url: URL) =>
  Boolean(url.searchParams.get('method')?.endsWith(method))

/** Keeps the bodies of the middle platform's requests with this method. */
export function watchMethod(page: Page, method: string) {
  const bodies: Record<string, unknown>[] = []
  page.on(
    'request',
    (request) => byMethod(method)(new URL(request.url())) && bodies.push(request.postDataJSON()),
  )
  return bodies
}

/** Keeps the JSON bodies of the requests whose path ends so. */
export function watchBodies(page: Page, path: string) {
  const bodies: unknown[] = []
  page.on('request', (request) => {
    if (request.postData() && new URL(request.url()).pathname.endsWith(path))
      bodies.push(request.postDataJSON())
  })
  return bodies
}

/** Responds to the next matching request in the store's place. */
export const respondOnce = (page: Page, url: Requests, json: object) =>
  page.route(url, (route) => route.fulfill({ json }), { times: 1 })

/** A refusal with which the request function resolves. */
export const REFUSED = { code: 90003, msg: '暂时不能办理' }

export const refuseOnce = (page: Page, url: Requests) => respondOnce(page, url, REFUSED)

/** The sign-in has run out by the time of the next matching request. */
export const expireNext = (page: Page, url: Requests) =>
  respondOnce(page, url, { code: 60001, msg: 'session过期' })

/** Lets the next matching request reach the store, and loses its response. */
export const loseResponse = (page: Page, url: Requests) =>
  page.route(url, (route) => route.fetch().then(() => route.abort()), { times: 1 })

/** Holds the matching requests back until the returned function is called. */
export async function hold(page: Page, url: Requests) {
  let release!: () => void
  const released = new Promise<void>((resolve) => (release = resolve))
  await page.route(url, (route) => released.then(() => route.fallback()))
  return release
}
