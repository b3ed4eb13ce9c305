import { expect, test } from 'vitest'
import { nativeSide } from '../../tests/native'
import { useShop } from '../../tests/shop'
import { sees, tap } from '../../tests/steps'

const shop = useShop()
const done = () => ({})

/** Opens a page on a phone with WeChat, and returns the cards that were sent there. */
async function openWithChat(url: string, answers = {}) {
  const plugins = { CapacitorWechat: { initialize: done, share: done, ...answers } }
  const page = await shop.open(url, { signedIn: true, phone: { system: 'android', plugins } })
  return { page, cards: () => nativeSide(page).calls('CapacitorWechat', 'share') }
}

const JPEG = 'data:image/jpeg;base64,'
const sizeOf = (data: unknown) => (String(data).startsWith(JPEG) ? (String(data).length * 3) / 4 : NaN)

test('cards carry a picture that is small enough for WeChat', async () => {
  const goods = await openWithChat('/pages/goods/goods-detail/index?id=5001')
  await sees(goods.page, '商品介绍')
  await tap(goods.page, '分享')
  await tap(goods.page, '微信好友')
  await expect.poll(goods.cards).toMatchObject([{ type: 'link' }])
  expect(sizeOf(goods.cards()[0].thumbUrl)).toBeLessThan(32 * 1024)

  const friend = await openWithChat('/pages/prepaid/pay-me/index?price=12&orderOn=1&orders=1')
  await tap(friend.page, '微信')
  await tap(friend.page, '微信好友')
  await expect
    .poll(friend.cards)
    .toMatchObject([{ type: 'miniprogram', miniProgramUsername: 'demo-program' }])
  expect(sizeOf(friend.cards()[0].imageUrl)).toBeLessThan(128 * 1024)
})

test('whoever returns from WeChat by hand can send the card once more at once', async () => {
  const { page, cards } = await openWithChat('/pages/goods/goods-detail/index?id=5001', {
    share: () => new Promise(() => {}),
  })
  await sees(page, '商品介绍')
  await tap(page, '分享')
  await tap(page, '微信好友')
  await expect.poll(cards).toHaveLength(1)
  await nativeSide(page).toBackground()
  await nativeSide(page).toFront()
  await tap(page, '朋友圈')
  await expect.poll(cards).toMatchObject([{ scene: 0 }, { scene: 1 }])
})

test('a picture that never comes holds no card up, and a second tap sends no second card', async () => {
  const { page, cards } = await openWithChat('/pages/goods/goods-detail/index?id=5001')
  await sees(page, '商品介绍')
  await page.route('**/pictures/goods/**', () => {})
  await tap(page, '分享')
  await tap(page, '微信好友')
  await page.waitForTimeout(1000)
  await tap(page, '微信好友')
  await expect.poll(cards, { timeout: 10_000 }).toHaveLength(1)
  await page.waitForTimeout(2000)
  expect(cards()).toHaveLength(1)
})
