import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { useShop } from '../../../tests/shop'
import { sees, top } from '../../../tests/steps'

const shop = useShop()

test.each([320, 768])('at %i px the price to pay is the largest text of its tile', async (width) => {
  const page = await shop.open('/pages/micro-page/index?id=2503', { width })
  await sees(page, '丝绒哑光口红')
  const sizes = await top(page)
    .locator('.tile:visible')
    .evaluateAll((tiles) =>
      tiles.map((tile) => {
        const sizeOf = (element: Element) => parseFloat(getComputedStyle(element).fontSize)
        const texts = [...tile.querySelectorAll('.body *')].filter(({ children }) => !children.length)
        const price = Math.max(...[...tile.querySelectorAll('.price span, .lowest b')].map(sizeOf))
        return { price, largest: Math.max(...texts.map(sizeOf)), smallest: Math.min(...texts.map(sizeOf)) }
      }),
    )
  expect(sizes.length).toBeGreaterThan(5)
  for (const { price, largest, smallest } of sizes) {
    expect(price).toBe(largest)
    expect(smallest).toBeGreaterThanOrEqual(10)
  }
})

const AMOUNTS = /"(estimatedPrice|bargainPrice|seckillPrice|grouponPrice|totalDiscountPrice)":"?[\d.]+"?/g

/** Makes all goods dear, on a screen as high as their page, since blocks mount only when they come near. */
async function raisePrices(page: Page) {
  await page.setViewportSize({ width: 320, height: 4000 })
  await page.route(/api/, async (route) => {
    const response = await route.fetch()
    const body = (await response.text()).replace(AMOUNTS, '"$1":"128000.50"')
    await route.fulfill({ response, body })
  })
}

test.each([
  ['the home tab', '/pages/home/index', '.ranking b'],
  ['a grid', '/pages/micro-page/index?id=2501', '.nine .price'],
  ['sales', '/pages/micro-page/index?id=2503', '.lowest b'],
  ['the second tab', '/pages/second-tab/index', '.badge'],
  ['the goods page', '/pages/goods/goods-detail/index?id=5001', '.band'],
])('on a small phone no digit of a long price is missing: %s', async (_name, url, place) => {
  const page = await shop.open(url, { before: raisePrices })
  await top(page).locator(place).filter({ hasText: '128000.50' }).first().waitFor()
  const cut = () =>
    top(page).evaluate((view) => {
      const found: string[] = []
      const texts = document.createTreeWalker(view, NodeFilter.SHOW_TEXT)
      while (texts.nextNode()) {
        const text = texts.currentNode
        if (!text.textContent!.includes('128000')) continue
        const range = document.createRange()
        range.selectNodeContents(text)
        const amount = range.getBoundingClientRect()
        // The nearest box that cuts it, or that has a ground of its own.
        let box = text.parentElement!
        const isOpen = ({ overflowX, backgroundColor, ...style }: CSSStyleDeclaration) =>
          overflowX === 'visible' &&
          backgroundColor === 'rgba(0, 0, 0, 0)' &&
          style.backgroundImage === 'none' &&
          style.borderImageSource === 'none'
        while (isOpen(getComputedStyle(box))) box = box.parentElement!
        const { left, right } = box.getBoundingClientRect()
        if (amount.left < left - 1 || amount.right > right + 1)
          found.push(`${box.className}: ${text.textContent}`)
      }
      return found
    })
  await expect.poll(cut).toEqual([])
})
