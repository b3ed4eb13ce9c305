import { afterEach, expect, test } from 'vitest'
// @vitest-environment happy-dom
import { h, nextTick, ref } from 'vue'
import { mount, unmountLast } from '../../../tests/mount'
import AmountText from './AmountText.vue'
import FormatPrice from './FormatPrice.vue'
import PriceHandle from './PriceHandle.vue'

afterEach(unmountLast)

/** Puts elements in the place of the texts, as browsers do that translate a page. */
function translate(root: Element) {
  const walker = document.createTreeWalker(root, NodeFilter.SHOW_TEXT)
  const texts: Text[] = []
  while (walker.nextNode()) texts.push(walker.currentNode as Text)
  for (const text of texts) {
    if (!text.data.trim() || text.parentElement!.closest('[translate=no]')) continue
    const translated = document.createElement('font')
    translated.textContent = text.data
    text.replaceWith(translated)
  }
}

test.each([
  ['AmountText', (amount: string) => h(AmountText, { value: amount })],
  ['FormatPrice', (amount: string) => h(FormatPrice, { price: amount })],
  ['PriceHandle', (amount: string) => h(PriceHandle, { value: amount })],
])('an amount still changes on a page that the browser has translated: %s', async (_name, show) => {
  const amount = ref('12.34')
  const { root } = mount({ render: () => show(amount.value) })
  translate(root)
  amount.value = '567.89'
  await nextTick()
  expect(root.textContent!.replace(/\s/g, '')).toMatch(/^[¥￥]567\.89$/)
})
