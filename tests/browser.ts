import {
  chromium,
  type Browser,
  type BrowserContextOptions,
  type CDPSession,
  type Page,
} from 'playwright-core'
import { findChromium } from '../scripts/chromium.js'

/*
 * The phones of the screen tests. Where the app has run before, it starts again in a third of the time: so the tests of
 * a worker hand their phones on, each emptied first. A phone that a test has changed for good is thrown away.
 */

let started: Promise<Browser> | undefined
const browser = () => (started ??= chromium.launch({ executablePath: findChromium() }))

const EVENTS = [
  'console',
  'download',
  'filechooser',
  'pageerror',
  'request',
  'requestfailed',
  'requestfinished',
  'response',
]

interface Phone {
  page: Page
  session: CDPSession
  isChanged: boolean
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

const free: Phone[] = []
const phones = new WeakMap<Page, Phone>()

/** Calls `note` when one of these is used. */
function noteUse<Owner extends object>(owner: Owner, names: (keyof Owner)[], note: () => void) {
  for (const name of names) {
    const value = owner[name]
    const get = () => {
      note()
      return value
    }
    Object.defineProperty(owner, name, { get })
  }
}

async function newPhone(userAgent?: string): Promise<Phone> {
  const options: BrowserContextOptions = {
    viewport: { width: 390, height: 844 },
    isMobile: true,
    hasTouch: true,
    reducedMotion: 'reduce',
    userAgent,
  }
  const context = await (await browser()).newContext(options)
  const page = await context.newPage()
  await page.addInitScript(steadyPopUps)
  await page.addInitScript(keepCopies)
  const phone = { page, session: await context.newCDPSession(page), isChanged: Boolean(userAgent) }
  // What these have done can't be taken back.
  const noteChange = () => (phone.isChanged = true)
  noteUse(page, ['addInitScript', 'clock', 'emulateMedia', 'exposeFunction'], noteChange)
  noteUse(context, ['grantPermissions', 'newCDPSession', 'setGeolocation', 'setOffline'], noteChange)
  phones.set(page, phone)
  return phone
}

/** An empty phone, on a blank page of the shop's. `stored` is what its browser has stored. */
export async function takePhone(
  origin: string,
  stored: Record<string, unknown>,
  width: number,
  userAgent?: string,
) {
  const phone = (!userAgent && free.pop()) || (await newPhone(userAgent))
  const { page, session } = phone
  if (page.viewportSize()?.width !== width) await page.setViewportSize({ width, height: 844 })
  await page.goto(`${origin}/blank`)
  await page.evaluate((entries) => {
    localStorage.clear()
    sessionStorage.clear()
    for (const [key, value] of Object.entries(entries)) localStorage.setItem(key, JSON.stringify(value))
  }, stored)
  await session.send('Page.resetNavigationHistory')
  return page
}

/** Opens an address in place of the page that is open, as the first one that the phone has seen. */
export async function start(page: Page, address: string) {
  const loaded = page.waitForEvent('load')
  await page.evaluate((url) => location.replace(url), address)
  await loaded
}

/** Hands the phone on to the next test. */
export async function returnPhone(page: Page) {
  const phone = phones.get(page)!
  if (phone.isChanged || page.isClosed()) return page.context().close()
  await page.unrouteAll({ behavior: 'ignoreErrors' })
  for (const event of EVENTS) page.removeAllListeners(event)
  // The app ends here, and with it whatever it still does.
  await page.goto('about:blank')
  free.push(phone)
}

/** The browser's own protocol, for what Playwright can't do, such as a finger that moves. */
export const sessionOf = (page: Page) => phones.get(page)!.session
