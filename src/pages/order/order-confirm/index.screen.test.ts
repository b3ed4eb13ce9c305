import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { storeTime } from '@/utils/date'
import { apiIdle } from '../../../../tests/clock'
import { nativeSide } from '../../../../tests/native'
import { at } from '../../../../tests/phone'
import { useShop, type Visit } from '../../../../tests/shop'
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
  sees,
  seesCashier,
  signIn,
  signInAsSecond,
  tap,
  tapText,
  top,
  watchBodies,
} from '../../../../tests/steps'

const shop = useShop()
const CHECKOUT = '/pages/order/order-confirm/index'

const line = (skuId: string) => ({ spuId: skuId.slice(0, 4), skuId, quantity: 1, specInfo: '' })
const buyNow = (skuId: string, source = 2) => ({ source, shoppingCarItemIds: line(skuId) })

async function open(
  record: object,
  { query = '', signedIn = true as true | 'second', refused = '', held = '' } = {},
) {
  let submits: unknown[] = []
  const page = await shop.open(CHECKOUT + query, {
    signedIn,
    async before(opened) {
      submits = watchBodies(opened, 'orderSubGeneral')
      if (refused) await refuseOnce(opened, refused)
      if (held) await hold(opened, held)
      await opened.addInitScript(
        // A reload finds the record as the app has left it.
        (text) => void (localStorage['shop.param-orderConfirm'] ??= text),
        JSON.stringify(record),
      )
    },
  })
  return { page, submits }
}

/** Opens the cart with a line of its own. */
async function openCart(visit: Visit = {}) {
  const { carts, members } = shop.store.state
  carts.add(members.first, '501601')
  return shop.open('/pages/shopping-cart/index', { signedIn: true, ...visit })
}

async function settleCart(page: Page) {
  const line = top(page).getByRole('checkbox', { name: /篮球/ })
  if (!(await line.isChecked())) await line.tap()
  await tap(page, /^(领券)?结算$/)
  await arrives(page, CHECKOUT)
}

async function useBalance(page: Page, row: string, field: string, amount: string) {
  await top(page).getByRole('button', { name: row }).tap()
  await tapText(page, '自定义使用')
  await page.getByLabel(field).fill(amount)
  await tap(page, '确定')
  await page.getByLabel(field).waitFor({ state: 'hidden' })
}

test('pick-up points and the time outlast the pricings of a password-free gift card', async () => {
  const { addresses, carts, members } = shop.store.state
  const { pickupPoints } = addresses
  // Each shop's goods are handed out by a service desk, which is a shop of its own.
  addresses.pickupPoints = (shopId) =>
    pickupPoints(shopId).map((point) => ({ ...point, shopId: `9${shopId}` }))
  const lines = carts.of(members.first).filter(({ spuId }) => ['5201', '5202'].includes(spuId))
  const { page, submits } = await open({ source: 1, shoppingCarItemIds: lines.map(({ id }) => id) })
  await tapText(page, '到店自提')
  await sees(page, '日为自提期限')
  await tap(page, '提交订单')
  await page.getByText('请选择青禾美妆馆的提货地址').waitFor()
  await tapText(page, '请选择自提地址')
  await tap(page, '确认自提点')
  await arrives(page, CHECKOUT)
  await useBalance(page, '红包礼品卡', '使用礼品卡金额', '50')
  await tap(page, '提交订单')
  await seesCashier(page)

  const point = expect.any(String)
  expect(submits).toMatchObject([
    { giftPrice: '50', takeTime: expect.any(String), shopTakeAddressIdMap: { 9301: point, 9302: point } },
  ])
})

test('a gift card pays without a password only for what the buyer has seen, even if the price stays', async () => {
  const { carts, catalogue, members } = shop.store.state
  const line = carts.add(members.first, '501002')
  const { page, submits } = await open({ source: 1, shoppingCarItemIds: [line.id] })
  await useBalance(page, '红包礼品卡', '使用礼品卡金额', '50')
  const news = page.getByText('订单内容已更新')

  // Another phone chooses another colour in the cart.
  line.skuId = '501003'
  await tap(page, '提交订单')
  await news.waitFor()
  await news.waitFor({ state: 'hidden' })

  catalogue.sku('501003').goods.distributionMode = '1'
  await tap(page, '提交订单')
  await news.waitFor()
  await sees(page, '请选择自提地址')
  expect(submits).toEqual([])
})

test('the pick-up point that is left does not take the place of a chosen one that has closed', async () => {
  const { page, submits } = await open(buyNow('520101'))
  await tapText(page, '到店自提')
  await tapText(page, '请选择自提地址')
  await tapText(page, '青禾百货北苑店')
  await tap(page, '确认自提点')
  await sees(page, '青禾百货北苑店')
  await useBalance(page, '红包礼品卡', '使用礼品卡金额', '10')
  shop.store.state.addresses.pickupCounts['301'] = 1
  await tap(page, '提交订单')
  await page.getByText('请选择青禾美妆馆的提货地址').waitFor()
  expect(submits).toEqual([])

  await tapText(page, '请选择自提地址')
  await tap(page, '确认自提点')
  await sees(page, '青禾百货总店')
  await tap(page, '提交订单')
  await seesCashier(page)
})

test('however many pages are open, the rules of gift cards leave the purchase as it is', async () => {
  const { page } = await open(buyNow('520101'))
  for (let n = 2; n < 8; n++) {
    await follow(page, `/pages/article/article-info/index?id=701&n=${n}`)
    await arrives(page, `n=${n}`)
  }
  await follow(page, CHECKOUT)
  await arrives(page, CHECKOUT)
  await top(page).getByLabel('备注').fill('放门口')
  await top(page).getByRole('button', { name: '红包礼品卡' }).tap()
  await tap(page, '使用规则')
  await sees(page, '礼品卡使用规则')
  await tap(page, '返回')
  await arrives(page, CHECKOUT)
  expect(await top(page).getByLabel('备注').inputValue()).toBe('放门口')
})

test('a pick-up point can be confirmed only once the points have come', async () => {
  const { page } = await open(buyNow('520101'))
  await tapText(page, '到店自提')
  const release = await hold(page, '**/getTaskAddrListByShopId*')
  await tapText(page, '请选择自提地址')
  expect(await top(page).getByRole('button', { name: '确认自提点' }).isDisabled()).toBe(true)
  release()
  await tap(page, '确认自提点')
  await sees(page, '30分钟可提货')
})

test('after a reload in a list of places the chosen one still reaches the checkout', async () => {
  const { page } = await open(buyNow('520101'))
  await tapText(page, '柳浪小区')
  await arrives(page, 'user-address/list')
  await page.reload()
  await tapText(page, '梧桐里')
  await arrives(page, CHECKOUT)
  await sees(page, '梧桐里')

  await tapText(page, '到店自提')
  await tapText(page, '请选择自提地址')
  await arrives(page, 'user-hold-address')
  await page.reload()
  await tap(page, '确认自提点')
  await sees(page, '30分钟可提货')
  await sees(page, '青禾百货总店')

  // Going back without a choice leads to the checkout too.
  await tapText(page, '青禾百货总店')
  await arrives(page, 'user-hold-address')
  await page.reload()
  await tap(page, '返回')
  await arrives(page, CHECKOUT)
})

test('after a reload the order goes to the chosen address, with its remark', async () => {
  const { page, submits } = await open(buyNow('520101'))
  await tapText(page, '柳浪小区')
  await tapText(page, '梧桐里')
  await arrives(page, CHECKOUT)
  await sees(page, '梧桐里')
  await top(page).getByLabel('备注').fill('放门口')
  await page.reload()
  await sees(page, '梧桐里')
  expect(await top(page).getByLabel('备注').inputValue()).toBe('放门口')
  await tap(page, '提交订单')
  await seesCashier(page)
  expect(submits).toMatchObject([{ userAddressId: '1701000000000000002', buyerMessage: { 301: '放门口' } }])
})

test('after a reload the checkout shows its address as it has been edited since', async () => {
  const { addresses, members } = shop.store.state
  const [address] = addresses.of(members.first)
  const { page } = await open(buyNow('520101'))
  await sees(page, address.userName!)
  address.userName = '新名字'
  await page.reload()
  await sees(page, '新名字')
})

test("a shopping guide's order that a link has closed has its remark again", async () => {
  const { page } = await open({}, { query: '?id=7201' })
  const remark = top(page).getByLabel('备注')
  await remark.fill('放门口')
  await follow(page, '/pages/home/index')
  await arrives(page, '/pages/home/index')
  await follow(page, `${CHECKOUT}?id=7201`)
  await expect.poll(() => remark.inputValue()).toBe('放门口')
})

test('a pick-up order waits for its time, and a tap asks again for times that did not come', async () => {
  const { page, submits } = await open(buyNow('501601'))
  await refuseOnce(page, '**/deliverytimeperiod/oneself*')
  await tapText(page, '到店自提')
  await confirm(page, '暂时不能办理')
  const release = await hold(page, '**/deliverytimeperiod/oneself*')
  await tap(page, '提交订单')
  await page.getByText('可选时间加载中').waitFor()
  await top(page).locator('.app-button[aria-busy=true]').waitFor()
  release()
  await tap(page, '提交订单')
  await seesCashier(page)
  expect(submits).toMatchObject([{ takeTime: expect.any(String) }])
})

test('a shop that names no pick-up times takes orders without one', async () => {
  const { page, submits } = await open(buyNow('501601'))
  await page.route('**/deliverytimeperiod/oneself*', (route) =>
    route.fulfill({ json: { code: 1, msg: '该门店未设置自提时间' } }),
  )
  await tapText(page, '到店自提')
  await confirm(page, '该门店未设置自提时间')
  await tap(page, '提交订单')
  await confirm(page, '该门店未设置自提时间')
  await sees(page, '暂无可选时间')
  await tap(page, '提交订单')
  await seesCashier(page)
  expect(submits).toEqual([expect.not.objectContaining({ takeTime: expect.anything() })])
})

test('that a chosen time is gone is told before an order, and not while it is paid', async () => {
  const { page } = await open(buyNow('501601'))
  const time = top(page).locator('#bindMultiPickerChange')
  const offer = (...times: string[]) =>
    page.route('**/deliverytimeperiod/oneself*', (route) =>
      route.fulfill({ json: { code: 0, data: { '1月1日': times } } }),
    )
  async function chooseSecond(text: string) {
    await time.tap()
    await top(page).locator('.van-picker-column__item', { hasText: text }).tap()
    await tap(page, '确认')
    await time.getByText(text).waitFor()
  }
  const returnToApp = () => page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  const news = page.getByText('所选时间已不可选')

  await offer('10:00', '11:00')
  await tapText(page, '到店自提')
  await time.getByText('10:00').waitFor()
  await chooseSecond('11:00')
  await offer('12:00', '13:00')
  await returnToApp()
  await news.waitFor()
  await news.waitFor({ state: 'hidden' })

  await chooseSecond('13:00')
  await tap(page, '提交订单')
  await seesCashier(page)
  await offer('14:00')
  await returnToApp()
  await time.getByText('14:00').waitFor()
  await pay(page)
  await arrives(page, 'order-pay-result')
  expect(await news.isVisible()).toBe(false)
})

test('same-city delivery sends its slot and nothing of pick-up, after the remark that is owed', async () => {
  const { page, submits } = await open(buyNow('520501'))
  await tapText(page, '到店自提')
  await sees(page, /\d+:00/)
  await tapText(page, '同城配送')
  await sees(page, /\d+:00~/)
  await tapText(page, '同城配送：')
  await top(page).locator('.van-picker-column__item', { hasText: '明天' }).tap()
  await tap(page, '确认')
  await sees(page, /明天\(周.\) 10:00~12:00/)
  await tap(page, '提交订单')
  await page.getByText('请选择填写备注：小满母婴').waitFor()
  await top(page).getByLabel('备注').fill('三年二班')
  await tap(page, '提交订单')
  await seesCashier(page)

  const tomorrow = storeTime().add(1, 'day').format('YYYY年M月D日')
  expect(submits).toMatchObject([{ distributionMode: '2', deliveryTime: expect.stringContaining(tomorrow) }])
  expect(JSON.stringify(submits)).not.toMatch(/takeTime|shopTakeAddressIdMap/)
})

test('wallet change is verified, and a large gift amount takes the right password', async () => {
  const { members, wallet, giftCards } = shop.store.state
  const balances = () => [wallet.balance(members.first), giftCards.balance(members.first)]
  const [walletBefore, giftBefore] = balances()
  const { page } = await open(buyNow('500801'))
  // On another phone. The bank takes only the number that it has sent the code to.
  members.changePhone(members.first, '13900139001')
  await tapText(page, '去使用')
  await tap(page, '获取验证码')
  await sees(page, '秒后重试')
  await page.getByPlaceholder('请输入验证码').fill(members.lastCode)
  await tap(page, '验证')
  await top(page)
    .getByRole('button', { name: /^零钱.*−/ })
    .waitFor()
  await useBalance(page, '零钱', '零钱抵扣金额', '12.5')
  await useBalance(page, '红包礼品卡', '使用礼品卡金额', '250')

  await tap(page, '提交订单')
  await page.getByLabel('六位数字').fill('000000')
  await confirm(page, '支付密码错误')
  await page.getByLabel('六位数字').fill('202612')
  await seesCashier(page)
  expect(balances()[0]).toBeCloseTo(walletBefore - 12.5)
  expect(balances()[1]).toBeCloseTo(giftBefore - 250)
})

test('the sheets lead to their rules, and a member without a password to setting one', async () => {
  const { page, submits } = await open(buyNow('500801'), { signedIn: 'second' })
  await tapText(page, '红包礼品卡')
  await tap(page, '使用规则')
  await sees(page, '安全提示')
  await tap(page, '返回')
  await arrives(page, CHECKOUT)
  await tapText(page, '最高使用')
  await tap(page, '确定')
  await tap(page, '提交订单')
  await arrives(page, '/pages/gift/set-password/code/index')
  expect(submits).toEqual([])
})

test('a refused pricing can be tried again, and a refused payment places no second order', async () => {
  const { page, submits } = await open(buyNow('501601'), { refused: '**/orderGenerate' })
  await confirm(page, '暂时不能办理')
  await tap(page, '重试')
  await sees(page, '篮球')
  await refuseOnce(page, '**/orderGenerate')
  await top(page).getByRole('switch').tap()
  await confirm(page, '暂时不能办理')
  expect(await top(page).getByRole('button', { name: '提交订单' }).isDisabled()).toBe(true)
  await tap(page, '重试')

  await page.route('**/payOrder-zt', (route) => route.fulfill({ json: { code: 1, msg: '支付通道繁忙' } }), {
    times: 1,
  })
  await tap(page, '提交订单')
  await confirm(page, '支付通道繁忙')
  await arrives(page, '/pages/order/order-list/index')
  await tap(page, '立即支付')
  await top(page).getByRole('dialog').getByRole('button', { name: '立即支付' }).tap()
  await seesCashier(page)
  expect(submits).toHaveLength(1)
})

test('a coupon that the buyer ticks comes off the order', async () => {
  const { page } = await open(buyNow('500901'))
  // The store lists each copy that the buyer holds, under the name of held coupons.
  await page.route('**/orderGenerate*', async (route) => {
    const json = (await (await route.fetch()).json()) as { data: { spuCoupons: object[] } }
    const held = json.data.spuCoupons.map((coupon) => ({ ...coupon, name: undefined }))
    await route.fulfill({ json: { ...json, data: { ...json.data, spuCoupons: [...held, ...held] } } })
  })
  await page.reload()
  await tapText(page, '平台券')
  await top(page)
    .getByRole('checkbox', { name: /会员满300/ })
    .tap()
  await sees(page, '已选1张')
  await tap(page, '确定')
  await tap(page, '提交订单')
  await seesCashier(page)
  const { members, orders } = shop.store.state
  expect(orders.of(members.first)[0]).toMatchObject({ paymentCouponPrice: 30 })
})

test('points pay the freight only while the switch is on', async () => {
  const { page, submits } = await open(buyNow('505101', 4))
  await top(page).getByRole('switch').tap()
  await sees(page, /合计:\s*1600积分/)
  await top(page).getByRole('switch').tap()
  await tap(page, '提交订单')
  await seesCashier(page)
  expect(submits).toMatchObject([{ freightPointsSwitch: 2 }])
})

test('goods that need a real name stop the submit until the buyer has given it', async () => {
  const { page, submits } = await open(buyNow('520701'))
  await sees(page, '赠品')
  await tap(page, '提交订单')
  await page.locator('#overlays').getByRole('button', { name: '实名认证' }).tap()
  await arrives(page, '/pages/user/user-authentication/index')
  expect(submits).toEqual([])

  await tap(page, '发送验证码')
  await sees(page, '秒后可重发')
  await top(page).getByPlaceholder('验证码').fill(shop.store.state.members.lastCode)
  await top(page).getByPlaceholder('请输入本人姓名').fill('林小禾')
  await top(page).getByPlaceholder('请输入身份证号').fill('11010519491231002X')
  await tap(page, '立即认证')
  await confirm(page, '认证成功')
  await arrives(page, CHECKOUT)
  await tap(page, '提交订单')
  await seesCashier(page)
  expect(submits).toHaveLength(1)
})

const BARGAIN = { source: 1, bargainId: '95024', relationId: '11', bargainHallId: '901' }
const RELAY = { source: 6, groupPurchaseHallId: '7300' }

test.each([
  ['a prize', BARGAIN, '?prizeId=7202', { orderType: 8, marketPrizeUserId: '7202', relationId: '7202' }],
  ["a guide's order", BARGAIN, '?id=7201', { orderType: 1, shoppingGuideOrderId: '7201', relationId: '' }],
  ['a bargain', BARGAIN, '', { bargainId: '95024', relationId: '11' }],
  [
    'a flash sale',
    { source: 3, shoppingCarItemIds: '85036', relationId: '14' },
    '',
    { seckillId: '85036', relationId: '14' },
  ],
  [
    'relay goods',
    { ...RELAY, type: 1, groupPurchaseIds: ['7205'], shoppingCarItemIds: line('503201') },
    '',
    { distributionMode: 1 },
  ],
  ['a relay cart', { ...RELAY, type: 2, shoppingCarItemIds: ['11', '12'] }, '', { distributionMode: 1 }],
])('%s is priced and placed', async (_source, record, query, submitted) => {
  const { carts, members } = shop.store.state
  const relayLine = { type: 2, marketHallId: RELAY.groupPurchaseHallId }
  carts.add(members.first, '503201', 1, { ...relayLine, id: '11' })
  carts.add(members.first, '503101', 1, { ...relayLine, id: '12' })
  const { page, submits } = await open(record, { query })
  await tap(page, '提交订单')
  await seesCashier(page)
  expect(submits).toMatchObject([submitted])
})

test("a guide's order goes to the address that the buyer has chosen", async () => {
  const { page, submits } = await open({}, { query: '?id=7201' })
  await sees(page, '柳浪小区')
  await top(page).locator('button.address').tap()
  await tapText(page, '梧桐里')
  await arrives(page, CHECKOUT)
  await sees(page, '梧桐里')
  await tap(page, '提交订单')
  await seesCashier(page)
  expect(submits).toMatchObject([{ userAddressId: '1701000000000000002' }])
})

test('after signing in to submit, the buyer finds the purchase as it was chosen', async () => {
  const { page, submits } = await open(buyNow('520501'))
  await tapText(page, '同城配送')
  await top(page).locator('button.address').tap()
  await tapText(page, '梧桐里')
  await arrives(page, CHECKOUT)
  await sees(page, /\d+:00~/)
  await tapText(page, '同城配送：')
  await top(page).locator('.van-picker-column__item', { hasText: '明天' }).tap()
  await tap(page, '确认')
  await useBalance(page, '红包礼品卡', '使用礼品卡金额', '50')
  await tapText(page, '支付宝支付')
  await top(page).getByLabel('备注').fill('三年二班')
  await expireNext(page, '**/orderSubGeneral')
  await tap(page, '提交订单')
  await signIn(page)
  await sees(page, /明天.+:00~/)
  await tap(page, '提交订单')
  await seesCashier(page)
  const [refused, placed] = submits as { orderKey: string }[]
  expect({ ...placed, orderKey: refused.orderKey }).toEqual(refused)
  expect(placed).toMatchObject({
    distributionMode: '2',
    userAddressId: '1701000000000000002',
    giftPrice: '50',
  })
})

test('a reload after the submit leads to the orders, not to the same purchase', async () => {
  const { page, submits } = await open(buyNow('501601'))
  await refuseOnce(page, '**/orderSubGeneral')
  await tap(page, '提交订单')
  await confirm(page, '暂时不能办理')
  await page.reload()
  await tap(page, '提交订单')
  await seesCashier(page)
  await page.reload()
  await arrives(page, '/pages/order/order-list/index')
  await sees(page, '篮球')
  expect(submits).toHaveLength(2)
})

test('after a reload, a lost response can be asked about until the orders can be read', async () => {
  const { page, submits } = await open(buyNow('501601'))
  await sees(page, '篮球')
  // The earlier orders are read with the price.
  await apiIdle(page)
  await loseResponse(page, '**/orderSubGeneral')
  const orders = '**/orderinfo/page*'
  await page.route(orders, (route) => route.abort())
  await tap(page, '提交订单')
  await confirm(page, '接口请求出错')
  await page.reload()
  await sees(page, '查询结果')
  await page.unroute(orders)
  await tap(page, '查询结果')
  await arrives(page, '/pages/order/order-list/index')
  expect(submits).toHaveLength(1)
})

test('a reload does not hide that an order is on its way, also where nobody knows the orders before it', async () => {
  const { page } = await open(buyNow('501601'), { held: '**/orderinfo/page*' })
  await sees(page, '篮球')
  await hold(page, '**/orderSubGeneral')
  const sent = page.waitForRequest('**/orderSubGeneral')
  await tap(page, '提交订单')
  await sent
  await page.reload()
  await choose(page, '订单可能已提交', '留在此页')
  await sees(page, '篮球')
})

test('the address counts as it is after a visit to the list, edited or deleted there', async () => {
  const { page, submits } = await open(buyNow('501601'))
  const pricings = watchBodies(page, 'orderGenerate')
  const edit = async () => {
    await top(page).locator('button.address').tap()
    await arrives(page, 'user-address/list')
    await top(page).getByRole('button', { name: '编辑' }).first().tap()
  }
  await sees(page, '柳浪小区')
  await edit()
  await top(page).getByPlaceholder('请输入姓名').fill('禾先生')
  await tap(page, '立即保存')
  await arrives(page, 'user-address/list')
  await sees(page, '禾先生')

  const release = await hold(page, '**/useraddress/page*')
  const before = pricings.length
  await tap(page, '返回')
  await arrives(page, CHECKOUT)
  // The address is being read again, so the button is busy.
  await top(page).getByRole('button', { name: '提交订单' }).tap()
  release()
  await sees(page, '禾先生')
  await expect.poll(() => pricings.length).toBeGreaterThan(before)

  await edit()
  await tap(page, '删除')
  await confirm(page, '确认将这个地址删除吗')
  // The list has read the rest, so the refusal meets the checkout.
  await expect.poll(() => top(page).getByRole('button', { name: '编辑' }).count()).toBe(1)
  await refuseOnce(page, '**/useraddress/page*')
  await tap(page, '返回')
  await confirm(page, '暂时不能办理')
  await tap(page, '提交订单')
  await sees(page, '请选择收货地址')
  await tap(page, '提交订单')
  expect(submits).toEqual([])
})

test('an address stays chosen after another look at the list, though many others stand before it', async () => {
  const { addresses, members } = shop.store.state
  const list = addresses.of(members.first)
  const { page } = await open(buyNow('501601'))
  const openList = async () => {
    await top(page).locator('button.address').tap()
    await arrives(page, 'user-address/list')
  }
  await openList()
  await tapText(page, '梧桐里写字楼')
  await arrives(page, CHECKOUT)

  const others = Array.from({ length: 40 }, (_, index) => ({
    ...list[1],
    id: `other ${index}`,
    detailInfo: '',
  }))
  list.splice(1, 0, ...others)
  await openList()
  await tap(page, '返回')
  await arrives(page, CHECKOUT)
  await apiIdle(page)
  await sees(page, '梧桐里写字楼')
})

/** The gateway gives up at once, and the store places the order a while later. */
const placesLate = (page: Page) =>
  page.route(
    '**/orderSubGeneral',
    (route) => {
      const request = route.request()
      setTimeout(() => void page.request.fetch(request), 1500)
      return route.fulfill({ status: 504, body: '' })
    },
    { times: 1 },
  )
/** As browsers do by themselves when a connection breaks. */
const sendsTwice = (page: Page) =>
  page.route(
    '**/orderSubGeneral',
    async (route) => {
      await route.fetch()
      await route.fulfill({ response: await route.fetch() })
    },
    { times: 1 },
  )

test.each([
  ['appears late', placesLate],
  ['was sent twice by the browser', sendsTwice],
])('an order that %s, with a free gift, is placed once', async (_case, goWrong) => {
  const { orders, members } = shop.store.state
  const before = orders.of(members.first).length
  members.first.userCertified ??= { name: '林小禾' }
  const { page } = await open(buyNow('520701'))
  await goWrong(page)
  await tap(page, '提交订单')
  await arrives(page, '/pages/order/order-list/index')
  await sees(page, '威士忌')
  expect(orders.of(members.first)).toHaveLength(before + 1)
})

test('goods that a newer store delivers only in a way of its own are not ordered as a pick-up', async () => {
  const { page, submits } = await open(buyNow('501601'))
  await page.route('**/orderGenerate', async (route) => {
    const { data, ...rest } = await (await route.fetch()).json()
    await route.fulfill({ json: { ...rest, data: { ...data, availableDistributionModes: ['3'] } } })
  })
  await page.reload()
  await tap(page, '提交订单')
  await page.getByText('当前版本不支持此配送方式').waitFor()
  expect(submits).toEqual([])
})

test('a slow order list delays nobody, and a buyer who leaves before the payment is told about the order', async () => {
  const page = await openCart({ phone: 'android' })
  await settleCart(page)
  await hold(page, '**/orderinfo/page*')
  await hold(page, '**/payOrder-zt')
  const asked = page.waitForRequest('**/payOrder-zt')
  await tap(page, '提交订单')
  await asked
  await nativeSide(page).pressBack()
  await page.getByText('订单已提交').waitFor()
})

test('after a refusal an address that is gone is no longer shown, and the times are read again', async () => {
  const { page, submits } = await open(buyNow('520501'))
  await top(page).getByLabel('备注').fill('三年二班')
  await tapText(page, '同城配送')
  await sees(page, /\d+:00~/)
  await page.route('**/useraddress/page*', (route) =>
    route.fulfill({ json: { code: 0, data: { records: [] } } }),
  )
  const readsTimes = () => page.waitForRequest('**/deliverytimeperiod?*')
  // A phone that has just woken often has no connection yet, which is nothing to tell the buyer.
  await page.route('**/deliverytimeperiod?*', (route) => route.abort(), { times: 1 })
  await Promise.all([
    readsTimes(),
    page.evaluate(() => document.dispatchEvent(new Event('visibilitychange'))),
  ])
  const times = readsTimes()
  await refuseOnce(page, '**/orderSubGeneral')
  await tap(page, '提交订单')
  await times
  await confirm(page, '暂时不能办理')
  await sees(page, '请选择收货地址')
  expect(submits).toHaveLength(1)
})

test('what was chosen for a purchase belongs to it, and the purchase to its buyer', async () => {
  const page = await openCart()
  await settleCart(page)
  await top(page).locator('button.address').tap()
  await tapText(page, '梧桐里')
  await sees(page, '梧桐里')
  const expire = async () => {
    await expireNext(page, '**/orderSubGeneral')
    await tap(page, '提交订单')
    await page.getByRole('tab', { name: '账号登录' }).waitFor()
  }
  await expire()
  await follow(page, '/pages/shopping-cart/index')
  await signIn(page)
  await settleCart(page)
  await sees(page, '柳浪小区')

  const purchase = at(page)
  await expire()
  const pricings = watchBodies(page, 'orderGenerate')
  await signInAsSecond(page)
  await arrives(page, '/pages/home/index')
  await follow(page, purchase)
  await sees(page, '请重新选择商品')
  expect(pricings).toEqual([])
})

test('after a restart each checkout shows its own purchase, unless that has been ordered', async () => {
  const { orders, members } = shop.store.state
  const page = await openCart()
  await settleCart(page)
  const begun = at(page)
  await follow(page, '/pages/goods/goods-detail/index?id=5102')
  await top(page).getByText('种分类可选').tap()
  await top(page).locator('#toOrderDetail').tap()
  await arrives(page, CHECKOUT)
  const bought = at(page)
  await tap(page, '提交订单')
  await seesCashier(page)
  orders.pay(members.first, orders.of(members.first)[0])
  await page.reload()
  await arrives(page, 'order-pay-result')
  await follow(page, bought)
  await sees(page, '商品已下单')
  await follow(page, begun)
  await sees(page, '篮球')
})

test('a checkout whose cart lines another one has ordered leads to their order', async () => {
  const page = await openCart()
  await settleCart(page)
  await follow(page, '/pages/shop/shop-cart/index')
  await settleCart(page)
  await tap(page, '提交订单')
  await cancelPayment(page)
  await arrives(page, '/pages/order/order-list/index')
  await tap(page, '返回')
  await arrives(page, 'shop-cart')
  await tap(page, '返回')
  await arrives(page, CHECKOUT)
  await tap(page, '查看订单')
  await arrives(page, '/pages/order/order-list/index')
  await sees(page, '篮球')
})
