import { chromium, type Browser, type CDPSession, type Page } from 'playwright-core'
import { findChromium } from '../scripts/chromium.js'

/*
 * The phones (browser contexts) of the screen tests. The app starts three times as fast in a browser where it has run
 * before. So the tests of a worker reuse their phones, each emptied first. A phone that can't be restored is closed.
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

/** No animations, unless a test asks for them. */
const MEDIA = { reducedMotion: 'reduce' } as const

interface Phone {
  page: Page
  session: CDPSession
  userAgent: string
  /** URL of an empty page on the shop's origin. */
  blank: string
  /** Functions that undo what a test has changed on the phone. */
  repairs: (() => Promise<unknown>)[]
  /** Whether a test has changed something that can't be undone. */
  isWorn: boolean
}

/**
 * Runs in the browser. Pop-ups open without a slide, during which a tap could miss. A toast's text stays in the
 * document for ten seconds, invisible, because a busy machine may not look within the two seconds that it shows.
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

/** Runs in the browser. All phones share one clipboard, so each gets its own copied text back instead. */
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

/** The phones that are not in use, by their user agent. */
const free: Record<string, Phone[]> = {}
const phones = new WeakMap<Page, Phone>()

/** Calls `note` with what a method has returned, each time that it is called. */
function noteCalls<Owner extends object, Name extends keyof Owner>(
  owner: Owner,
  name: Name,
  note: (result: Owner[Name] extends (...args: never) => Promise<infer Result> ? Result : never) => void,
) {
  const call = owner[name] as (...args: unknown[]) => Promise<never>
  const noted = async (...args: unknown[]) => {
    const result = await call.apply(owner, args)
    note(result)
    return result
  }
  Object.defineProperty(owner, name, { value: noted })
}

/** Makes every change that a test makes to this phone add its own repair. */
function watchChanges(phone: Phone) {
  const { page, repairs } = phone
  const context = page.context()
  noteCalls(page, 'addInitScript', (script) => repairs.push(() => script.dispose()))
  noteCalls(page, 'exposeFunction', (exposed) => repairs.push(() => exposed.dispose()))
  noteCalls(page, 'emulateMedia', () => repairs.push(() => page.emulateMedia(MEDIA)))
  noteCalls(context, 'newCDPSession', (session) => repairs.push(() => session.detach()))
  noteCalls(context, 'grantPermissions', () => repairs.push(() => context.clearPermissions()))
  noteCalls(context, 'setGeolocation', () => repairs.push(() => context.setGeolocation(null)))
  // A fake clock can't be removed from a page, so the phone is not reused.
  const { clock } = page
  const get = () => {
    phone.isWorn = true
    return clock
  }
  Object.defineProperty(page, 'clock', { get })
}

async function newPhone(blank: string, userAgent: string): Promise<Phone> {
  const context = await (
    await browser()
  ).newContext({
    ...MEDIA,
    viewport: { width: 390, height: 844 },
    isMobile: true,
    hasTouch: true,
    userAgent: userAgent || undefined,
  })
  const page = await context.newPage()
  await page.addInitScript(steadyPopUps)
  await page.addInitScript(keepCopies)
  await page.goto(blank)
  const session = await context.newCDPSession(page)
  const phone = { page, session, userAgent, blank, repairs: [], isWorn: false }
  watchChanges(phone)
  phones.set(page, phone)
  return phone
}

/** An empty phone, on a blank page of the shop's. `stored` is what its browser has stored. */
export async function takePhone(
  origin: string,
  stored: Record<string, unknown>,
  width: number,
  userAgent = '',
) {
  const phone = free[userAgent]?.pop() ?? (await newPhone(`${origin}/blank`, userAgent))
  const { page, session } = phone
  await page.setViewportSize({ width, height: 844 })
  await page.evaluate((entries) => {
    localStorage.clear()
    sessionStorage.clear()
    for (const [key, value] of Object.entries(entries)) localStorage.setItem(key, JSON.stringify(value))
  }, stored)
  await session.send('Page.resetNavigationHistory')
  return page
}

/** Opens an address in place of the current page, without leaving a history entry before it. */
export async function start(page: Page, address: string) {
  const loaded = page.waitForEvent('load')
  await page.evaluate((url) => location.replace(url), address)
  await loaded
}

/** Cleans the phone up for the next test. */
export async function returnPhone(page: Page) {
  const phone = phones.get(page)!
  if (page.isClosed()) return page.context().close()
  // What a test still holds back would reach the store as its route ends, and change what the next test finds.
  if (phone.isWorn) await page.context().setOffline(true)
  await page.unrouteAll({ behavior: 'ignoreErrors' })
  // Only now: a response that a route was still changing would fail the whole run.
  if (phone.isWorn) return page.context().close()
  for (const event of EVENTS) page.removeAllListeners(event)
  // Ends the drag of a test that failed in the middle of one. Usually there is none, which is an error.
  await phone.session
    .send('Input.dispatchTouchEvent', { type: 'touchCancel', touchPoints: [] })
    .catch(() => {})
  await Promise.all(phone.repairs.splice(0).map((repair) => repair()))
  // Leaving the page also ends whatever the app is still doing. If it opens a page just now, that ends the first try.
  const leave = () => page.goto(phone.blank)
  await leave().catch(leave)
  ;(free[phone.userAgent] ??= []).push(phone)
}

/** The browser's own protocol, for what Playwright can't do, such as a finger that moves. */
export const sessionOf = (page: Page) => phones.get(page)!.session
