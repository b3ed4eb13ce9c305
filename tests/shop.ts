import { chromium, type Browser, type BrowserContext, type Page } from 'playwright-core'
import { afterAll, afterEach, beforeAll, beforeEach, inject } from 'vitest'
import { serveShop } from '@demo/serve'
import { trackRequests } from './clock'
import { playPhone, USER_AGENTS, type Phone } from './native'
import { sawAdvert } from './phone'

type Shop = Awaited<ReturnType<typeof serveShop>>

export interface Visit {
  width?: number
  /** Signs the demo store's first member in before the app starts, or another. */
  signedIn?: boolean | 'second' | 'third'
  /** The phone has not seen today's open-screen advert yet. */
  advert?: boolean
  /** Runs the app in the native shell of such a phone; `nativeSide(page)` controls it. */
  phone?: Phone | Phone['system']
  /** Prepares the browser, for example with responses that fail. */
  before?: (page: Page) => unknown
}

/**
 * Runs in the browser. A sheet can seem to stand still as its slide begins, and a tap on it would then miss. A toast goes
 * after two seconds, in which a busy machine may not have looked: its text stays readable for longer, out of sight.
 */
function steadyPopUps() {
  const sheet = new CSSStyleSheet()
  sheet.replaceSync(`
    :root { --van-duration-base: 0s !important }
    .van-toast:not(.van-toast--loading)[style*='display: none'] {
      display: flex !important;
      opacity: 0;
      pointer-events: none;
      animation: 10s step-end forwards end-toast !important;
    }
    @keyframes end-toast { to { visibility: hidden } }
  `)
  document.adoptedStyleSheets.push(sheet)
}

/** Runs in the browser. All phones of a run share its one clipboard, so that each reads what it has copied itself. */
function keepCopies() {
  if (!isSecureContext) return
  const { clipboard } = navigator
  const write = clipboard.writeText.bind(clipboard)
  let copied = ''
  clipboard.writeText = async (text) => {
    await write(text)
    copied = text
  }
  clipboard.readText = () => Promise.resolve(copied)
}

/** A demo store and a phone for the tests of one file; every visit is a new phone. */
export function useShop({ concurrent = false } = {}) {
  let browser: Browser
  let shop: Shop
  let visits: BrowserContext[] = []

  beforeAll(async () => {
    ;[browser, shop] = await Promise.all([
      chromium.connect(inject('chromium')),
      serveShop(inject('app'), import.meta.env),
    ])
  })

  async function restock() {
    shop.close()
    shop = await serveShop(inject('app'), import.meta.env)
  }

  // What a failed try has left in the books may fail the next ones too.
  beforeEach(({ task }) => (task.result?.retryCount === 2 ? restock() : undefined))

  afterEach(async () => {
    // Tests that run side by side close their own pages.
    if (concurrent) return
    await Promise.all(visits.map((visit) => visit.close()))
    visits = []
  })

  afterAll(async () => {
    shop.close()
    await browser.close()
  })

  return {
    get store() {
      return shop.store
    },

    /** Opens another store in place of this one, with the books that every store begins with. */
    restock,

    /** Opens the app, at a page's own address or on the home tab. The workshop's addresses open there. */
    async open(address = '', { width = 390, signedIn, advert, phone, before }: Visit = {}): Promise<Page> {
      const native = typeof phone === 'string' ? { system: phone } : phone
      const visit = await browser.newContext({
        viewport: { width, height: 844 },
        userAgent: native && USER_AGENTS[native.system],
        isMobile: true,
        hasTouch: true,
        reducedMotion: 'reduce',
      })
      visits.push(visit)
      const page = await visit.newPage()
      page.setDefaultTimeout(30_000)
      trackRequests(page)
      if (signedIn) {
        const { members } = shop.store.state
        const user = members.signIn(members[signedIn === true ? 'first' : signedIn])
        await page.addInitScript((record) => {
          localStorage.setItem('shop.third_session', JSON.stringify(record.thirdSession))
          localStorage.setItem('shop.user_info', JSON.stringify(record))
        }, user)
      }
      await page.addInitScript(steadyPopUps)
      await page.addInitScript(keepCopies)
      if (!advert) await page.addInitScript(sawAdvert)
      if (native) await playPhone(page, native)
      await before?.(page)
      const start = address.startsWith('/workshop/') ? '/workshop/' : '/'
      await page.goto(shop.address + start + (address && `#${address}`))
      return page
    },
  }
}
