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
