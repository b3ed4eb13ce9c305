import { chromium, type Browser } from 'playwright-core'
import { loadEnv } from 'vite'
import type { StoreEnv } from '../demo/routes'
import { serveShop } from '../demo/serve'
import { buildApp } from '../scripts/build-app.js'
import { findChromium } from '../scripts/chromium.js'
import { cardFace } from './card-face'
import { designedPages } from './designed'
import { game } from './game'
import { links } from './links'
import { opening } from './opening'
import { purchase } from './purchase'
import { rain } from './rain'
import { waterfall } from './waterfall'
import { wheel } from './wheel'

const FOLDER = 'node_modules/.cache/shop-bench'

export interface Figure {
  name: string
  aim?: string
  value: string
}

export type Shop = Awaited<ReturnType<typeof serveShop>>

/** Opens the built app with a store of its own, which is closed at the end. */
export type Serve = (line?: Parameters<typeof serveShop>[2]) => Promise<Shop>

/** The groups of measurements, by the page that is built for them. */
const GROUPS: Record<string, Record<string, (browser: Browser, serve: Serve) => Promise<Figure[]>>> = {
  'index.html': { opening, links, designed: designedPages, face: cardFace, purchase, wheel, game, rain },
  // Built apart, because it would change how the app's own files are cut.
  'workshop/index.html': { waterfall },
}

/** Builds the app as for a release and prints what a shopper on a slow phone would feel: all, or the named groups. */
export async function measure(named: string[]) {
  const names = Object.values(GROUPS).flatMap(Object.keys)
  const unknown = named.find((name) => !names.includes(name))
  if (unknown) throw new Error(`"${unknown}" is none of ${names.join(', ')}`)

  const env = loadEnv('demo', process.cwd()) as unknown as StoreEnv
  const browser = await chromium.launch({ executablePath: findChromium() })
  const shops: Shop[] = []
  const serve: Serve = async (line) => {
    const shop = await serveShop(FOLDER, env, line)
    shops.push(shop)
    return shop
  }

  try {
    const figures: Figure[] = []
    for (const [page, groups] of Object.entries(GROUPS)) {
      const wanted = Object.entries(groups).filter(([name]) => !named.length || named.includes(name))
      if (wanted.length) await buildApp(FOLDER, [page])
      for (const [, group] of wanted) figures.push(...(await group(browser, serve)))
    }
    console.table(Object.fromEntries(figures.map(({ name, ...figure }) => [name, figure])))
  } finally {
    await browser.close()
    shops.forEach((shop) => shop.close())
  }
}
