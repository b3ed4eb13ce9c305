import type { Page } from 'playwright-core'
import type { DemoStore } from '@demo/store'
import { top } from './steps'

export const couponPage = (name: string, query = '') =>
  `/pages/coupon/coupon-${name}/index${query && `?${query}`}`

/** The first member's store coupons whose name holds this text. */
export const held = ({ state }: DemoStore, name: string) =>
  state.storeCoupons.of(state.members.first).filter(({ couponName }) => couponName?.includes(name))

export const card = (page: Page, name: string) =>
  top(page).locator('article', { hasText: name }).filter({ visible: true }).first()

export const openTab = (page: Page, name: string) => top(page).getByRole('tab', { name, exact: true }).tap()

/** The middle platform's endpoints differ by their dotted method alone. */
export const byMethod = (method: string) => (url: URL) =>
  Boolean(url.searchParams.get('method')?.endsWith(method))

export function watchMethod(page: Page, method: string) {
  const bodies: Record<string, unknown>[] = []
  page.on(
    'request',
    (request) => byMethod(method)(new URL(request.url())) && bodies.push(request.postDataJSON()),
  )
  return bodies
}

export const answerOnce = (page: Page, method: string, json: object) =>
  page.route(byMethod(method), (route) => route.fulfill({ json }), { times: 1 })

/** A refusal with which the request function resolves. */
export const REFUSED = { code: 90003, msg: '暂时不能办理' }

/** Taps a button of the app's dialog with this text. */
export async function choose(page: Page, text: string, name: string) {
  const dialog = page.locator('#overlays .van-dialog', { hasText: text })
  await dialog.getByRole('button', { name }).tap()
  await dialog.waitFor({ state: 'hidden' })
}

export const scrollListToEnd = (page: Page) =>
  top(page)
    .locator('[data-scroller]')
    .evaluateAll((boxes) => boxes.forEach((box) => box.scrollTo(0, box.scrollHeight)))

export const signInAsSecond = (page: Page) => signIn(page, '13800138001')

export async function signIn(page: Page, phone: string) {
  await page.getByRole('tab', { name: '账号登录' }).tap()
  await page.getByPlaceholder('请输入手机号').fill(phone)
  await page.getByPlaceholder('请输入密码').fill('qinghe2026')
  await top(page).getByRole('checkbox').tap()
  await page.getByRole('button', { name: '立即登录', exact: true }).tap()
}
