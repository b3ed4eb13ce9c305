import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { at } from './phone'

/** The page on top. Covered pages stay in the document, with the same ids and texts. */
export const top = (page: Page) => page.locator('.page-view.on-top')

/** Waits for the button's own task to end, as a shopper does: until then a tap on it does nothing. */
export const tap = (page: Page, name: string | RegExp) =>
  top(page)
    .getByRole('button', { name, exact: true })
    .first()
    .and(page.locator(':not([aria-busy=true])'))
    .tap()

export const sees = (page: Page, text: string | RegExp) =>
  top(page).getByText(text).filter({ visible: true }).first().waitFor()

/** Waits for a URL. The login page carries its way back in its query, which does not count as having arrived. */
export function arrives(page: Page, url: string) {
  const isWayBack = (here: string) => here.startsWith('/pages/login/') && !/login|reUrl/.test(url)
  const current = () => (isWayBack(at(page)) ? 'the login page' : decodeURIComponent(at(page)))
  return expect.poll(current).toContain(url)
}

/** Waits for the app's dialog with this text, and confirms it. */
export async function confirm(page: Page, text: string | RegExp) {
  const dialog = page.locator('#overlays .van-dialog', { hasText: text })
  await dialog.getByRole('button', { name: '确定' }).tap()
  await dialog.waitFor({ state: 'hidden' })
}

/** On the login page, after a sign-in has run out: the first member's. */
export async function signInAgain(page: Page) {
  await page.getByRole('tab', { name: '账号登录' }).tap()
  await page.getByPlaceholder('请输入手机号').fill('13800138000')
  await page.getByPlaceholder('请输入密码').fill('qinghe2026')
  await top(page).getByRole('checkbox').tap()
  await tap(page, '立即登录')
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

/** Answers the next matching request with a refusal that the request function resolves. */
export const refuseOnce = (page: Page, url: string) =>
  page.route(url, (route) => route.fulfill({ json: { code: 90001, msg: '暂时不能办理' } }), { times: 1 })

/** Lets the next matching request reach the store, and loses its response. */
export const loseAnswer = (page: Page, url: string | RegExp) =>
  page.route(url, (route) => route.fetch().then(() => route.abort()), { times: 1 })

/** Holds the matching requests back until the returned function is called. */
export async function hold(page: Page, url: string | RegExp) {
  let release!: () => void
  const released = new Promise<void>((resolve) => (release = resolve))
  await page.route(url, (route) => released.then(() => route.fallback()))
  return release
}
