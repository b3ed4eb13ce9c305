import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { useShop } from '../../tests/shop'
import { top } from '../../tests/steps'

const shop = useShop()

/** Runs in the browser: the keyboard of an iPhone comes up under the page. */
function raiseKeyboard() {
  const view = visualViewport!
  Object.defineProperty(view, 'height', { value: view.height * 0.6 })
  view.dispatchEvent(new Event('resize'))
}

/** Runs in the browser: whether the whole field is in sight. */
function isUncovered(field: Element) {
  const { x, y, width, height } = field.getBoundingClientRect()
  const isSeen = (part: number) => document.elementFromPoint(x + width / 2, y + height * part) === field
  return [0.1, 0.5, 0.9].every(isSeen)
}

async function focusLowField(page: Page, index: number) {
  const field = top(page).locator('textarea:enabled, [aria-label="数量"]:enabled').nth(index)
  await field.waitFor()
  await field.evaluate((element: HTMLElement) => {
    element.scrollIntoView({ block: 'end' })
    element.focus({ preventScroll: true })
  })
  return field
}

test.each([
  ['/pages/questionnaire/answer?id=2601', 0],
  ['/pages/appraises/form/index?orderId=9314', 1],
  ['/pages/shopping-cart/index', 2],
])('on %s the field stands between the bars when the keyboard comes up', async (url, index) => {
  const page = await shop.open(url, { signedIn: true, phone: 'ios' })
  const field = await focusLowField(page, index)
  await page.evaluate(raiseKeyboard)
  await expect.poll(() => field.evaluate(isUncovered)).toBe(true)
})

test('the field is in sight too when the window gets lower without an event', async () => {
  const silence = () =>
    visualViewport!.addEventListener('resize', (event) => event.isTrusted && event.stopImmediatePropagation())
  const page = await shop.open('/pages/questionnaire/answer?id=2601', {
    signedIn: true,
    phone: 'ios',
    before: (tab) => tab.addInitScript(silence),
  })
  // The keyboard was up before, so the app has a height of its own.
  const hasHeight = () => {
    visualViewport!.dispatchEvent(new Event('resize'))
    return document.documentElement.style.getPropertyValue('--view-height') !== ''
  }
  await expect.poll(() => page.evaluate(hasHeight)).toBe(true)
  const field = await focusLowField(page, -1)
  await page.setViewportSize({ width: 390, height: 500 })
  await expect.poll(() => field.evaluate(isUncovered)).toBe(true)
})
