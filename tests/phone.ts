import type { Page } from 'playwright-core'
import { sessionOf } from './browser'

/** Runs in the browser before the app starts: marks the open-screen advert as shown, so that it doesn't come up. */
export const sawAdvert = () => localStorage.setItem('shop.advert-shown-screen', JSON.stringify([Date.now()]))

/** The address of the page on top. */
export const at = (page: Page) => new URL(page.url()).hash.slice(1)

export type Point = [x: number, y: number]

/** Moves fingers over the screen, each from a point by a distance. They touch it in turn, and leave it together. */
export async function moveFingers(
  page: Page,
  fingers: { from: Point; by: Point }[],
  afterTouch?: () => unknown,
) {
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', count: number, done = 0) =>
    sessionOf(page).send('Input.dispatchTouchEvent', {
      type,
      touchPoints: fingers
        .slice(0, count)
        .map(({ from, by }, id) => ({ id, x: from[0] + by[0] * done, y: from[1] + by[1] * done })),
    })
  for (let count = 1; count <= fingers.length; count++) await touch('touchStart', count)
  await afterTouch?.()
  for (let step = 1; step <= 8; step++) await touch('touchMove', fingers.length, step / 8)
  await touch('touchEnd', 0)
}

/** Drags a finger over the screen. `afterTouch` runs before it moves. */
export const drag = (page: Page, from: Point, by: Point, afterTouch?: () => unknown) =>
  moveFingers(page, [{ from, by }], afterTouch)

/** Types a word that the keyboard still underlines, as Android's do until a blank follows. */
export const compose = (page: Page, text: string) =>
  sessionOf(page).send('Input.imeSetComposition', {
    text,
    selectionStart: text.length,
    selectionEnd: text.length,
  })

/** Taps these places while the phone is busy, so that it handles all taps at once. */
export async function tapWhileBusy(page: Page, ...places: [number, number][]) {
  const busy = page.evaluate(() => {
    for (const end = performance.now() + 1000; performance.now() < end;);
  })
  await Promise.all([busy, ...places.map(([x, y]) => page.touchscreen.tap(x, y))])
}

/** Pulls the page down far enough to refresh it, once the sign of the last pull has gone. */
export async function pullDown(page: Page) {
  await page.locator('.pull').waitFor({ state: 'detached' })
  await drag(page, [160, 200], [0, 160])
}

/** Scrolls the page on top. */
export const scrollTo = (page: Page, top: number) =>
  page.locator('.page-view.on-top > .scroller').evaluate((scroller, to) => scroller.scrollTo(0, to), top)

/** Keeps the queries of the requests whose path ends so. */
export function watchQueries(page: Page, path: string) {
  const queries: Record<string, string>[] = []
  page.on('request', (request) => {
    const url = new URL(request.url())
    if (url.pathname.endsWith(path)) queries.push(Object.fromEntries(url.searchParams))
  })
  return queries
}

/** Responds in the store's place for one designed page. */
export const designPage = (page: Page, id: number, componentsList: unknown[]) =>
  page.route(
    (url) => url.pathname.endsWith('/pagedevise/detail') && url.searchParams.get('id') === String(id),
    (route) =>
      route.fulfill({
        json: { code: 0, data: { id, pageName: '测试页', pageComponent: { componentsList } } },
      }),
  )

/** Confirms the dialog of a failed request, and waits until it has gone. */
export async function dismiss(page: Page) {
  await page.getByRole('button', { name: '确定' }).tap()
  await page.locator('#overlays .van-overlay').waitFor({ state: 'hidden' })
}

/** The labels of the controls on the top page that can't be hit in 40 × 40 px, their `.tap-area` included. */
export const smallControls = (page: Page) =>
  page.locator('.page-view.on-top :is(button, [role=button], [role=checkbox])').evaluateAll((controls) =>
    controls
      .filter((control) => {
        const { width, height } = control.getBoundingClientRect()
        return width > 0 && Math.min(width, height) < 39.5 && !control.matches('.tap-area')
      })
      .map((control) => control.ariaLabel ?? control.textContent.trim()),
  )
