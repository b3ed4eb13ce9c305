import type { Page } from 'playwright-core'
import { afterAll, afterEach, beforeAll, beforeEach } from 'vitest'
import { serveApp } from './app'
import { returnPhone, start, takePhone } from './browser'
import { trackRequests } from './clock'
import { playPhone, USER_AGENTS, type Phone } from './native'

type Shop = Awaited<ReturnType<typeof serveApp>>

export interface Visit {
  width?: number
  /** Signs a member of the demo store in before the app starts; `true` is the first one. */
  signedIn?: boolean | 'second' | 'third'
  /** Lets the open-screen advert show, which other visits skip. */
  advert?: boolean
  /** Runs the app in the native shell of such a phone; `nativeSide(page)` controls it. */
  phone?: Phone | Phone['system']
  /** Prepares the browser, for example with responses that fail. */
  before?: (page: Page) => unknown
}

/** Shared by all test files of a worker. */
let shop: Promise<Shop> | undefined

/** A new demo store for each test, or one for all concurrent tests of a file. Every visit is a new phone. */
export function useShop({ concurrent = false } = {}) {
  let current: Shop
  let visits: Page[] = []

  beforeAll(async () => {
    current = await (shop ??= serveApp())
    current.restock()
  })

  if (!concurrent) beforeEach(() => current.restock())

  async function leave() {
    await Promise.all(visits.map(returnPhone))
    visits = []
  }

  // Concurrent tests share their pages, so those are closed only at the end.
  if (!concurrent) afterEach(leave)
  afterAll(leave)

  return {
    get store() {
      return current.store
    },

    /** Opens the app, at a page's own address or on the home tab. The workshop's addresses open there. */
    async open(address = '', { width = 390, signedIn, advert, phone, before }: Visit = {}): Promise<Page> {
      const native = typeof phone === 'string' ? { system: phone } : phone
      const { members } = current.store.state
      const user = signedIn && members.signIn(members[signedIn === true ? 'first' : signedIn])
      const stored = {
        ...(user && { 'shop.third_session': user.thirdSession, 'shop.user_info': user }),
        ...(!advert && { 'shop.advert-shown-screen': [Date.now()] }),
      }
      const page = await takePhone(current.address, stored, width, native && USER_AGENTS[native.system])
      visits.push(page)
      page.setDefaultTimeout(30_000)
      trackRequests(page)
      if (native) await playPhone(page, native)
      await before?.(page)
      const root = address.startsWith('/workshop/') ? '/workshop/' : '/'
      await start(page, current.address + root + (address && `#${address}`))
      return page
    },
  }
}
