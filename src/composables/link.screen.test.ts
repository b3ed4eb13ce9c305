import { expect, test } from 'vitest'
import { useShop } from '../../tests/shop'
import { arrives, top } from '../../tests/steps'

const shop = useShop()

test('goods and shortcuts open without a finger, under the name and price of the goods', async () => {
  const page = await shop.open('/pages/goods/goods-list/index?name=礼盒')
  const goods = top(page).getByRole('link', { name: /明前龙井 礼盒装 250g.*268/ })
  await goods.focus()
  await page.keyboard.press('Enter')
  await arrives(page, '/pages/goods/goods-detail/index')

  const home = await shop.open()
  await top(home).getByRole('link', { name: '美妆馆' }).focus()
  await home.keyboard.press('Enter')
  await expect.poll(() => new URL(home.url()).hash).not.toContain('/pages/home/index')
})
