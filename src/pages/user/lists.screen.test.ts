import { expect, test } from 'vitest'
import { nativeSide } from '../../../tests/native'
import { drag, scrollTo } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import { arrives, sees, tap, top } from '../../../tests/steps'

const shop = useShop()

test('a favourite is deleted by a swipe, and the rest is paged in whole', async () => {
  const { favourites, members } = shop.store.state
  const goodsCount = () => favourites.of(members.first).filter(({ type }) => type === '1').length
  const before = goodsCount()
  const page = await shop.open('/pages/user/user-collect/index', { signedIn: true })
  const rows = page.locator('.entry-card')
  await rows.first().waitFor()
  await drag(page, [300, 170], [-150, 0])
  await page.locator('#userCollectDelGoods0').tap()
  await expect.poll(goodsCount).toBe(before - 1)
  await expect.poll(() => scrollTo(page, 99999).then(() => rows.count())).toBe(before - 1)

  await page.locator('#tabSelect1').tap()
  await sees(page, '晨光食集')
  await sees(page, '进入店铺')
})

test('viewed goods head the footprints, those for points with their price in points', async () => {
  const { catalogue } = shop.store.state
  const goods = await shop.open('/pages/goods/goods-detail/index?id=5051', { signedIn: true })
  await sees(goods, catalogue.get('5051').name)
  const page = await shop.open('/pages/user/user-footprint/index', { signedIn: true })
  await expect.poll(() => page.locator('.entry-card').first().innerText()).toMatch(/积分：800\s+查看详情/)
  await page.locator('#checkDetails0').tap()
  await arrives(page, 'id=5051&source_module=浏览足迹')
})

test('an appraisal leads to its follow-up, and a brand card to its shop', async () => {
  const page = await shop.open('/pages/tab-personal/index', { signedIn: true })
  await tap(page, '我的评价')
  await tap(page, '写追评')
  await arrives(page, 'orderItemId=')

  const bag = await shop.open('/pages/user/mycardbag/mycardbag', { signedIn: true })
  await top(bag).getByText('联名卡会员').first().tap()
  await arrives(bag, '/pages/shop/shop-detail/index?cur=6&id=3')
})

test.each(['/pages/user/user-collect/index', '/pages/user/mycardbag/mycardbag'])(
  'a guest who opens %s is sent to sign in and back',
  async (url) => arrives(await shop.open(url), `/pages/login/index?reUrl=${url}`),
)

test.each([
  ['?shopId=301', '美妆顾问 小棠'],
  ['?shopId=311', '该店铺暂无客服'],
  ['?shopId=0', '青禾客服 禾苗'],
])('the agents of %s', async (query, text) => {
  await sees(await shop.open(`/pages/customer-service/customer-service-list/index${query}`), text)
})

test('an agent tapped from a refund form reaches the shop, even before its record has arrived', async () => {
  const page = await shop.open('/pages/order/order-refunds/submit/index?orderItemId=931301', {
    signedIn: true,
    phone: 'android',
  })
  let sendShop = () => {}
  const held = new Promise<void>((resolve) => (sendShop = resolve))
  await sees(page, '联系客服')
  await page.route(/customerservice(\/|%2F)list/, (route) =>
    route.fulfill({ json: { code: 0, data: [{ id: '1', nickName: '小棠' }] } }),
  )
  await page.route(/shopinfo(\/|%2F)\d+/, async (route) => {
    await held
    await route.fulfill({ json: { code: 0, data: { phone: '0571-88880000' } } })
  })
  await tap(page, '联系客服')
  await arrives(page, '/pages/customer-service/customer-service-list/index?shopId=3')
  await tap(page, '小棠')
  sendShop()
  // This build can't open WeChat, so the shop's number is dialled.
  await expect
    .poll(() => nativeSide(page).calls('AppLauncher', 'openUrl'))
    .toEqual([{ url: 'tel:057188880000' }])
})
