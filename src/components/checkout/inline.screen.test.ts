import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { apiIdle, withClock } from '../../../tests/clock'
import { nativeSide } from '../../../tests/native'
import { useShop } from '../../../tests/shop'
import {
  arrives,
  confirm,
  expireNext,
  follow,
  hold,
  openTab,
  pay,
  press,
  refuseOnce,
  sees,
  seesCashier,
  signIn,
  tap,
  tapText,
  top,
  watchBodies,
} from '../../../tests/steps'

const shop = useShop()

const openGoods = (id: string) => shop.open(`/pages/goods/goods-detail/index?id=${id}`, { signedIn: true })
const payButton = (page: Page) => top(page).locator('[data-name=立即支付]')
const close = (page: Page) => top(page).locator('#hideModalSku').tap()

async function chooseSecondAddress(page: Page) {
  await top(page).locator('#handleShowModal').getByText('柳浪小区').tap()
  await tapText(page, '梧桐里')
  await tap(page, '确定')
  await top(page).locator('#handleShowModal').getByText('梧桐里').waitFor()
}

async function askForInvoice(page: Page) {
  await tapText(page, '不开发票')
  await tap(page, '个人')
  await page.getByPlaceholder('请输入抬头名称').fill('林小禾')
  await page.getByPlaceholder('请输入手机号码').fill('13800138000')
  await tap(page, '提交申请')
  await tap(page, '确认提交')
  await sees(page, '电子普通发票')
}

test('the pop-up orders the SKU, quantity, address and time that it shows', async () => {
  const page = await openGoods('5001')
  const submits = watchBodies(page, 'orderSubGeneral')
  await tap(page, '立即购买')
  await sees(page, '已选1张')
  await top(page).locator('#skuClick', { hasText: '豆沙' }).tap()
  await payButton(page).tap({ trial: true })

  await refuseOnce(page, '**/orderGenerate')
  await top(page).getByLabel('增加数量').tap()
  await confirm(page, '暂时不能办理')
  expect(await payButton(page).isDisabled()).toBe(true)

  await top(page).getByRole('tab', { name: '到店自提' }).tap()
  await sees(page, '30分钟可提货')
  await sees(page, '日为自提期限')
  await top(page).getByRole('tab', { name: '同城配送' }).tap()
  const place = top(page).locator('#handleShowModal')
  await place.getByText('柳浪小区').tap()
  await tapText(page, '梧桐里')
  await top(page).locator('button#closePopup').filter({ visible: true }).tap()
  await place.getByText('柳浪小区').tap()
  await top(page)
    .getByRole('radio', { name: /柳浪小区/, checked: true })
    .waitFor()
  await tapText(page, '梧桐里')
  await tap(page, '确定')
  await place.getByText('梧桐里').waitFor()
  await sees(page, /\d+:00~/)
  await tapText(page, '同城配送：')
  await top(page).locator('.van-picker-column__item', { hasText: '明天' }).tap()
  await tap(page, '确认')

  await top(page).locator('#handlePriceDialog').tap()
  await sees(page, '共2件宝贝')
  await top(page).locator('button#closePopup').filter({ visible: true }).last().tap()
  await top(page).getByLabel('备注').fill('请放前台')
  await press(payButton(page))
  await pay(page)
  await arrives(page, 'order-pay-result')

  expect(submits).toMatchObject([
    {
      orderType: 2,
      singleSpu: { skuId: '500102', quantity: 2, specInfo: '豆沙 #316' },
      couponIds: ['701'],
      distributionMode: '2',
      userAddressId: '1701000000000000002',
      deliveryTime: expect.stringContaining('10:00~12:00'),
      buyerMessage: { 301: '请放前台' },
    },
  ])
  expect(JSON.stringify(submits)).not.toMatch(/takeTime|shopTakeAddressIdMap/)
})

test('after signing in to pay, the buyer finds the chosen SKU, quantity and address', async () => {
  const page = await openGoods('5001')
  const submits = watchBodies(page, 'orderSubGeneral')
  await tap(page, '立即购买')
  await top(page).locator('#skuClick', { hasText: '豆沙' }).tap()
  await top(page).getByLabel('增加数量').tap()
  await top(page).locator('#handleShowModal').getByText('柳浪小区').tap()
  await tapText(page, '梧桐里')
  await tap(page, '确定')
  await expireNext(page, '**/orderSubGeneral')
  await press(payButton(page))
  await openTab(page, '账号登录')
  await tap(page, '忘记密码')
  await tap(page, '返回')
  await signIn(page)
  await tap(page, '立即购买')
  await press(payButton(page))
  await seesCashier(page)
  const chosen = {
    singleSpu: { skuId: '500102', quantity: 2 },
    userAddressId: '1701000000000000002',
  }
  expect(submits).toMatchObject([chosen, chosen])
})

test('the chosen address counts for both deliveries, also after a new sign-in and a look at the cart’s choice', async () => {
  const page = await openGoods('5001')
  const place = top(page).locator('#handleShowModal')
  await tap(page, '立即购买')
  await chooseSecondAddress(page)
  await top(page).getByRole('tab', { name: '同城配送' }).tap()
  await place.getByText('梧桐里').waitFor()
  await top(page).getByRole('tab', { name: '到店自提' }).tap()
  await sees(page, '30分钟可提货')
  await top(page).getByRole('tab', { name: '快递发货' }).tap()
  await place.getByText('梧桐里').waitFor()

  await expireNext(page, '**/orderSubGeneral')
  await press(payButton(page))
  await signIn(page)
  await tap(page, '加入购物车')
  await close(page)
  await tap(page, '立即购买')
  await place.getByText('梧桐里').waitFor()
})

test('a slot of tomorrow is one of today after midnight', async () => {
  const page = await shop.open('/pages/goods/goods-detail/index?id=5016', {
    signedIn: true,
    before: withClock,
  })
  await tap(page, '立即购买')
  await top(page).getByRole('tab', { name: '同城配送' }).tap()
  await tapText(page, '同城配送：')
  await top(page).locator('.van-picker-column__item', { hasText: '明天' }).tap()
  await tap(page, '确认')
  const slot = top(page)
    .getByText(/^(今天|明天)\(周.\) \d+:00~/)
    .filter({ visible: true })
  const before = await slot.innerText()
  expect(before).toContain('明天')
  await apiIdle(page)
  await page.clock.fastForward('24:00:00')
  await expect.poll(() => slot.innerText()).toBe(before.replace('明天', '今天'))
})

test('the pay button waits for the places, and asks for one only if there is none', async () => {
  const page = await openGoods('5016')
  await page.route('**/useraddress/page*', (route) =>
    route.fulfill({ json: { code: 0, data: { records: [] } } }),
  )
  const release = await hold(page, '**/useraddress/page*')
  await tap(page, '立即购买')
  await sees(page, '请选择地址')
  expect(await payButton(page).isDisabled()).toBe(true)
  release()
  await sees(page, '实付')
  await press(payButton(page))
  await page.getByText('请填写收货地址').waitFor()

  await page.route('**/getTaskAddr?*', (route) => route.fulfill({ json: { code: 0, data: [] } }))
  const releasePoints = await hold(page, '**/getTaskAddr?*')
  await top(page).getByRole('tab', { name: '到店自提' }).tap()
  await top(page).locator('#handleShowModal').tap()
  releasePoints()
  await sees(page, '该店铺没配自提地址')
  await tap(page, '确定')
  await press(payButton(page))
  await page.getByText('请先选择自提地址').waitFor()
})

test('a first address that was added before a reload is taken after it', async () => {
  const page = await openGoods('5016')
  await page.route('**/useraddress/page*', (route) =>
    route.fulfill({ json: { code: 0, data: { records: [] } } }),
  )
  await tap(page, '立即购买')
  await sees(page, '暂无地址')
  await page.unroute('**/useraddress/page*')
  const release = await hold(page, '**/useraddress/page*')
  await page.reload()
  await tap(page, '立即购买')
  await sees(page, '请选择地址')
  release()
  await sees(page, '柳浪小区')
})

test('a refused order whose address is gone waits for the buyer to choose another', async () => {
  const page = await openGoods('5016')
  const submits = watchBodies(page, 'orderSubGeneral')
  await tap(page, '立即购买')
  await sees(page, '实付')
  const other = { id: '2', userName: '小禾', detailInfo: '梧桐里', latitude: '30', longitude: '120' }
  await page.route('**/useraddress/page*', (route) =>
    route.fulfill({ json: { code: 0, data: { records: [other] } } }),
  )
  await refuseOnce(page, '**/orderSubGeneral')
  await press(payButton(page))
  await confirm(page, '暂时不能办理')
  await sees(page, '暂无地址')
  await press(payButton(page))
  await page.getByText('请填写收货地址').waitFor()
  expect(submits).toHaveLength(1)

  await page.reload()
  await tap(page, '立即购买')
  await apiIdle(page)
  await sees(page, '暂无地址')
})

test('points goods are exchanged with the freight in points', async () => {
  const { points, members } = shop.store.state
  const page = await openGoods('5051')
  const pricings = watchBodies(page, 'orderGenerate') as { freightPointsSwitch?: number }[]
  await top(page).getByRole('button', { name: '积分兑换' }).tap()
  for (const sent of [1, 2, 1]) {
    await top(page).getByRole('switch').tap()
    await expect.poll(() => pricings.at(-1)?.freightPointsSwitch).toBe(sent)
  }
  await tap(page, '立即兑换')
  await arrives(page, 'order-pay-result/index?paymentPrice=0.00')
  expect(points.ledger(members.first).map(({ amount }) => amount)).toContain(-1600)
})

test('a selector with little out of sight is scrolled to its end', async () => {
  const page = await openGoods('5401')
  await tap(page, '积分兑换')
  await top(page).getByRole('tab', { name: '到店自提' }).tap()
  await sees(page, '日为自提期限')
  const scrolled = await top(page)
    .locator('.selector .body')
    .evaluate(async (box) => {
      const { offsetHeight, style } = box.parentElement!
      const hidden = box.scrollHeight - box.clientHeight
      Object.assign(style, { maxHeight: 'none', height: `${offsetHeight + hidden - 40}px` })
      box.scrollTo(0, 40)
      for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame)
      return box.scrollTop
    })
  expect(scrolled).toBe(40)
})

test('the points of a whole exchange show before it, as they are by now', async () => {
  const { catalogue, members, points } = shop.store.state
  const page = await openGoods('5051')
  await sees(page, '800')
  catalogue.sku('505101').sku.goodsPoints = 900
  await tap(page, '积分兑换')
  await top(page).getByLabel('增加数量').tap()
  await sees(page, '1800积分')
  const before = points.balance(members.first)
  await tap(page, '立即兑换')
  await seesCashier(page)
  expect(points.balance(members.first)).toBe(before - 1800)
})

test('wallet change pays for a price that has risen only once the buyer has seen it', async () => {
  const { catalogue, members, wallet } = shop.store.state
  wallet.of(members.first).purseStatus = '2'
  wallet.add(members.first, 500, '测试')
  const page = await openGoods('5808')
  await tap(page, '立即购买')
  await tapText(page, '红包礼品卡')
  await tapText(page, '最高使用')
  await tap(page, '确定')
  await sees(page, '−¥56.00')
  await top(page).locator('#handlePriceDialog').tap()
  await top(page).getByRole('dialog', { name: '价格明细' }).getByText('零钱').waitFor()
  await top(page).locator('button#closePopup').filter({ visible: true }).last().tap()
  const before = wallet.balance(members.first)
  catalogue.sku('580801').sku.salesPrice = 89
  await payButton(page).tap()
  await page.getByText('订单金额已更新').waitFor()
  expect(wallet.balance(members.first)).toBe(before)
  await sees(page, '−¥95.00')
})

test('an electronic card is bought without any delivery', async () => {
  const page = await openGoods('5062')
  const submits = watchBodies(page, 'orderSubGeneral')
  await tap(page, '立即购买')
  await sees(page, '实付')
  await press(payButton(page))
  await seesCashier(page)
  expect(submits).toMatchObject([{ orderType: 7, distributionMode: '-1' }])
})

test('nothing of an order can be changed while it is being placed, and closing the pop-up starts no payment', async () => {
  const page = await shop.open('/pages/goods/goods-detail/index?id=5016', {
    signedIn: true,
    phone: 'android',
  })
  const release = await hold(page, '**/orderSubGeneral')
  await tap(page, '立即购买')
  await sees(page, '实付')
  const sending = page.waitForRequest('**/orderSubGeneral')
  await press(payButton(page))
  await page.locator('.choice[inert]').waitFor()
  expect(await page.locator('.delivery-way[inert]').count()).toBe(1)
  // If the buyer closes the pop-up before that, nothing is ordered.
  await sending
  await nativeSide(page).pressBack()
  await payButton(page).waitFor({ state: 'hidden' })
  release()
  await page.getByText('订单已提交').waitFor()
  expect(await page.getByText('支付未成功').count()).toBe(0)
})

test('a purchase that the phone has broken off leads to its order, but what goes into the cart does not', async () => {
  const page = await openGoods('5001')
  await tap(page, '立即购买')
  await sees(page, '实付')
  await press(payButton(page))
  await seesCashier(page)
  await page.reload()
  await tap(page, '加入购物车')
  await tap(page, '确定')
  await page.getByText('加购成功').waitFor()
  await arrives(page, 'goods-detail')
  await tap(page, '立即购买')
  await arrives(page, '/pages/order/order-list/index')
})

test('what was chosen for a purchase outlasts the openings of the pop-up for something else', async () => {
  const page = await openGoods('5001')
  const submits = watchBodies(page, 'orderSubGeneral')
  const invoices = watchBodies(page, 'onlineOrderPreInvoice')
  await tap(page, '立即购买')
  await top(page).getByRole('tab', { name: '同城配送' }).tap()
  await chooseSecondAddress(page)
  await tapText(page, '同城配送：')
  await top(page).locator('.van-picker-column__item', { hasText: '明天' }).tap()
  await tap(page, '确认')
  await top(page).getByLabel('备注').fill('请放前台')
  await tapText(page, '已选1张')
  await top(page).locator('#checkboxChangeCoupon[aria-checked=true]').tap()
  await tap(page, '确定')
  await askForInvoice(page)
  await close(page)
  await tap(page, '加入购物车')
  await close(page)
  await tap(page, '立即购买')
  await top(page).locator('#handleShowModal').getByText('梧桐里').waitFor()
  await press(payButton(page))
  await seesCashier(page)
  expect(submits).toMatchObject([
    {
      couponIds: [],
      userAddressId: '1701000000000000002',
      deliveryTime: expect.stringContaining('10:00~12:00'),
      buyerMessage: { 301: '请放前台' },
    },
  ])
  expect(invoices).toMatchObject([{ invoiceTitle: '林小禾' }])
})

test('the invoice form shows the title that was confirmed, not one that was given up', async () => {
  const page = await openGoods('5001')
  const invoices = watchBodies(page, 'onlineOrderPreInvoice')
  const name = page.getByPlaceholder('请输入抬头名称')
  const closeForm = () => top(page).locator('[data-name=关闭开票弹窗]').tap()
  await tap(page, '立即购买')
  await askForInvoice(page)
  await tap(page, /^发票\s*电子普通发票$/)
  await name.fill('林大禾')
  await closeForm()
  await tap(page, /^发票\s*电子普通发票$/)
  await expect.poll(() => name.inputValue()).toBe('林小禾')
  await closeForm()
  await press(payButton(page))
  await seesCashier(page)
  expect(invoices).toMatchObject([{ invoiceTitle: '林小禾' }])
})

test('more units earn another coupon, which the row of the ticked one tells', async () => {
  const page = await openGoods('5001')
  await tap(page, '立即购买')
  await sees(page, '已选1张')
  await top(page).getByLabel('数量', { exact: true }).fill('7')
  await top(page).getByLabel('数量', { exact: true }).blur()
  await tapText(page, '还有可用券')
  await top(page).locator('#checkboxChangeCoupon', { hasText: '满599减120' }).tap()
  await sees(page, '已选2张')
  await sees(page, '¥130.00')
  await top(page).getByText('还有可用券').waitFor({ state: 'detached' })
})

test('an unticked coupon stays unticked after a reload and a new sign-in', async () => {
  const page = await openGoods('5001')
  const pricings = watchBodies(page, 'orderGenerate')
  const isPricedWithout = () => expect.poll(() => pricings.at(-1)).toMatchObject({ couponIds: [] })
  await tap(page, '立即购买')
  await tapText(page, '已选1张')
  await top(page).locator('#checkboxChangeCoupon[aria-checked=true]').tap()
  await tap(page, '确定')
  await isPricedWithout()
  const reopen = async () => {
    pricings.length = 0
    await tap(page, '立即购买')
    await sees(page, '实付')
    await payButton(page).tap({ trial: true })
    await isPricedWithout()
  }
  await page.reload()
  await reopen()
  await expireNext(page, '**/orderSubGeneral')
  await press(payButton(page))
  await signIn(page)
  await arrives(page, 'id=5001')
  await reopen()

  // The sign-in has run out while the app was away, which shows before the coupon is known again.
  await page.reload()
  await expireNext(page, '**/couponinfo/**')
  await tap(page, '立即购买')
  await signIn(page)
  await arrives(page, 'id=5001')
  await reopen()
})

test('an order gets its invoice although the phone has ended the app before the response', async () => {
  const { orders, members } = shop.store.state
  const earlier = orders.of(members.first).length
  const page = await openGoods('5016')
  await tap(page, '立即购买')
  await askForInvoice(page)
  shop.store.setLine(({ path }) => (path.endsWith('orderSubGeneral') ? { until: new Promise(() => {}) } : {}))
  await press(payButton(page))
  await expect.poll(() => orders.of(members.first).length).toBe(earlier + 1)
  shop.store.setLine()
  const [home] = page.url().split('#')
  await page.goto('about:blank')
  await page.goto(home)
  await expect.poll(() => orders.of(members.first)[0].orderInvoice).toMatchObject({ status: 3 })
})

test('an address that is edited in another purchase changes no choice', async () => {
  const page = await openGoods('5016')
  const submits = watchBodies(page, 'orderSubGeneral')
  await tap(page, '立即购买')
  await chooseSecondAddress(page)
  await follow(page, '/pages/goods/goods-detail/index?id=5061')
  await arrives(page, 'id=5061')
  await tap(page, '立即购买')
  await top(page).locator('#handleShowModal').getByText('柳浪小区').tap()
  await top(page).getByRole('button', { name: '编辑' }).first().tap()
  await top(page).getByPlaceholder('请输入姓名').fill('禾先生')
  await tap(page, '立即保存')
  await arrives(page, 'id=5061')
  await sees(page, '禾先生')
  await top(page).locator('button#closePopup').filter({ visible: true }).tap()
  await close(page)
  await tap(page, '返回')
  await arrives(page, 'id=5016')
  await press(payButton(page))
  await seesCashier(page)
  expect(submits).toMatchObject([{ userAddressId: '1701000000000000002' }])
})

test('a second purchase of the same goods starts without the remark and the address of the first', async () => {
  const page = await openGoods('5016')
  const buy = async () => {
    await tap(page, '立即购买')
    await sees(page, '实付')
  }
  const startsAnew = async () => {
    await buy()
    await top(page).locator('#handleShowModal').getByText('柳浪小区').waitFor()
    expect(await top(page).getByLabel('备注').inputValue()).toBe('')
  }
  const fillIn = async () => {
    await chooseSecondAddress(page)
    await top(page).getByLabel('备注').fill('请放前台')
  }

  // The pop-up is closed while the order is being placed, which is then paid from the list.
  await buy()
  await fillIn()
  const release = await hold(page, '**/orderSubGeneral')
  const sending = page.waitForRequest('**/orderSubGeneral')
  await press(payButton(page))
  await sending
  await close(page)
  await payButton(page).waitFor({ state: 'hidden' })
  release()
  await page.getByText('订单已提交').waitFor()
  await follow(page, '/pages/order/order-list/index')
  await press(top(page).getByRole('button', { name: '立即支付' }).first())
  await press(top(page).getByRole('dialog').getByRole('button', { name: '立即支付' }))
  await pay(page)
  await arrives(page, 'order-pay-result')
  await tap(page, '关闭')
  await tap(page, '返回')
  await arrives(page, 'id=5016')
  await startsAnew()

  // The sign-in runs out while the payment app is open.
  await fillIn()
  await press(payButton(page))
  await seesCashier(page)
  await expireNext(page, '**/orderinfo/page*')
  await follow(page, '/pages/order/order-list/index')
  await arrives(page, '/pages/login/index')
  await pay(page)
  await signIn(page)
  await arrives(page, '/pages/order/')
  await follow(page, '/pages/goods/goods-detail/index?id=5016')
  await arrives(page, 'id=5016')
  await startsAnew()
})
