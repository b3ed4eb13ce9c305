import { setTimeout } from 'node:timers/promises'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { timeText } from '@demo/state/basics'
import { apiIdle, passTime, passUntil, renderIdle, withClock } from '../../../../tests/clock'
import { at, dismiss, drag, smallControls, watchQueries } from '../../../../tests/phone'
import { useShop } from '../../../../tests/shop'
import {
  arrives,
  choose,
  expireNext,
  follow,
  hold,
  loseResponse,
  pay,
  press,
  respondOnce,
  sees,
  signIn,
  tap,
  top,
  watchBodies,
} from '../../../../tests/steps'

const shop = useShop()

const GOODS = '/pages/goods/goods-detail/index'

const open = (id: string, visit: Parameters<typeof shop.open>[1] = {}) =>
  shop.open(`${GOODS}?id=${id}`, { signedIn: true, ...visit })
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })
const selector = (page: Page) => page.locator('.selector')
const cartLine = (skuId: string) =>
  shop.store.state.carts.of(shop.store.state.members.first).find((line) => line.skuId === skuId)

test('a favourite and a followed shop are still set on the next visit', async () => {
  const page = await open('5001')
  await page.getByText('商品介绍').waitFor()
  expect(await page.locator('.band').first().innerText()).toMatch(
    /预估到手价.+总价格.+折扣活动.+折扣减免.+优惠券/s,
  )
  expect(await smallControls(page)).toEqual([])

  const arrive = await hold(page, '**/lipstick.webm')
  await button(page, '播放视频').tap()
  await page.locator('.player .wheel').waitFor()
  arrive()
  await page.waitForFunction(() => document.querySelector('video')!.currentTime > 0)
  await button(page, '图片').tap()
  await page.waitForFunction(() => document.querySelector('video')!.paused)

  await button(page, '客服').tap()
  await button(page, '粉丝群').waitFor()
  await button(page, '取消').tap()

  const second = await open('5101')
  const toggles = [second.locator('[data-name=收藏商品]'), second.locator('[data-name=点击收藏]')]
  const before = await Promise.all(toggles.map((toggle) => toggle.innerText()))
  for (const toggle of toggles) await toggle.tap()
  const flipped = before.map((text) => (text.trim() === '收藏' ? '已收藏' : '收藏'))
  const texts = async () =>
    (await Promise.all(toggles.map((toggle) => toggle.innerText()))).map((text) => text.trim())
  await expect.poll(texts).toEqual(flipped)
  await second.reload()
  await expect.poll(texts).toEqual(flipped)
})

test('what one page has collected shows on the pages below it', async () => {
  const page = await shop.open('/pages/user/user-collect/index', { signedIn: true })
  const newest = top(page).getByRole('link').first()
  const name = await newest.innerText()
  await newest.tap()
  await tap(page, '已收藏')
  const shopToggle = top(page).locator('[data-name=点击收藏]')
  const [now, then] =
    (await shopToggle.innerText()).trim() === '收藏' ? ['收藏', '已收藏'] : ['已收藏', '收藏']
  await tap(page, '店铺')
  await arrives(page, '/pages/shop/shop-detail/index')
  await tap(page, now)
  await sees(page, then)
  await tap(page, '返回')
  await arrives(page, GOODS)
  await expect.poll(() => shopToggle.innerText()).toBe(then)
  await tap(page, '返回')
  await expect.poll(() => newest.innerText()).not.toBe(name)
})

test('a coupon that was received on its own page is received here too', async () => {
  const page = await open('5104', { signedIn: 'third' })
  const ticket = top(page).locator('.ticket', { hasText: '满300减30' })
  await tap(page, '领券')
  await ticket.getByText('代金券').tap()
  await arrives(page, '/pages/coupon/coupon-detail/index')
  await tap(page, '立即领取')
  await sees(page, '已领取')
  await tap(page, '返回')
  await ticket.getByText('已领取').waitFor()
})

test("a link with an offer for new customers opens the offer's SKU", async () => {
  const page = await open('5102&skuId=510206&customerGoodsId=9')
  await button(page, '加入购物车').tap()
  await selector(page).getByText('已选 月白，L').waitFor()
})

test('a shopper chooses a SKU, adds it, and adds a sibling at its minimum', async () => {
  const page = await open('5102')
  const badge = page.locator('[data-name=进入购物车] i')
  const lines = Number(await badge.innerText())
  await button(page, '加入购物车').tap()
  await selector(page).getByText('已选 松绿，S').waitFor()
  expect(await button(page, '雾蓝').isDisabled()).toBe(true)
  await button(page, /^L/).tap()
  expect(await button(page, '暂时缺货').isDisabled()).toBe(true)
  await button(page, '月白').tap()
  await button(page, '增加数量').tap()
  await button(page, '确定').tap()
  await page.getByText('加购成功').waitFor()
  expect(cartLine('510206')).toMatchObject({ quantity: 2 })
  await expect.poll(() => badge.innerText()).toBe(String(lines + 1))

  await button(page, '2款可选').tap()
  await selector(page).getByText('精梳棉短袜').tap()
  await selector(page).getByText('最小购买3件').waitFor()
  await selector(page).getByRole('button', { name: '加入购物车' }).tap()
  await expect.poll(() => cartLine('510301')?.quantity).toBe(3)
})

test('buying from the specification row opens the checkout with the coupon, which it receives first', async () => {
  async function buy() {
    const page = await open('5102')
    await page.getByText('种分类可选').tap()
    await page.locator('#toOrderDetail').tap()
    await arrives(page, '/pages/order/order-confirm/index?couponId=713')
    return page
  }
  await buy()
  // The buyer holds the coupon now.
  const page = await buy()
  expect(
    await page.evaluate(() => JSON.parse(localStorage.getItem('shop.param-orderConfirm')!) as unknown),
  ).toMatchObject({
    source: 2,
    shoppingCarItemIds: { spuId: '5102', skuId: '510201', quantity: 1, specInfo: '松绿;S' },
  })
})

test('a purchase uses the coupon that its price counts on, also if another phone has received it', async () => {
  const { coupons, members } = shop.store.state
  const page = await open('5102', { signedIn: 'third' })
  coupons.take(members.third, '713')
  const pricings = watchBodies(page, 'orderGenerate')
  await button(page, '立即购买').tap()
  await expect.poll(() => pricings.at(-1)).toMatchObject({ couponIds: ['713'] })
  expect(await page.getByText('您已领取过该优惠券').count()).toBe(0)

  // The other way to the checkout.
  async function buy() {
    await page.locator('#toOrderDetail').tap()
    await arrives(page, '/pages/order/order-confirm/index?couponId=713')
  }
  await button(page, '关闭').tap()
  await page.getByText('种分类可选').tap()
  await buy()

  // Once an order has used it, the next purchase needs another.
  const copy = () => coupons.copyOf(members.third, '713')
  coupons.use(members.third, copy()!.id)
  await tap(page, '返回')
  await buy()
  expect(copy()).toBeDefined()
})

test('the second purchase on an open page costs what the page says, too', async () => {
  const { coupons, members } = shop.store.state
  coupons.take(members.first, '713')
  const page = await open('5102')
  const pricings = watchBodies(page, 'orderGenerate')
  await page.getByText('种分类可选').tap()
  await page.locator('#toOrderDetail').tap()
  await arrives(page, '/pages/order/order-confirm/index?couponId=713')
  await tap(page, '提交订单')
  await pay(page)
  await arrives(page, 'order-pay-result')
  await sees(page, '恭喜您获得奖励')
  await tap(page, '关闭')
  await tap(page, '返回')
  await arrives(page, GOODS)
  expect(coupons.copyOf(members.first, '713')).toBeUndefined()

  const rereading = page.waitForRequest('**/getGoodsById*')
  await button(page, '关闭').tap()
  await rereading
  await tap(page, '立即购买')
  await sees(page, '已选1张')
  expect(pricings.at(-1)).toMatchObject({ couponIds: ['713'] })
  expect(coupons.copyOf(members.first, '713')).toBeDefined()
})

test('a purchase goes on when the store does not say whether the coupon is still there', async () => {
  const { coupons, members } = shop.store.state
  if (!coupons.copyOf(members.first, '713')) coupons.take(members.first, '713')
  const page = await open('5102')
  await hold(page, '**/couponinfo/713*')
  const pricings = watchBodies(page, 'orderGenerate')
  await tap(page, '立即购买')
  await expect.poll(() => pricings.at(-1)).toMatchObject({ couponIds: ['713'] })
})

test('a late response to an add leaves the purchase open that was begun since', async () => {
  const page = await open('5102')
  const release = await hold(page, '**/mallapi/shoppingcart')
  await tap(page, '加入购物车')
  await tap(page, '确定')
  await button(page, '关闭').tap()
  await button(page, '立即购买').tap()
  await selector(page).getByText('实付').waitFor()
  release()
  await page.getByText('加购成功').waitFor()
  expect(await selector(page).getByText('实付').isVisible()).toBe(true)
})

test('goods that were added without a response are counted', async () => {
  const page = await open('5016', { signedIn: 'third' })
  await loseResponse(page, '**/mallapi/shoppingcart')
  await tap(page, '加入购物车')
  await dismiss(page)
  await expect.poll(() => page.locator('[data-name=进入购物车] i').innerText()).toBe('1')
})

test('"立即购买" prices and submits the order inside the selector', async () => {
  const page = await open('5016')
  await button(page, '立即购买').tap()
  await selector(page).getByText('实付').waitFor()
  const submitted = page.waitForRequest('**/orderSubGeneral')
  await tap(page, /^立即支付/)
  expect((await submitted).postDataJSON()).toMatchObject({
    orderType: 2,
    singleSpu: { skuId: '501601', quantity: 1 },
  })
})

test('each coupon received lowers the estimate, and a refusal changes nothing', async () => {
  const page = await open('5104')
  const price = () => page.locator('.price-block .main-price').innerText()
  const claim = (name: string) => press(page.locator('.ticket', { hasText: name }).getByText('立即领取'))
  const before = parseFloat((await price()).slice(1))
  await button(page, '领券').tap()

  await page.route('**/couponuser', (route) => route.fulfill({ json: { code: 90001, msg: '今日已领完' } }), {
    times: 1,
  })
  await claim('麦克风 8.5 折')
  await page.getByText('今日已领完').waitFor()
  await page.locator('#overlays').getByText('确定').tap()

  await claim('麦克风 8.5 折')
  await expect.poll(price).toBe('¥339.15')
  expect(before).toBeGreaterThan(339.15)
  await page.locator('.ticket', { hasText: '麦克风 8.5 折' }).getByText('已领取').waitFor()
})

test('a coupon received meanwhile keeps the choice, and is the one that "立即购买" uses', async () => {
  const page = await open('5104', { signedIn: 'second' })
  const pricings = watchBodies(page, 'orderGenerate') as { couponIds: string[]; singleSpu: object }[]
  const claim = async (name: string) => {
    await button(page, '领券').tap()
    const ticket = page.locator('.ticket', { hasText: name })
    const reloaded = page.waitForResponse('**/getGoodsById*')
    await ticket.getByText('立即领取').tap()
    await reloaded
    await ticket.getByText('已领取').waitFor()
    await button(page, '确定').tap()
  }
  const buy = async () => {
    await button(page, '立即购买').tap()
    await selector(page).getByText('实付').waitFor()
  }

  await claim('满300减30')
  await buy()
  expect(pricings.at(-1)?.couponIds).not.toContain('712')
  await selector(page).getByLabel('增加数量').tap()
  await expect.poll(() => pricings.at(-1)).toMatchObject({ singleSpu: { quantity: 2 } })
  await selector(page).getByRole('button', { name: '关闭' }).tap()

  await claim('麦克风 8.5 折')
  await buy()
  await expect
    .poll(() => pricings.at(-1))
    .toMatchObject({ couponIds: ['712'], singleSpu: { skuId: '510401', quantity: 2 } })
})

test('the chosen colour and size outlive a new coupon', async () => {
  const page = await open('5102', { signedIn: 'second' })
  await page.getByText('种分类可选').tap()
  await button(page, '月白').tap()
  await button(page, /^L/).tap()
  await selector(page).getByText('已选 月白，L').waitFor()
  await selector(page).getByRole('button', { name: '关闭' }).tap()

  await button(page, '领券').tap()
  const reloaded = page.waitForResponse('**/getGoodsById*')
  await page.locator('.ticket', { hasText: 'T恤满100减25' }).getByText('立即领取').tap()
  await reloaded
  await page.locator('.ticket', { hasText: 'T恤满100减25' }).getByText('已领取').waitFor()
  await button(page, '确定').tap()
  await apiIdle(page)
  await button(page, '立即购买').tap()
  await selector(page).getByText('已选 月白，L').waitFor()
})

test('nothing goes into the cart while the goods that were chosen instead are on their way', async () => {
  const page = await open('5102')
  const added = watchBodies(page, '/shoppingcart')
  await button(page, '2款可选').tap()
  const release = await hold(page, '**/getGoodsById?*')
  const toCart = selector(page).getByRole('button', { name: '加入购物车' })
  await selector(page).getByText('精梳棉短袜').tap()
  const { x, y } = (await toCart.boundingBox())!
  await page.touchscreen.tap(x + 20, y + 20)
  release()
  await selector(page).getByText('最小购买3件').waitFor()
  await apiIdle(page)
  expect(added).toEqual([])
  await toCart.tap()
  await expect.poll(() => added).toMatchObject([{ spuId: '5103' }])

  // Nor does a tap on the page's own button reach what lies beneath it.
  await selector(page).waitFor({ state: 'hidden' })
  const releaseFirst = await hold(page, '**/getGoodsById?*')
  await page.locator('[data-name=切换商品][aria-pressed=false]').tap()
  const below = (await button(page, '加入购物车').boundingBox())!
  await page.touchscreen.tap(below.x + 20, below.y + 20)
  releaseFirst()
  await expect.poll(() => page.url()).toContain('id=5102')
  expect(added).toHaveLength(1)
})

test('after a double tap on other goods, nothing goes into the cart until they are there', async () => {
  const page = await open('5102')
  const added = watchBodies(page, '/shoppingcart')
  await button(page, '2款可选').tap()
  let release!: () => void
  const released = new Promise<void>((resolve) => (release = resolve))
  await page.route('**/getGoodsById?*', (route) => released.then(() => route.fallback()))
  await page.route('**/getGoodsById?*', (route) => route.continue(), { times: 1 })
  const first = page.waitForResponse('**/getGoodsById?*')
  await selector(page).getByText('精梳棉短袜').dblclick()
  await first
  await renderIdle(page)
  const { x, y } = (await selector(page).getByRole('button', { name: '加入购物车' }).boundingBox())!
  await page.touchscreen.tap(x + 20, y + 20)
  release()
  await selector(page).getByText('最小购买3件').waitFor()
  await apiIdle(page)
  expect(added).toEqual([])
})

test('announced goods can be bought once their sale begins, also if the store is busy at first', async () => {
  const goods = shop.store.state.catalogue.get('5106')
  goods.goodsSpuInfoVo = { presaleStartTime: timeText(Date.now() + 60_000) }
  const page = await open('5106', { before: withClock })
  await button(page, /开售/).waitFor()
  await apiIdle(page)
  goods.presaleType = '2'
  for (const url of ['**/getGoodsById?*', '**/goodsspuspec/tree?*', '**/shopinfo/*']) {
    await respondOnce(page, url, { code: 1, msg: '系统繁忙' })
  }
  await page.route('**/getGoodsById?*', (route) => route.fulfill({ status: 500, json: { code: 1 } }), {
    times: 1,
  })
  await passTime(page, 60_000)
  await passUntil(button(page, '立即购买'))
  expect(await page.locator('#overlays').getByRole('dialog').count()).toBe(0)
})

test('a sibling is priced with a delivery of its own from the start', async () => {
  const socks = shop.store.state.catalogue.get('5103')
  socks.distributionMode = '1'
  const page = await open('5102')
  const pricings = watchBodies(page, 'orderGenerate') as {
    distributionMode: string
    singleSpu: { spuId: string }
  }[]
  await button(page, '立即购买').tap()
  await selector(page).getByText('实付').waitFor()
  await selector(page).getByText('精梳棉短袜').tap()
  const ofSocks = () => pricings.filter(({ singleSpu }) => singleSpu.spuId === '5103')
  await expect.poll(() => ofSocks().length).toBeGreaterThan(0)
  expect(new Set(ofSocks().map(({ distributionMode }) => distributionMode))).toEqual(new Set(['1']))
})

test('after a switch to a sibling, a reload opens that one, with what was chosen for it', async () => {
  const page = await open('5102')
  await tap(page, /精梳棉短袜/)
  await arrives(page, '5103')
  const remark = selector(page).getByLabel('备注')
  await button(page, '立即购买').tap()
  await remark.fill('请放前台')
  await page.reload()
  await button(page, '立即购买').tap()
  await expect.poll(() => remark.inputValue()).toBe('请放前台')
  expect(await selector(page).innerText()).toContain('精梳棉短袜')

  // What was begun for the one is not for the other.
  await page.reload()
  await tap(page, /T恤/)
  await arrives(page, '5102')
  await button(page, '立即购买').tap()
  await remark.waitFor()
  expect(await remark.inputValue()).toBe('')
})

test('a reload and a new sign-in leave what was chosen before the pop-up was closed; a new visit begins anew', async () => {
  const page = await open('5001')
  const chosen = selector(page).getByText(/^已选 /)
  const fields = [selector(page).getByLabel('数量', { exact: true }), selector(page).getByLabel('备注')]
  async function finds(colour: string, ...texts: string[]) {
    await tap(page, '立即购买')
    await expect.poll(() => chosen.first().innerText()).toContain(colour)
    await expect.poll(() => Promise.all(fields.map((field) => field.inputValue()))).toEqual(texts)
  }
  const close = () => selector(page).getByRole('button', { name: '关闭' }).tap()
  await finds('正红', '1', '')
  await button(page, /豆沙/).tap()
  await button(page, '增加数量').tap()
  await fields[1].fill('请放前台')
  await close()
  await page.reload()
  await finds('豆沙', '2', '请放前台')

  // The sign-in has run out by the time the goods are asked for.
  await close()
  await expireNext(page, '**/getGoodsById*')
  await page.reload()
  await signIn(page)
  await arrives(page, GOODS)
  await finds('豆沙', '2', '请放前台')

  // A colour that is sold out by then stays chosen, and no other takes its place.
  const { sku } = shop.store.state.catalogue.sku('500102')
  const { stock } = sku
  await close()
  sku.stock = 0
  await page.reload()
  await tap(page, '立即购买')
  await selector(page).getByText('已选 豆沙').waitFor()
  await selector(page).getByRole('button', { name: '暂时缺货' }).waitFor()
  sku.stock = stock

  // Nor does one if the shop has taken it out of the goods.
  const goods = shop.store.state.catalogue.get('5001')
  const { skus } = goods
  await close()
  goods.skus = skus.filter((other) => other !== sku)
  await page.reload()
  await tap(page, '立即购买')
  await selector(page).getByText('请选择 色号').waitFor()
  await button(page, /^正红/).tap()
  await expect.poll(() => fields[0].inputValue()).toBe('1')
  goods.skus = skus

  await follow(page, '/pages/home/index')
  await arrives(page, '/pages/home/index')
  await follow(page, `${GOODS}?id=5001`)
  await arrives(page, GOODS)
  await finds('正红', '1', '')
})

test('a coupon that was claimed on another phone meanwhile is refused', async () => {
  const phones = [await open('5001'), await open('5001')]
  const claims = phones.map((page) => page.locator('.ticket', { hasText: '冬日焕新' }).getByText('立即领取'))
  for (const page of phones) await button(page, '领券').tap()
  await claims[1].waitFor()
  await claims[0].tap()
  await phones[0].getByText('领取成功').waitFor()
  await claims[1].tap()
  await phones[1].getByText('您已领取过该优惠券').waitFor()
  expect(await phones[1].getByText('领取成功').count()).toBe(0)
})

test.each([
  ['5105', true, '到货提醒', false],
  ['5006', 'second', '仅限金卡以上专享', false],
  ['5106', true, /10:00 开售/, true],
  ['5051', true, '积分兑换', false],
  ['5061', true, '加入卡清单', false],
  ['5108', true, '已售罄', true],
] as const)('the bottom bar of %s', async (id, signedIn, name, isDisabled) => {
  const page = await open(id, { signedIn })
  expect(await button(page, name).isDisabled()).toBe(isDisabled)
})

test('a user without a member id, who has no level, can sign in again and buy', async () => {
  const { first } = shop.store.state.members
  const { erpCid } = first
  Object.assign(first, { erpCid: '' })
  const page = await open('5102', {
    before: (phone) =>
      phone.route('**/getGoodsById?*', async (route) => {
        const response = await route.fetch()
        const { data, ...result } = (await response.json()) as { data: object }
        await route.fulfill({ response, json: { ...result, data: { ...data, isCanBuy: undefined } } })
      }),
  })
  Object.assign(first, { erpCid })
  await button(page, '立即购买').tap()
  await choose(page, '请重新登录', '确定')
  await arrives(page, '/pages/login/index')
})

test('the arrival reminder turns on and off', async () => {
  const page = await open('5018')
  await button(page, '到货提醒').tap()
  await button(page, '取消到货提醒').tap()
  await page.getByText('已取消到货提醒').waitFor()
})

test("a guest who signs in to buy comes back to the sibling, with the sharer's code", async () => {
  const page = await shop.open(`${GOODS}?scene=5001&skuId=500101&sharer_user_code=QH1008`)
  await page.getByRole('button', { name: '水光镜面唇釉' }).first().tap()
  await page.getByRole('heading', { name: '水光镜面唇釉' }).waitFor()
  await button(page, '加入购物车').tap()
  await arrives(page, '/pages/login/index')
  await page.reload()

  const signIns = watchBodies(page, '/userinfo/login')
  await signIn(page)
  await expect.poll(() => signIns).toMatchObject([{ sharerUserCode: 'QH1008' }])

  await expect.poll(() => at(page)).toBe(`${GOODS}?id=5101&sharer_user_code=QH1008`)
  await button(page, '加入购物车').tap()
  await selector(page).getByText('已选').waitFor()
  await button(page, '确定').tap()
  await expect.poll(() => cartLine('510101')?.sharerUserCode).toBe('QH1008')
})

test('failures leave a way on: the goods, its tree, a sibling', async () => {
  const failOnce = (page: Page, path: string, times = 1) =>
    page.route(`**/${path}?*`, (route) => route.fulfill({ status: 502 }), { times })
  // The app's start asks first, without a word, and then the page.
  const page = await open('5102', { before: (page) => failOnce(page, 'getGoodsById', 2) })
  await dismiss(page)
  await failOnce(page, 'tree')
  await button(page, '重试').tap()
  await dismiss(page)

  await button(page, '加入购物车').tap()
  await button(page, '确定').tap()
  await page.locator('#overlays').getByText('请选择规格').waitFor()
  await button(page, '规格加载失败，点击重试').tap()
  await selector(page).getByText('已选 松绿，S').waitFor()

  const asked = watchQueries(page, 'getGoodsById')
  await failOnce(page, 'getGoodsById')
  await selector(page).getByText('精梳棉短袜').tap()
  await page.getByText('服务器维护中').waitFor()
  expect(asked).toMatchObject([{ id: '5103' }])
  await page.locator('h2', { hasText: 'T恤' }).waitFor()
})

/** Fails the first request for a part of the app that has a file of its own. */
const loseFile = (page: Page, name: string) =>
  page.route(new RegExp(`/${name}-[^/]+\\.js`), (route) => route.abort(), { times: 1 })

test('parts of the page that a bad connection has lost are loaded by the next tap', async () => {
  const page = await open('5102', {
    before: async (page) => {
      for (const name of ['GoodsSections', 'GoodsSku', 'ShareComponent']) await loseFile(page, name)
    },
  })
  await button(page, '重试').tap()
  await page.getByText('种分类可选').waitFor()

  await button(page, '分享').tap()
  await choose(page, '打开失败，请检查网络', '取消')
  await button(page, '分享').tap()
  await page.getByAltText('分享海报').waitFor()
  await button(page, '取消').tap()

  await button(page, '立即购买').tap()
  await selector(page).getByText('实付').waitFor()
})

test('the page opens although its file was lost when the app fetched it ahead', async () => {
  const isLost = (page: Page) =>
    page.waitForEvent('requestfailed', (request) => /detail-/.test(request.url()))
  let lost!: ReturnType<typeof isLost>
  const page = await shop.open('', {
    async before(page) {
      lost = isLost(page)
      await loseFile(page, 'goods-detail')
    },
  })
  await lost
  await follow(page, `${GOODS}?id=5102`)
  await page.getByText('种分类可选').waitFor()
})

test('nothing takes the place of a late part, and a tap that needs it shows the loading indicator', async () => {
  let release!: () => void
  const page = await open('5102', {
    before: async (page) => {
      await withClock(page)
      release = await hold(page, /\/(GoodsSections|GoodsSku)-[^/]+\.js/)
    },
  })
  const isComing = page.locator('#overlays').getByText('加载中')
  await button(page, '立即购买').tap()
  await isComing.waitFor()
  await page.clock.runFor(3000)
  // Otherwise the cards would push the feed away.
  expect(await page.locator('.recommendations').count()).toBe(0)
  release()
  await selector(page).getByText('实付').waitFor()
  await isComing.waitFor({ state: 'hidden' })
  await page.locator('.recommendations').waitFor({ state: 'attached' })
})

test('a link to a deleted goods leads home', async () => {
  const page = await open('4999')
  await page.locator('#overlays').getByText('商品不存在或已下架').waitFor()
  await button(page, '确定').tap()
  await page.locator('#overlays').getByText('该商品不存在或已删除').waitFor()
  await button(page, '确定').tap()
  await expect.poll(() => at(page)).toBe('/pages/home/index')
})

test("the poster is drawn, and the copied link carries the sharer's code", async () => {
  const page = await open('5001')
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await button(page, '分享').tap()
  await page.getByAltText('分享海报').waitFor()
  await button(page, '复制链接').tap()
  await page.getByText('链接已复制').waitFor()
  expect(await page.evaluate(() => navigator.clipboard.readText())).toContain(
    `${GOODS}?scene=5001&sharer_user_code=QH1007`,
  )
})

test('a long press copies the name as the finger lifts, by the plug-in where there is one', async () => {
  const copied: unknown[] = []
  const Clipboard = { write: ({ string }: Record<string, unknown>) => void copied.push(string) }
  for (const phone of [undefined, { system: 'ios' as const, plugins: { Clipboard } }]) {
    const page = await open('5001', {
      phone,
      before: (browser) =>
        browser.addInitScript((isPhone) => {
          navigator.clipboard.writeText = async () => {
            if (isPhone || event?.type !== 'pointerup') throw new Error('Not allowed')
          }
        }, Boolean(phone)),
    })
    const name = page.locator('[data-name=复制商品名称]')
    await name.scrollIntoViewIfNeeded()
    const { x, y } = (await name.boundingBox())!
    await drag(page, [x + 9, y + 9], [0, 0], () => setTimeout(700))
    await page.getByText('已复制到剪贴板').waitFor()
  }
  expect(copied).toHaveLength(1)
})

test('the coupon for looking one minute comes after that time on screen, without the time covered', async () => {
  const page = await open('5001', { before: withClock })
  await page.locator('.gallery').waitFor()
  const offers = watchQueries(page, 'scenefeed/pop')
  await passTime(page, 40_000)
  await follow(page, '/pages/micro-page/index?id=2002')
  await passTime(page, 60_000)
  await page.goBack()
  await passTime(page, 10_000)
  expect(offers).toEqual([])
  await passTime(page, 15_000)
  expect(offers).toHaveLength(1)
})

test("closing a page reports its stay once, and leaves the sharer's code to the page beneath", async () => {
  const page = await open('5016&sharer_user_code=QH1008')
  const stays = watchBodies(page, 'dataController')
  const added = watchBodies(page, '/shoppingcart')
  await page.locator('#handleToDetail0').first().tap()
  await expect.poll(() => at(page)).not.toContain('5016')
  await top(page).locator('h2').first().waitFor()
  await top(page).getByRole('button', { name: '返回' }).tap()
  await expect.poll(() => at(page)).toContain('5016')

  await top(page).getByRole('button', { name: '加入购物车' }).tap()
  await page.getByText('加购成功').waitFor()
  expect(added).toMatchObject([{ skuId: '501601', quantity: 1, sharerUserCode: 'QH1008' }])
  expect(stays).toMatchObject([{ item_id: '5016' }, { bhv_type: 'stay' }])
})

test('with the largest text the pay button keeps its words, and a coupon its value', async () => {
  const page = await open('5007')
  // What Android's web view does with the text size that the phone is set to.
  await page.addStyleTag({ content: '* { text-size-adjust: 200% !important }' })
  const isWhole = (name: string, part: string) =>
    page
      .locator(part)
      .filter({ hasText: name })
      .first()
      .evaluate(({ scrollWidth, clientWidth }) => scrollWidth <= clientWidth)

  await tap(page, '领券')
  await expect.poll(() => isWhole('300元', '.stub')).toBe(true)
  await page.getByRole('button', { name: '关闭' }).tap()
  await tap(page, '立即购买')
  await expect.poll(() => isWhole('立即支付', '.selector footer button')).toBe(true)
})
