import type { RunOptions } from 'axe-core'
import { readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { expect, test, vi } from 'vitest'
import { routes } from '@/config/routes'
import { EXAMPLES } from '../../tests/examples'
import { useShop } from '../../tests/shop'

type Axe = typeof import('axe-core')

const shop = useShop({ concurrent: true })

/** The hosts of the pictures, as .env.demo names them. */
const PICTURE = /^\/(pictures|files|bucket)\//
const BACKENDS = {
  'the demo store': undefined,
  'no data': { status: 200, body: '{"code":0,"data":null}' },
  down: { status: 502, body: '' },
}
type Backend = keyof typeof BACKENDS

/** Runs in the browser. `page.route` would have it fetch the app's files anew for each page. */
function respondAlways({ status, body }: { status: number; body: string }) {
  const send = window.fetch
  window.fetch = async (request, init) =>
    /\/(mallapi|mallmarket|vrm-[a-z-]+)\//.test(request instanceof Request ? request.url : String(request))
      ? new Response(body, { status })
      : send(request, init)
}

/** What is wrong with the page on top. Runs in the browser. */
function faults() {
  const top = document.querySelector<HTMLElement>('.page-view.on-top')
  if (!top) return ['no page']
  const isShown = (selector: string) =>
    [...document.querySelectorAll(selector)].some(
      (element) => element.checkVisibility({ visibilityProperty: true }) && !element.closest('[inert]'),
    )
  const scroller = top.querySelector('.scroller')!
  return [
    /undefined|null|NaN|\[object/.exec(top.innerText)?.[0],
    isShown('.sign .again') && 'the page did not open',
    scroller.scrollWidth > scroller.clientWidth && 'wider than the screen',
    isShown('[aria-label=加载中], .van-toast--loading, .sign .wheel') && 'still loading',
    !isShown('[aria-label=返回], [aria-label=首页], #pages > nav') && 'no way to leave',
  ].filter(Boolean)
}

const AXE = readFileSync('node_modules/axe-core/axe.min.js', 'utf8')
/** The rules that audits use. Zooming stays off, as in the phones' own apps. */
const AUDIT: RunOptions = {
  runOnly: ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa'],
  rules: { 'meta-viewport': { enabled: false } },
  resultTypes: ['violations'],
  preload: false,
}
/** Colours that the design prescribes, although their contrast is low. */
const GIVEN_COLOURS = /#(eb8c5c|558927|2b81b9|f30d0c|ff0000|bc8468)/
/** A title on a bar that is still transparent: axe doesn't see the picture under it. */
const exclude = [".bar[style*=', 0)'] .title"]

/** Runs in the browser. Stops slides and other changes during the audit. */
function stopTimers() {
  for (let timer = window.setTimeout(() => {}); timer; timer--) clearTimeout(timer)
}

/** Lists the problems for people who use a screen reader or a keyboard, or whose sight is weak. */
async function audit(page: Page) {
  await page.evaluate(AXE)
  await page.evaluate(stopTimers)
  const { violations } = await page.evaluate(
    ([context, options]) => (window as unknown as { axe: Axe }).axe.run(context, options),
    [{ exclude }, AUDIT] as const,
  )
  return violations
    .flatMap(({ id, nodes }) => nodes.map((node) => `${id}: ${node.html} ${node.failureSummary}`))
    .filter((fault) => !GIVEN_COLOURS.test(fault))
}

interface Phone {
  page: Page
  address: string
  errors: string[]
}

/** The phones that are free. Another page starts in half the time where the app has run before. */
const free: Record<Backend, Phone[]> = { 'the demo store': [], 'no data': [], down: [] }

async function newPhone(backend: Backend): Promise<Phone> {
  const errors: string[] = []
  const before = async (page: Page) => {
    // What `useShop` stores before a page can't be stored in a sandboxed frame.
    page.on('pageerror', (error) => /sandboxed/.test(error.message) || errors.push(String(error)))
    // Vue hands errors of components to the app's handler, which logs them.
    page.on('console', (message) => {
      if (message.type() === 'error' && /Error\b/.test(message.text())) errors.push(message.text())
    })
    page.on('response', (response) => {
      const { pathname } = new URL(response.url())
      if (response.status() === 404 && PICTURE.test(pathname)) errors.push(`no host has ${pathname}`)
    })
    const respond = BACKENDS[backend]
    if (respond) await page.addInitScript(respondAlways, respond)
  }
  const page = await shop.open('', { width: 320, signedIn: true, before })
  return { page, address: new URL(page.url()).origin, errors }
}

/** Starts the app at a page, as a link does on a phone that has stored nothing yet. */
async function start({ page, address, errors }: Phone, url: string) {
  await page.evaluate(() => localStorage.clear())
  // Another hash alone would not start the app anew.
  await page.goto('about:blank')
  errors.length = 0
  await page.goto(`${address}/#${url}`)
  await page.waitForLoadState('networkidle', { timeout: 5000 }).catch(() => {}) // A page may poll for good.
}

async function look({ page, errors }: Phone, backend: Backend) {
  await vi.waitFor(async () => expect(await page.evaluate(faults), backend).toEqual([]), {
    timeout: 30_000,
    interval: 200,
  })
  // Where goods take turns, they may do so in the middle of an audit, which takes long on a busy machine.
  if (backend === 'the demo store')
    await vi.waitFor(async () => expect(await audit(page)).toEqual([]), { timeout: 60_000, interval: 500 })
  expect(errors, backend).toEqual([])
}

async function check(path: string, backend: Backend) {
  const phone = free[backend].pop() ?? (await newPhone(backend))
  const query = (backend === 'the demo store' && EXAMPLES[path]) || 'id=1'
  try {
    await start(phone, `/${path}?${query}`)
    await look(phone, backend)
  } catch (error) {
    await phone.page.context().close()
    throw error
  }
  free[backend].push(phone)
}

const paths = routes.map(({ path }) => path)

test.concurrent.each(paths)('%s stands with data, without, and when the backend is down', async (path) => {
  await Promise.all((['the demo store', 'no data', 'down'] as const).map((backend) => check(path, backend)))
})
