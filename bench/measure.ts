import { readFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import { chromium, type Browser, type Page } from 'playwright-core'
import { loadEnv } from 'vite'
import { serveShop } from '../demo/serve'
import type { StoreEnv } from '../demo/store'
import { buildApp } from '../scripts/build-app.js'
import { findChromium } from '../scripts/chromium.js'
import { phone } from './phone'
import { waterfall } from './waterfall'

const FOLDER = 'node_modules/.cache/shop-bench'
const RUNS = 7
const SLOWED = 4

export interface Figure {
  name: string
  aim?: string
  value: string
}

/** Builds the app as for a release and prints what a shopper on a slow phone would feel. */
export async function measure() {
  const env = loadEnv('production', process.cwd()) as unknown as StoreEnv
  const browser = await chromium.launch({ executablePath: findChromium() })

  /** The workshop's pages are built apart: they would change how the app's own files are cut. */
  async function serve(page: string, take: (address: string) => Promise<Figure[]>) {
    await buildApp(FOLDER, [page])
    const shop = await serveShop(FOLDER, env)
    return take(shop.address).finally(shop.close)
  }

  try {
    const figures = [
      ...(await serve('index.html', async (address) => [
        ...(await loaded(browser, address)),
        ...(await times(browser, address)),
      ])),
      ...(await serve('workshop/index.html', (address) => waterfall(browser, address, SLOWED))),
    ]
    console.table(Object.fromEntries(figures.map(({ name, ...figure }) => [name, figure])))
  } finally {
    await browser.close()
  }
}

const FIRST_BLOCK = '#image-list-item-0 img:not(.awaited)'

/** What the home page needs before it stands, compressed. */
async function loaded(browser: Browser, address: string): Promise<Figure[]> {
  const { page } = await phone(browser)
  const sizes = { js: 0, css: 0 }
  page.on('response', (response) => {
    const file = new URL(response.url()).pathname
    const kind = file.split('.').at(-1) as keyof typeof sizes
    if (kind in sizes) sizes[kind] += gzipSync(readFileSync(FOLDER + file)).length
  })
  await page.goto(address)
  await page.waitForSelector(FIRST_BLOCK)
  await page.context().close()
  const kB = (size: number) => `${(size / 1000).toFixed(1)} kB`
  return [
    { name: 'JavaScript until the home page stands', value: kB(sizes.js), aim: '< 90 kB' },
    { name: 'CSS until the home page stands', value: kB(sizes.css) },
  ]
}

const median = (values: number[]) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)]

/** Notes, by the page's own clock, when the first picture of each page has come and been drawn. */
const noteBlocks = () => {
  document.addEventListener(
    'load',
    ({ target }) => {
      const picture = target as HTMLElement
      if (!picture.closest?.('#image-list-item-0')) return
      const route = picture.closest<HTMLElement>('[data-route]')!.dataset.route!
      requestAnimationFrame(() => requestAnimationFrame(() => performance.mark(`drawn ${route}`)))
    },
    true,
  )
}

/** Milliseconds until the first block of a route stands: from opening the app, or from a tap. */
const untilDrawn = (page: Page, route: string, tapped?: string) =>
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

async function times(browser: Browser, address: string): Promise<Figure[]> {
  const openings: number[] = []
  const taps: number[] = []
  const first: number[] = []
  for (let run = 0; run < RUNS; run++) {
    const { page } = await phone(browser, SLOWED)
    await page.addInitScript(noteBlocks)
    await page.goto(address)
    await page.waitForTimeout(1500)
    openings.push(
      await page.evaluate(() => performance.getEntriesByName('drawn pages/home/index')[0].startTime),
    )

    const tapped = '[data-route="pages/home/index"] #image-list-item-0'
    const opened = 'pages/micro-page/index'
    first.push(await untilDrawn(page, opened, tapped))
    await page.waitForTimeout(500)
    await page.goBack()
    await page.waitForTimeout(1000)
    taps.push(await untilDrawn(page, opened, tapped))
    await page.context().close()
  }
  const ms = (values: number[]) => `${Math.round(median(values))} ms`
  return [
    { name: 'From opening to the first block', value: ms(openings), aim: '< 600 ms' },
    { name: 'From a tap to the next page, first time', value: ms(first) },
    { name: 'From a tap to the next page, once loaded', value: ms(taps), aim: '< 100 ms' },
  ]
}
