import type { Browser, Page } from 'playwright-core'
import { sawAdvert } from '../tests/phone'

/** A page on a new phone whose processor is so many times slower than this machine's. */
export async function phone(browser: Browser, slowed = 4) {
  const visit = await browser.newContext({
    viewport: { width: 390, height: 844 },
    isMobile: true,
    hasTouch: true,
    // The web server of the measurements has a certificate of its own.
    ignoreHTTPSErrors: true,
  })
  const page = await visit.newPage()
  await page.addInitScript(sawAdvert)
  const session = await visit.newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: slowed })
  await session.send('Performance.enable')
  return { page, session }
}

/** The phone knows the member from an earlier run. */
export const signIn = (page: Page, user: { thirdSession?: string }) =>
  page.addInitScript((record) => {
    localStorage.setItem('shop.third_session', JSON.stringify(record.thirdSession))
    localStorage.setItem('shop.user_info', JSON.stringify(record))
  }, user)
