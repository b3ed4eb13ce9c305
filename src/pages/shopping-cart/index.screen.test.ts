import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { timeText } from '@demo/state/basics'
import { apiIdle, passTime, renderIdle, withClock } from '../../../tests/clock'
import { nativeSide } from '../../../tests/native'
import { drag, scrollTo, smallControls, watchQueries } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import {
  arrives,
  cancelPayment,
  choose,
  confirm,
  expireNext,
  follow,
  hold,
  loseResponse,
  pay,
  refuseOnce,
  respondOnce,
  sees,
  signIn,
  tap,
  tapText,
  top,
  watchBodies,
} from '../../../tests/steps'

const shop = useShop()
const CART = '/pages/shopping-cart/index'

const row = (page: Page, name: string) => top(page).locator('.swipe-row', { hasText: name })
const tick = (page: Page, name: string) => row(page, name).getByRole('checkbox').tap()

function lineOf(spuId: string) {
  const { carts, members } = shop.store.state
  return carts.of(members.first).find((line) => line.spuId === spuId)
}

async function swipe(page: Page, name: string) {
  // Waits until no closing sheet covers the line.
  await row(page, name).tap({ trial: true })
  await row(page, name).evaluate((line) => line.scrollIntoView({ block: 'center' }))
  const { y } = (await row(page, name).boundingBox())!
  await drag(page, [300, y + 16], [-130, 0])
}

test('coming back to the cart keeps the place among its recommendations, and what is ticked since', async () => {
  const page = await shop.open(CART, { signedIn: true, before: withClock })
  const recommended = top(page).locator('[id^=waterfall-item]')
  await recommended.first().waitFor()
  const asked = watchQueries(page, '/getRecommendList')
  const read = watchQueries(page, '/shoppingcart/page')
  await tick(page, '滑板')
  await scrollTo(page, 1e5)
  await renderIdle(page)
  const place = () =>
    top(page)
      .locator('.scroller')
      .evaluate(({ scrollTop }) => scrollTop)
  const before = await place()
  await follow(page, '/pages/article/article-list/index')
  await tap(page, '返回')
  await arrives(page, CART)
  await row(page, '晚樱').getByRole('checkbox').dispatchEvent('click')
  await passTime(page, 1000)
  await expect.poll(() => read.length).toBe(1)
  await apiIdle(page)
  expect([await place(), asked]).toEqual([before, []])
  const ticked = row(page, '').getByRole('checkbox', { checked: true })
  await expect
    .poll(() => ticked.evaluateAll((boxes) => boxes.map((box) => box.ariaLabel)))
    .toEqual([expect.stringContaining('晚樱')])
})

test('a tick and what it brings move no line below', async () => {
  const page = await shop.open(CART, { signedIn: true })
  const place = async () => (await row(page, '泳镜').boundingBox())!.y
  await row(page, '泳镜').waitFor()
  await renderIdle(page)
  const before = await place()
  for (const name of ['晚樱', '滑板']) await tick(page, name)
  await expect.poll(() => row(page, '滑板').innerText()).toContain('预估到手价')
  expect(await place()).toBe(before)
  await tick(page, '晚樱')
  expect(await place()).toBe(before)
})

test('another tab begins with its first line, wherever the cart was scrolled to', async () => {
  const page = await shop.open(CART, { signedIn: true })
  await top(page).locator('[id^=waterfall-item]').first().waitFor()
  await scrollTo(page, 2000)
  await top(page).getByRole('button', { name: '常购', exact: true }).tap()
  await row(page, '滑板').waitFor({ state: 'detached' })
  await expect.poll(async () => (await row(page, '晚樱').boundingBox())!.y).toBeGreaterThan(0)
})

test('goods that are bought again are in sight, whatever the cart showed before', async () => {
  const page = await shop.open(CART, { signedIn: true })
  async function buyAgain() {
    await tap(page, '常购')
    await row(page, '滑板').waitFor({ state: 'detached' })
    await scrollTo(page, 2000)
    await follow(page, '/pages/order/order-list/index?status=5')
    await top(page).getByRole('button', { name: '再次购买' }).first().tap()
  }
  async function seesThem() {
    await arrives(page, CART)
    await expect.poll(async () => (await row(page, '速干短袖').boundingBox())!.y).toBeGreaterThan(0)
  }
  await buyAgain()
  await seesThem()

  await loseResponse(page, '**/shoppingcart/batch*')
  await buyAgain()
  await confirm(page, '接口请求出错')
  await choose(page, '商品可能已加入购物车', '去查看')
  await seesThem()
})

test('on a slow line, a tab does not wait for the reload after coming back', async () => {
  const page = await shop.open(CART, { signedIn: true, before: withClock })
  await row(page, '滑板').waitFor()
  await follow(page, '/pages/article/article-list/index')
  await tap(page, '返回')
  await arrives(page, CART)
  const responses: (() => void)[] = []
  await page.route('**/shoppingcart/page*showOftenBuy*', async (route) => {
    await new Promise<void>((respond) => responses.push(respond))
    await route.fallback()
  })
  await tap(page, '常购')
  await expect.poll(() => responses.length).toBe(1)
  await page.clock.fastForward(1000)
  await page.locator('.van-toast--loading').waitFor()
  // A further tap doesn't begin the wait anew.
  await tap(page, '常购')
  responses[0]()
  await row(page, '滑板').waitFor({ state: 'detached' })
})

test('a coupon that comes late, from the page before, unticks nothing', async () => {
  const page = await shop.open('/pages/goods/goods-detail/index?id=5104', { signedIn: true })
  await tap(page, '领券')
  const release = await hold(page, '**/couponuser')
  const asking = page.waitForRequest('**/couponuser')
  await top(page).locator('.ticket', { hasText: '麦克风 8.5 折' }).getByText('立即领取').tap()
  await asking
  const read = watchQueries(page, '/shoppingcart/page')
  await follow(page, CART)
  await tick(page, '滑板')
  await sees(page, '已选购1件')
  release()
  await page.getByText('优惠券已领取').waitFor()
  await expect.poll(() => read.length).toBe(2)
  await apiIdle(page)
  expect(await row(page, '滑板').getByRole('checkbox').isChecked()).toBe(true)
})

test('after a new sign-in the lines are still ticked', async () => {
  const page = await shop.open(CART, { signedIn: true })
  await tick(page, '晚樱')
  await apiIdle(page)
  await expireNext(page, '**/cartEstimatePrice*')
  await tick(page, '滑板')
  await signIn(page)
  for (const name of ['晚樱', '滑板'])
    await row(page, name).getByRole('checkbox', { checked: true }).waitFor()
})

test('a line that has gone on another phone leaves the cart, and the rest is bought', async () => {
  const { carts, members } = shop.store.state
  const page = await shop.open(CART, { signedIn: true })
  await row(page, '滑板').waitFor()
  carts.remove(members.first, [lineOf('5202')!.id])
  await tick(page, '滑板')
  await confirm(page, '购物车中没有该商品')
  await row(page, '滑板').waitFor({ state: 'detached' })
  await tick(page, '晚樱')
  await sees(page, '已选购1件')
  await tap(page, /^(领券)?结算$/)
  await arrives(page, '/pages/order/order-confirm/index')
  await sees(page, '晚樱淡香水')
})

test('a line with fewer pieces than the store sells says why its basket is refused', async () => {
  const { carts, members } = shop.store.state
  carts.add(members.first, '510301', 3).quantity = 1
  const page = await shop.open(CART, { signedIn: true })
  await row(page, '短袜').getByText('3件起购').waitFor()
})

test('a quantity that another phone has set shows as soon as it is charged for', async () => {
  const page = await shop.open(CART, { signedIn: true })
  await row(page, '滑板').waitFor()
  lineOf('5202')!.quantity = 3
  await tick(page, '滑板')
  await expect.poll(() => row(page, '滑板').locator('input').inputValue()).toBe('3')
  await sees(page, '¥637.00')
})

test('a quantity from another phone leaves alone what is being typed', async () => {
  const page = await shop.open(CART, { signedIn: true })
  const field = row(page, '滑板').locator('input')
  await field.waitFor()
  const line = lineOf('5202')!
  line.quantity = 3
  const release = await hold(page, '**/cartEstimatePrice*')
  const asking = page.waitForRequest('**/cartEstimatePrice*')
  await tick(page, '滑板')
  await asking
  await field.fill('2')
  release()
  await sees(page, '¥637.00')
  expect(await field.inputValue()).toBe('2')
  await field.blur()
  await expect.poll(() => line.quantity).toBe(2)
})

test('each tap on "+" counts, though the line is still being estimated', async () => {
  const page = await shop.open(CART, { signedIn: true })
  const { quantity } = lineOf('5201')!
  await tick(page, '晚樱')
  await row(page, '晚樱').getByText('会员满300减30').waitFor()
  const release = await hold(page, '**/cartEstimatePrice*')
  const { x, y, height } = (await row(page, '晚樱').getByLabel('增加数量').boundingBox())!
  for (let taps = 1; taps < 4; taps++) {
    await page.touchscreen.tap(x + 9, y + height - 3)
    await expect.poll(() => row(page, '晚樱').locator('input').inputValue()).toBe(String(quantity + taps))
  }
  release()
  await row(page, '晚樱').getByText('满599减120').waitFor()
})

test('what stays ticked while the app is away costs what the store asks afterwards', async () => {
  const page = await shop.open(CART, { signedIn: true, phone: 'ios' })
  await tick(page, '滑板')
  await sees(page, '已选购1件')
  await apiIdle(page)
  await nativeSide(page).toBackground()
  shop.store.state.catalogue.sku(lineOf('5202')!.skuId).sku.salesPrice = 111
  await nativeSide(page).toFront()
  await top(page).locator('.bottom-bar').getByText('111').waitFor()
})

test('the coupon of an estimate that got lost is not left out', async () => {
  const page = await shop.open(CART, { signedIn: true, phone: 'ios' })
  await tick(page, '晚樱')
  await sees(page, /共减/)
  await page.route('**/cartEstimatePrice*', (route) => route.abort(), { times: 1 })
  await nativeSide(page).toBackground()
  await nativeSide(page).toFront()
  await confirm(page, '网络连接失败')
  await sees(page, /共减/)
  await tap(page, '结算')
  await arrives(page, 'order-confirm/index?couponId=704')
})

test('the coupon is not left out if the cart is read again while its estimate is awaited', async () => {
  const page = await shop.open(CART, { signedIn: true, phone: 'ios' })
  await row(page, '晚樱').waitFor()
  const estimates = watchQueries(page, '/cartEstimatePrice')
  const release = await hold(page, '**/cartEstimatePrice*')
  await tick(page, '晚樱')
  await expect.poll(() => estimates.length).toBeGreaterThan(0)
  await tap(page, '结算')
  const before = estimates.length
  await nativeSide(page).toBackground()
  await nativeSide(page).toFront()
  await expect.poll(() => estimates.length).toBeGreaterThan(before)
  release()
  await arrives(page, 'order-confirm/index?couponId=704')
})

test('a pre-sale that begins can be bought, and nothing is said of the busy store', async () => {
  const goods = shop.store.state.catalogue.get('5203')
  goods.goodsSpuInfoVo = { presaleStartTime: timeText(Date.now() + 60_000) }
  const page = await shop.open(CART, { signedIn: true, before: withClock })
  await tick(page, '滑板')
  await apiIdle(page)
  goods.presaleType = '2'
  const busy = { code: 1, msg: '系统繁忙' }
  await respondOnce(page, '**/shoppingcart/page?*', busy)
  await respondOnce(page, '**/shoppingcart/page?*', busy)
  await respondOnce(page, '**/cartEstimatePrice?*', busy)
  const estimates = watchQueries(page, '/cartEstimatePrice')
  await passTime(page, 65_000)
  await expect.poll(() => estimates.length).toBeGreaterThan(0)
  await apiIdle(page)
  await expect.poll(() => row(page, goods.name).getByRole('checkbox').isEnabled()).toBe(true)
  expect(await page.locator('#overlays').getByRole('dialog').count()).toBe(0)
})

test('a tab that is tapped while a late pre-sale is asked for still opens', async () => {
  const goods = shop.store.state.catalogue.get('5203')
  goods.goodsSpuInfoVo = { presaleStartTime: timeText(Date.now() - 60_000) }
  const page = await shop.open(CART, { signedIn: true, before: withClock })
  await row(page, '眼影盘').waitFor()
  await apiIdle(page)
  const release = await hold(page, '**/shoppingcart/page?*')
  await tap(page, '降价')
  await page.clock.runFor(5000)
  release()
  await row(page, '眼影盘').waitFor({ state: 'detached' })
})

test('tabs narrow the cart, and the price check ticks its line and settles, if it can be bought', async () => {
  shop.store.state.catalogue.sku('520201').sku.stock = 0
  const page = await shop.open(CART, { signedIn: true })
  await sees(page, '凑单')
  expect(await smallControls(page)).toEqual([])
  await tap(page, '降价')
  await row(page, '眼影盘').waitFor({ state: 'detached' })
  await row(page, '滑板').getByText('降价').tap()
  await tap(page, '立即结算')
  await page.getByText('该商品暂时不能购买').waitFor()
  await tapText(page, '价格波动')
  await sees(page, '历史价')
  await tap(page, '立即结算')
  await arrives(page, '/pages/order/order-confirm/index')
  await sees(page, '晚樱淡香水')
})

test('two shops are settled with a new coupon, invoiced and paid', async () => {
  const { orders, members, points, catalogue } = shop.store.state
  const pointsBefore = points.balance(members.first)
  const page = await shop.open(CART, { signedIn: true })
  const submits = watchBodies(page, 'orderSubGeneral')
  await tick(page, '晚樱')
  await tick(page, '滑板')
  await tap(page, '领券结算')
  await arrives(page, 'order-confirm/index?couponId=721')

  await tapText(page, '柳浪小区')
  await arrives(page, 'user-address/list')
  await tapText(page, '梧桐里')
  await arrives(page, 'order-confirm')
  await tapText(page, '平台券')
  await top(page).getByRole('checkbox', { name: /跨店/ }).tap()
  await top(page)
    .getByRole('checkbox', { name: /会员满300/ })
    .tap()
  await tap(page, '确定')
  await top(page).getByRole('switch').tap()
  await top(page).getByLabel('备注').first().fill('请放前台')

  await tapText(page, '不开发票')
  await page.getByPlaceholder('请输入3个以上汉字').fill('岚城青禾')
  await tapText(page, '文化传媒')
  await expect.poll(() => page.getByPlaceholder('请输入发票单位税号').inputValue()).not.toBe('')
  await page.getByPlaceholder('请输入手机号码').fill('13800138000')
  await tap(page, '提交申请')
  await tap(page, '确认提交')
  await tapText(page, '支付宝支付')
  await tap(page, '提交订单')
  await pay(page)

  await arrives(page, 'order-pay-result/index?paymentPrice=538.00')
  await sees(page, '恭喜您获得奖励')
  await tap(page, '关闭')
  await sees(page, '支付宝支付')
  await sees(page, '恭喜您！获得支付奖励')

  expect(submits).toMatchObject([{ couponIds: ['704'], isOpenPoint: 0, buyerMessage: { 301: '请放前台' } }])
  const placed = orders
    .of(members.first)
    .filter(({ listOrderItem }) => /^520[12]/.test(listOrderItem[0].spuId))
  const paid = {
    isPay: '1',
    orderInvoice: { status: 3 },
    orderLogistics: { address: expect.stringContaining('梧桐里') },
  }
  expect(placed).toMatchObject([paid, paid])
  expect([lineOf('5201'), catalogue.sku('520101').sku.stock]).toEqual([undefined, 49])
  expect(points.balance(members.first)).toBeGreaterThan(pointsBefore)
})

test('lines are changed, collected and deleted, and the badge follows', async () => {
  const page = await shop.open(CART, { signedIn: true })
  await row(page, '精华液').getByLabel('增加数量').tap()
  await expect.poll(() => lineOf('5002')?.quantity).toBe(2)
  await refuseOnce(page, '**/mallapi/shoppingcart')
  await row(page, '精华液').getByLabel('增加数量').tap()
  await confirm(page, '暂时不能办理')
  expect(await row(page, '精华液').getByLabel('数量', { exact: true }).inputValue()).toBe('2')

  await row(page, '精华液').locator('#changeSpecs').tap()
  await top(page).locator('#skuClick', { hasText: '30ml' }).tap()
  await tap(page, '确定')
  await row(page, '精华液').locator('#changeSpecs', { hasText: '30ml' }).waitFor()

  await swipe(page, '围巾')
  await row(page, '围巾').getByText('移入收藏').tap()
  await page.getByText('收藏成功').waitFor()
  await swipe(page, '咖啡')
  await row(page, '咖啡').getByText('删除').tap()
  await row(page, '咖啡').waitFor({ state: 'detached' })

  await tap(page, '管理')
  await tick(page, '泳镜')
  await tick(page, '眼影盘')
  await top(page).locator('#shoppingCartDel').tap()
  await confirm(page, '确认将这2个宝贝删除')
  await row(page, '泳镜').waitFor({ state: 'detached' })
  await tap(page, '清空失效宝贝')
  await confirm(page, '确认清空失效的宝贝吗')
  await sees(page, '失效宝贝0件')

  const { carts, members } = shop.store.state
  const count = String(carts.list(members.first).length)
  await page.locator('nav').getByText(count, { exact: true }).waitFor()
})

test('a coupon that was given without a response is used, and one that was not is said to be missing', async () => {
  const { carts, members } = shop.store.state
  for (const skuId of ['520101', '520201']) carts.add(members.third, skuId)
  const page = await shop.open(CART, { signedIn: 'third' })
  await tick(page, '晚樱')
  await tick(page, '滑板')
  const claim = '**/mallapi/couponuser'
  await page.route(claim, (route) => route.abort(), { times: 1 })
  await tap(page, '领券结算')
  await choose(page, '继续结算将不使用这张优惠券', '留在此页')
  await loseResponse(page, claim)
  await tap(page, '领券结算')
  await arrives(page, 'order-confirm/index?couponId=721')
})

test('a physical and an electronic card are settled, and paid later on the payment page', async () => {
  const page = await shop.open('/pages/shop/shop-cart/index?cartType=3&shopId=308', { signedIn: true })
  await sees(page, '卡清单')
  await top(page).getByRole('checkbox', { name: '全选' }).tap()
  await tap(page, '结算')
  await tap(page, '提交订单')
  await cancelPayment(page)
  await arrives(page, 'order-list/index?status=0&orderType=7')

  const { orders, members } = shop.store.state
  const order = orders
    .of(members.first)
    .find(
      ({ listOrderItem }) =>
        listOrderItem.some(({ spuId }) => spuId === '5062') && listOrderItem.length === 2,
    )!
  // Each of the first two purchases opens a pop-up of its own.
  const earlier = await shop.open('/pages/order/order-pay-result/index?orderMainId=M9310', { signedIn: true })
  await sees(earlier, '恭喜您获得奖励')
  const later = await shop.open(`/pages/pay/index?id=${order.id}`, { signedIn: true })
  await sees(later, '超时订单将自动取消')
  await tap(later, '立即付款 ¥300.00')
  await pay(later)
  await sees(later, '新人大礼包')
  expect(order.isPay).toBe('1')
})

test('a settle from the price check takes only what can be bought, also after all lines were ticked', async () => {
  const { carts, members } = shop.store.state
  carts.add(members.second, '501601', 1, { quantity: 9999 })
  const { id } = carts.add(members.second, '500801', 1, { addPrice: 1, buyNum: 1, minBuyPrice: 1 })
  const page = await shop.open(CART, { signedIn: 'second' })
  await tap(page, '管理')
  await top(page).getByRole('checkbox', { name: '全选' }).tap()
  await tapText(page, '价格波动')
  await tap(page, '立即结算')
  await arrives(page, '/pages/order/order-confirm/index')
  const stored = await page.evaluate(() => localStorage['shop.param-orderConfirm'])
  expect(JSON.parse(stored)).toMatchObject({ shoppingCarItemIds: [id] })
})

test('analytics gets amounts as numbers, also where the server sends texts', async () => {
  const SDK = 'Sensorsdata-UniPlugin-App'
  const { carts, members } = shop.store.state
  carts.add(members.first, '501601')
  const page = await shop.open(CART, {
    signedIn: true,
    phone: { system: 'android', plugins: { [SDK]: { track: () => ({}) } } },
    before: (opened) =>
      opened.route(/shoppingcart\/(page|cartEstimatePrice)/, async (route) => {
        const response = await route.fetch()
        const body = (await response.text()).replace(/("\w*(?:[pP]rice|coupon)"):([\d.]+)/g, '$1:"$2"')
        await route.fulfill({ response, body })
      }),
  })
  await tick(page, '篮球')
  await tap(page, /^(领券)?结算$/)
  await arrives(page, 'order-confirm')
  const names = ['goods_crossed_price', 'paid_amount', 'discount_amount', 'coupon_amount']
  const line = nativeSide(page)
    .calls(SDK, 'track')
    .find(({ event }) => event === 'ShoppingCartSettleDetail')
  const properties = line?.properties as Record<string, unknown>
  expect(names.map((name) => typeof properties[name])).toEqual(names.map(() => 'number'))
})
