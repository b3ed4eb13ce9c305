import type { Page, Route } from 'playwright-core'
import { expect, test, vi } from 'vitest'
import { routes } from '@/config/routes'
import { useShop } from '../../tests/shop'

const shop = useShop({ concurrent: true })

const API = /\/(mallapi|mallmarket|vrm-[a-z-]+)\//
const BACKENDS = {
  'no data': (route: Route) => route.fulfill({ json: { code: 0, data: null } }),
  down: (route: Route) => route.fulfill({ status: 502, body: '' }),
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
    /undefined|null|NaN|\[object|页面打开失败/.exec(top.innerText)?.[0],
    scroller.scrollWidth > scroller.clientWidth && 'wider than the screen',
    isShown('[aria-label=加载中], .van-toast--loading, .sign .wheel') && 'still loading',
    !isShown('[aria-label=返回], [aria-label=首页], #pages > nav') && 'no way to leave',
  ].filter(Boolean)
}

async function check(path: string, backend: keyof typeof BACKENDS) {
  const errors: string[] = []
  const before = async (page: Page) => {
    page.on('pageerror', (error) => errors.push(String(error)))
    // Vue hands errors of components to the app's handler, which logs them.
    page.on('console', (message) => {
      if (message.type() === 'error' && /Error\b/.test(message.text())) errors.push(message.text())
    })
    await page.route(API, BACKENDS[backend])
  }
  const page = await shop.open(`/${path}?id=1`, { width: 320, signedIn: true, before })
  await page.waitForLoadState('networkidle', { timeout: 5000 }).catch(() => {}) // A page may poll for good.
  try {
    await vi.waitFor(async () => expect(await page.evaluate(faults), backend).toEqual([]), {
      timeout: 30_000,
      interval: 200,
    })
    expect(errors, backend).toEqual([])
  } finally {
    await page.context().close()
  }
}

const paths = routes.map(({ path }) => path)

test.concurrent.each(paths)('%s stands without data, and when the backend is down', async (path) => {
  await Promise.all([check(path, 'no data'), check(path, 'down')])
})
