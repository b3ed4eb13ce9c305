import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { storeTime, timeText } from '@demo/state/basics'
import { apiIdle } from '../../../tests/clock'
import { nativeSide } from '../../../tests/native'
import { drag, pullDown, scrollTo } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import {
  arrives,
  byMethod,
  confirm,
  expireNext,
  follow,
  hold,
  loseResponse,
  press,
  REFUSED,
  refuseOnce,
  respondOnce,
  sees,
  signIn,
  signInAsSecond,
  tap,
  top,
  watchMethod,
} from '../../../tests/steps'

const shop = useShop()
const signedIn = true

const at = (name: string, query = '') => `/pages/parkinglot/${name}${query && `?${query}`}`
const HOME = at('parking-home/index')
const FEE = at('parkingrate/parkingrate')
const RECORDS = at('fast-fee/fast-fee')
const RESULT = at('fee-success/fee-success')

const XILIN = encodeURIComponent(
  JSON.stringify({ store: '201', storeName: '青禾百货 西林店', platePrefix: '浙A', enableEtc: 1 }),
)
const atXilin = () => shop.open(`${HOME}?item=${XILIN}`, { signedIn })

/** Puts the phone beside the eastgate store. */
const besideEastgate = async (page: Page) => {
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation({ latitude: 30.2612, longitude: 120.2005 })
}

async function type(page: Page, plate: string) {
  await top(page)
    .getByRole('button', { name: /^第1位/ })
    .tap()
  await pressKeys(page, plate)
}

async function pressKeys(page: Page, keys: Iterable<string>) {
  for (const key of keys) {
    await top(page)
      .getByRole('group', { name: '车牌键盘' })
      .getByRole('button', { name: key, exact: true })
      .tap()
  }
}

async function ask(page: Page, plate: string) {
  await type(page, plate)
  await tap(page, '查询停车费')
}

async function pay(page: Page, answer: '确认支付' | '取消支付') {
  await tap(page, '立即支付')
  await page.getByRole('dialog', { name: '微信支付' }).getByRole('button', { name: answer }).tap()
}

const record = (page: Page, plate: string) => top(page).locator('.record', { hasText: plate }).first()

test('a driver gets from the personal tab to a paid exit, once', async () => {
  const page = await shop.open('/pages/tab-personal/index', { signedIn, before: besideEastgate })
  await tap(page, '停车场')
  await tap(page, '青禾百货 东门店')
  await top(page).getByText('青禾百货 西林店').tap()
  await tap(page, /^选择 浙A·8F62K/)
  await tap(page, '查询停车费')

  await sees(page, /3小时4\d分钟/)
  await tap(page, '积分抵扣(2680) 去选择')
  await top(page)
    .getByRole('radio', { name: /^200积分/ })
    .tap()
  await tap(page, '确定')
  await tap(page, '去支付')
  await pay(page, '确认支付')
  await arrives(page, RESULT)
  await sees(page, '离场倒计时')
  await sees(page, '积分抵扣 (200)')

  await tap(page, '关闭')
  await tap(page, '缴费记录')
  await sees(page, '积分:200')
  expect(await record(page, '浙A·8F62K').innerText()).toContain('¥15.60')
  await page.goBack()
  await tap(page, '查询停车费')
  await sees(page, '不需要缴费')
  await tap(page, '确定')
  await sees(page, '2,480')
})

test('a store is still handed over after the phone has reloaded the list, and outlasts a reload itself', async () => {
  const page = await atXilin()
  await tap(page, '青禾百货 西林店')
  await sees(page, '青禾百货 东门店')
  await page.reload()
  await top(page).getByText('青禾百货 东门店').tap()
  await sees(page, '青禾百货 东门店')
  await arrives(page, HOME)
  await page.reload()
  await tap(page, '青禾百货 东门店')
})

test.each(['去支付', '停车场收费标准是什么？快来看看介绍吧！'])(
  'after the phone has slept behind "%s", only the new fee can be paid',
  async (opened) => {
    const page = await shop.open(`${HOME}?item=${XILIN}`, { signedIn, phone: 'android' })
    const asked = watchMethod(page, 'charge.check')
    const sent = watchMethod(page, 'charge.submit')
    await ask(page, '浙A1C777')
    await arrives(page, FEE)
    await tap(page, opened)
    expect(asked).toHaveLength(1)

    const phone = nativeSide(page)
    await phone.toBackground()
    shop.store.state.parking.findCar('201', '浙A1C777')!.enterTime = timeText(
      storeTime().subtract(11.5, 'hour'),
    )
    const release = await hold(page, byMethod('charge.check'))
    await phone.toFront()
    if (opened !== '去支付') await phone.pressBack()
    await expect.poll(() => asked.length).toBe(2)
    const payButtons = page.getByText(/^(去|立即)支付$/).filter({ visible: true })
    await expect.poll(() => payButtons.count()).toBe(0)
    release()
    await tap(page, '去支付')
    await tap(page, '立即支付')
    await expect.poll(() => Number(sent[0]?.costMoney)).toBeGreaterThan(60)
  },
)

test('a fee that is read again is that of the same exit', async () => {
  const page = await shop.open(`${HOME}?sf=1,203,S9`, { signedIn })
  const asked = watchMethod(page, 'charge.check')
  await ask(page, '浙A77E03')
  const codes = () => asked.map(({ sceneCode }) => sceneCode)
  await expect.poll(codes).toEqual(['S9'])
  await arrives(page, FEE)
  await page.reload()
  await expect.poll(codes).toEqual(['S9', 'S9'])
})

test('a cancelled payment waits in the records, to be paid or cancelled there', async () => {
  const page = await atXilin()
  await ask(page, '浙A1C777')
  await tap(page, '去支付')
  await pay(page, '取消支付')
  await arrives(page, RECORDS)

  await press(record(page, '浙A·1C777').getByRole('button', { name: '立即支付' }))
  const sheet = top(page).getByRole('dialog')
  await press(sheet.getByRole('button', { name: '立即支付' }))
  await page.getByRole('button', { name: '确认支付' }).tap()
  await sees(page, '离场倒计时')

  await tap(page, '关闭')
  await page.goto(`${page.url().split('#')[0]}#${RECORDS}`)
  const order = record(page, '浙A·5Q180')
  await refuseOnce(page, byMethod('charge.cancel'))
  await press(order.getByRole('button', { name: '取消订单' }))
  await confirm(page, REFUSED.msg)
  await order.getByText('新订单').waitFor()
  await press(order.getByRole('button', { name: '取消订单' }))
  await order.getByText('已取消').waitFor()
})

test('ETC takes the fee until the server has given it back', async () => {
  const page = await atXilin()
  await tap(page, /^选择 浙A·D06218/)
  await tap(page, '查询停车费')
  await tap(page, 'ETC ETC支付')
  await arrives(page, at('open-etc/index'))
  await tap(page, '确认开启并使用ETC支付')
  await page.getByText('请先阅读并同意ETC停车支付协议').waitFor()
  await top(page).getByRole('checkbox').tap()
  await tap(page, '确认开启并使用ETC支付')
  await sees(page, '将于出库时通过ETC扣除')

  const drop = '取消ETC支付并使用其他方式支付'
  await refuseOnce(page, byMethod('charge.cancel'))
  await tap(page, drop)
  await confirm(page, REFUSED.msg)
  await arrives(page, RESULT)
  await tap(page, drop)
  await arrives(page, 'reOrder=1')

  // The plate has ETC by now, so it goes there at once.
  await tap(page, 'ETC ETC支付')
  await sees(page, '将于出库时通过ETC扣除')
  await page.goto(`${page.url().split('#')[0]}#${RECORDS}`)
  await record(page, '浙A·D06218').tap()
  await tap(page, drop)
  await tap(page, 'ETC ETC支付')
  await sees(page, '将于出库时通过ETC扣除')
  await page.goto(`${page.url().split('#')[0]}#${RECORDS}`)
  await press(record(page, '浙A·D06218').getByRole('button', { name: '继续支付' }))
  await confirm(page, '是否不使用ETC，直接支付剩余金额？')
  await tap(page, '去支付')
  await pay(page, '确认支付')
  await sees(page, '离场倒计时')
})

test('earlier debts are paid with the stay; what is covered or overpaid settles without money', async () => {
  const page = await atXilin()
  const sent = watchMethod(page, 'charge.submit')
  await ask(page, '浙A3K915')
  await sees(page, '20.00')
  await tap(page, '去支付')
  await pay(page, '确认支付')
  await sees(page, '支付成功')
  await tap(page, '关闭')

  await ask(page, '浙A6M208')
  await tap(page, '确定离场')
  await sees(page, '离场倒计时')
  await tap(page, '关闭')

  await ask(page, '浙A9T551')
  await sees(page, '应退')
  expect(await top(page).getByText('积分抵扣').count()).toBe(1)
  await tap(page, '申请退款')
  await sees(page, '离场倒计时')
  expect(sent.map(({ costMoney, isETC }) => [costMoney, isETC])).toEqual([
    [20, undefined],
    [0, 0],
    [-14, 0],
  ])
})

test('a fee that is missing is no refund, and is asked for again', async () => {
  const page = await atXilin()
  const fee = { orderId: '1', plateNo: '浙A4564N', details: [{ deductName: '首小时免费', money: 6 }] }
  await respondOnce(page, byMethod('charge.check'), { code: 0, data: fee })
  await ask(page, '浙A4564N')
  await tap(page, '重新查询停车费')
  await top(page).getByRole('button', { name: '去支付' }).waitFor()
})

test('nothing is left to pay of an order for ETC that was cancelled meanwhile', async () => {
  const data = { orderId: '1', orderStatus: 'C', isEtc: 1, totalFee: 18 }
  const page = await shop.open(`${RESULT}?id=1&isETC=1`, {
    signedIn,
    before: (page) => respondOnce(page, byMethod('charge.getinfo'), { code: 0, data }),
  })
  await sees(page, '已取消')
  expect(await top(page).getByText('剩余应付').count()).toBe(0)
})

test('a plate is bound by its keyboard and unbound by a swipe', async () => {
  const page = await atXilin()
  await tap(page, '绑定车牌')
  await type(page, '浙A1C777')
  await tap(page, '绑定车牌')
  await confirm(page, '该车牌已被其他会员绑定')

  // A forgotten character is put in, and the last one stays.
  await type(page, '浙AF9031')
  await top(page)
    .getByRole('button', { name: /^第6位/ })
    .tap()
  await pressKeys(page, ['删除', '0', '3'])
  await tap(page, '绑定车牌')
  await page.getByText('绑定成功').waitFor()
  // The next car has no eighth character.
  await type(page, '沪C58X')
  await top(page)
    .getByRole('button', { name: /^第5位/ })
    .tap()
  await pressKeys(page, 'K21')
  expect((await top(page).locator('.cell').allInnerTexts()).join('')).toBe('沪C58K21')
  // Nor does a slip bring one, whose correction moves the rest of the old number.
  await tap(page, '关闭')
  await type(page, '沪C98')
  await pressKeys(page, ['删除', '删除', ...'7654'])
  expect((await top(page).locator('.cell').allInnerTexts()).join('')).toBe('沪C97654')
  await page.goBack()
  await top(page).getByRole('group', { name: '车牌键盘' }).waitFor({ state: 'hidden' })
  await page.goBack()
  await top(page)
    .getByRole('button', { name: /^选择 浙A·F90031/ })
    .waitFor()

  await tap(page, '绑定车牌')
  const row = (await top(page).getByText('浙AF90031').boundingBox())!
  await drag(page, [row.x + 150, row.y + 10], [-140, 0])
  await tap(page, '删除 浙AF90031')
  await top(page).getByText('浙AF90031').waitFor({ state: 'detached' })
})

test('the plate input has no gaps, and a late store leaves what was typed', async () => {
  let release = () => {}
  const page = await shop.open(HOME, {
    signedIn,
    before: async (page) => {
      await besideEastgate(page)
      release = await hold(page, /info\.store/)
    },
  })
  const cells = () => top(page).locator('.cell').allInnerTexts()
  await top(page)
    .getByRole('button', { name: /^第7位/ })
    .tap()
  await pressKeys(page, '8F62K')
  expect((await cells()).join('')).toBe('浙A8F62K')
  await top(page)
    .getByRole('button', { name: /^第4位/ })
    .tap()
  await pressKeys(page, ['删除'])
  expect((await cells()).join('')).toBe('浙A862K')
  await pressKeys(page, 'G')
  expect((await cells()).join('')).toBe('浙A8G62K')
  release()
  await sees(page, '青禾百货 东门店')
  expect((await cells()).join('')).toBe('浙A8G62K')
})

test('free spaces, the tariff, and a car by its plate or by its hour', async () => {
  const page = await atXilin()
  await tap(page, '空位查询')
  await sees(page, 'B3')
  await tap(page, '停车场收费标准是什么？快来看看介绍吧！')
  await top(page).getByRole('img', { name: '停车收费标准' }).waitFor()
  await page.goBack()
  // Any other picture is a stranger's.
  await follow(page, '/pages/parkinglot/charging-standard/charging-standard?img=/pictures/goods/5001-1.png')
  await sees(page, '暂无收费标准')
  await page.goBack()
  await tap(page, '去支付')

  await tap(page, '寻车')
  await type(page, '浙A3K915')
  await tap(page, '查询')
  await sees(page, 'B016号车位')
  await tap(page, '确定')
  await top(page).getByRole('tab', { name: '时间查询' }).tap()
  await tap(page, '查询')
  await page.getByText('请示选择时间').waitFor()
  await top(page).getByRole('radio', { name: '10', exact: true }).tap()
  await tap(page, '查询')
  const cars = top(page).locator('.car')
  await cars.first().waitFor()
  for (const count of [20, 23]) {
    await scrollTo(page, 1e6)
    await expect.poll(() => cars.count()).toBeGreaterThanOrEqual(count)
  }
  await sees(page, '没有更多了')

  // The car is paid for in the store in which it was found.
  await page.goBack()
  await tap(page, '去支付')
  await arrives(page, HOME)
  await sees(page, '青禾百货 西林店')
})

/** The page of the code at a gate: 1 is an entry, 2 an exit. */
const gate = (type: 1 | 2) => at('unlicense/unlicense', `c=P201/${type}/3`)

test('a car without a plate enters and leaves by the codes at the gates', async () => {
  const page = await shop.open(gate(1))
  await arrives(page, 'reUrl')
  await signInAsSecond(page)
  await page.getByText('入场成功').waitFor()
  await arrives(page, HOME)

  const out = await shop.open(gate(2), { signedIn: 'second' })
  await arrives(out, FEE)
  await sees(out, '无牌车')
  await tap(out, '去支付')
  await pay(out, '确认支付')
  await sees(out, '离场倒计时')
})

test('a driver without a member id pays, reads what was paid, and binds a plate', async () => {
  const { second } = shop.store.state.members
  second.erpCid = null

  // Nor does the gate need her record.
  const entry = await shop.open(gate(1), {
    signedIn: 'second',
    before: (opened) => opened.route('**/mallapi/userinfo', (route) => route.abort()),
  })
  await entry.getByText('入场成功').waitFor()
  expect(await entry.getByText('接口请求出错').count()).toBe(0)
  const page = await shop.open(gate(2), { signedIn: 'second' })
  await tap(page, '去支付')
  await pay(page, '确认支付')
  await sees(page, '离场倒计时')
  await follow(page, RECORDS)
  await record(page, '无牌车').tap()
  await sees(page, '在线支付')

  await follow(page, at('bind-car/bind-car'))
  await type(page, '浙AF90032')
  await tap(page, '绑定车牌')
  await page.getByText('绑定成功').waitFor()
  await follow(page, `${FEE}?reOrder=1&store=201&carNumber=浙A4564N`)
  await top(page).getByRole('button', { name: '去支付' }).waitFor()
})

test.each([
  `${RESULT}?id=1`,
  at('fee-detail/fee-detail', 'item=1'),
  RECORDS,
  at('bind-car/bind-car'),
  `${FEE}?reOrder=1&store=201&carNumber=浙A8F62K`,
])('a guest signs in before %s', async (url) => {
  const page = await shop.open(url)
  await arrives(page, 'pages/login/index?reUrl')
})

test('the eastgate store takes its own payments', async () => {
  const page = await shop.open(
    at('eastgate/parkingrate', `scene=${encodeURIComponent(encodeURIComponent('orderNo=20260001'))}`),
    { signedIn },
  )
  await sees(page, '欠费金额:')
  // Each return asks for the fee, also after a refusal.
  await refuseOnce(page, '**/getPrePayRequest')
  for (const text of [REFUSED.msg, '欠费金额:']) {
    await follow(page, at('bind-car/bind-car'))
    await arrives(page, at('bind-car/bind-car'))
    await tap(page, '返回')
    await sees(page, text)
  }
  await tap(page, '确定支付 ￥22.00')
  await pay(page, '取消支付')
  // After any refusal of the car park, nothing may say that the stay is paid.
  await page.route('**/getPrePayRequest', (route) => route.fulfill({ json: REFUSED }))
  await pay(page, '取消支付')
  await sees(page, REFUSED.msg)
  await page.unroute('**/getPrePayRequest')
  await pullDown(page)
  await pay(page, '确认支付')
  await arrives(page, at('eastgate/pay-success', 'paymentPrice=22.00'))

  const again = await shop.open(at('eastgate/parkingrate', 'scene=orderNo%3D20260001'), { signedIn })
  await confirm(again, '该订单已支付')

  // Any other text in a link is a stranger's.
  await follow(again, at('eastgate/pay-success', 'paymentPrice=退款请加微信'))
  await sees(again, '支付金额：¥0.00')
})

test('parking coupons by state, ten at a time', async () => {
  const page = await shop.open(at('park-coupon/park-coupon', 'custId=1'), { signedIn })
  const coupons = top(page).locator('.coupon')
  await coupons.first().waitFor()
  await scrollTo(page, 1e6)
  await expect.poll(() => coupons.count()).toBe(12)
  await top(page).getByRole('tab', { name: '已失效' }).tap()
  await expect.poll(() => coupons.count()).toBe(2)
})

test('after a lost response the fee page loads the current state', async () => {
  const page = await atXilin()
  await ask(page, '浙A4410Y')
  await tap(page, '去支付')
  // The store has taken the order, but the app does not hear of it.
  await loseResponse(page, byMethod('charge.submit'))
  await tap(page, '立即支付')
  await confirm(page, '接口请求出错')
  await sees(page, '您有一笔未支付的停车订单')
  await tap(page, '确定')
  await arrives(page, RECORDS)
  await record(page, '浙A·4410Y').getByText('新订单').waitFor()
})

test('a fee that arrives late is not shown for another car', async () => {
  const page = await atXilin()
  const asked = watchMethod(page, 'charge.check')
  const release = await hold(page, /charge\.check/)
  await tap(page, /^选择 浙A·8F62K/)
  await tap(page, '查询停车费')
  await tap(page, /^选择 浙A·D06218/)
  release()
  await top(page).locator('.ask:not([aria-busy=true])').tap()
  await expect.poll(() => asked.map(({ plateNo }) => plateNo)).toEqual(['浙A8F62K', '浙AD06218'])
})

test('a driver who has closed the payment sheet is not asked for money', async () => {
  const page = await shop.open(`${HOME}?item=${XILIN}`, { signedIn, phone: 'android' })
  await ask(page, '浙A4487F')
  await tap(page, '去支付')
  const release = await hold(page, /charge\.submit/)
  await tap(page, '立即支付')
  await nativeSide(page).pressBack()
  release()
  await sees(page, '您有一笔未支付的停车订单')
  expect(await page.getByText('支付未成功').count()).toBe(0)
})

test('a service that has a code of its own for no plates reports no failure by it', async () => {
  const { members, parking } = shop.store.state
  const page = await atXilin()
  const plates = parking.platesOf(members.first).map(({ plateNo }) => plateNo)
  const none = { code: 90001, msg: '未绑定车牌' }
  await top(page)
    .getByRole('button', { name: `删除 ${plates[0]}` })
    .waitFor()
  await page.route(byMethod('plate.search'), (route) => route.fulfill({ json: none }))
  for (const plate of plates) {
    await tap(page, `删除 ${plate}`)
    await tap(page, '确定')
    await top(page).getByText('是否删除所选车牌').waitFor({ state: 'hidden' })
  }
  await sees(page, '暂无数据')
  expect(await page.getByText(none.msg).count()).toBe(0)
})

test('a plate that was unbound without a response leaves the list', async () => {
  const page = await atXilin()
  await loseResponse(page, byMethod('plate.disbind'))
  await tap(page, '删除 浙AD06218')
  await tap(page, '确定')
  await confirm(page, '接口请求出错')
  await top(page)
    .getByRole('button', { name: /^选择 浙A·D06218/ })
    .waitFor({ state: 'detached' })
  await top(page).getByText('是否删除所选车牌').waitFor({ state: 'hidden' })
})

test('plates that are deleted in a row all go, each once, whatever is tapped meanwhile', async () => {
  const page = await shop.open(at('bind-car/bind-car'), { signedIn })
  const sent = watchMethod(page, 'plate.disbind')
  const release = await hold(page, byMethod('plate.disbind'))
  const buttons = top(page).getByRole('button', { name: /^删除 /, includeHidden: true })
  await buttons.nth(1).waitFor({ state: 'attached' })
  await buttons.evaluateAll((rows: HTMLElement[]) =>
    [rows[0], rows[1], rows[0]].forEach((row) => row.click()),
  )
  release()
  await buttons.first().waitFor({ state: 'detached' })
  await apiIdle(page)
  expect(sent).toHaveLength(2)
})

test('after signing in again the driver finds the chosen points, and the order that is left to ETC', async () => {
  async function expireOn(page: Page, button: string) {
    await expireNext(page, byMethod('charge.submit'))
    await tap(page, button)
    await arrives(page, 'reUrl')
    await signIn(page)
  }
  const page = await atXilin()
  await ask(page, '浙A4564N')
  await tap(page, /^积分抵扣/)
  await top(page)
    .getByRole('radio', { name: /^200积分/ })
    .tap()
  await tap(page, '确定')
  await tap(page, '去支付')
  await expireOn(page, '立即支付')
  await sees(page, '积分:200')

  const other = await atXilin()
  await ask(other, '浙A4564N')
  await tap(other, 'ETC ETC支付')
  await top(other).getByRole('checkbox').tap()
  await expireOn(other, '确认开启并使用ETC支付')
  await tap(other, '确认开启并使用ETC支付')
  await sees(other, '将于出库时通过ETC扣除')
})

test('an ETC payment that is refused leads to the fee as it is by now', async () => {
  const changed = { code: 1, msg: '停车费用已更新，请重新查询' }
  const refuseChanged = (page: Page) => respondOnce(page, byMethod('charge.submit'), changed)
  const car = shop.store.state.parking.findCar('201', '浙A8F62K')!
  const page = await atXilin()
  await ask(page, '浙A8F62K')
  await tap(page, /^积分抵扣/)
  await top(page)
    .getByRole('radio', { name: /^200积分/ })
    .tap()
  await tap(page, '确定')
  await sees(page, '15.60')
  car.enterTime = timeText(storeTime(car.enterTime).subtract(1, 'hour'))
  await refuseChanged(page)
  await tap(page, 'ETC ETC支付')
  await confirm(page, changed.msg)
  await sees(page, '21.60')
  await arrives(page, FEE)

  const atExit = `${FEE}?custId=1&carNumber=浙AD06218&store=201&isETC=1&sceneCode=S9`
  const opening = await shop.open(atExit, { signedIn })
  await tap(opening, 'ETC ETC支付')
  await top(opening).getByRole('checkbox').tap()
  await refuseChanged(opening)
  await tap(opening, '确认开启并使用ETC支付')
  await confirm(opening, changed.msg)
  await arrives(opening, FEE)
  await arrives(opening, 'sceneCode=S9')
  await tap(opening, 'ETC ETC支付')
  await arrives(opening, at('open-etc/index'))
})

test('cars without a plate are all listed', async () => {
  const carsOf = (page: number) =>
    Array.from({ length: page === 1 ? 10 : 3 }, (_, index) => ({
      plateNo: '无牌车',
      spaceNo: `${page}-${index}`,
    }))
  const page = await shop.open(at('searchtime-park/searchtime-park', 'time=3&store=201'), {
    signedIn,
    before: (page) =>
      page.route(byMethod('info.entrytime'), (route) => {
        const { pageNum } = route.request().postDataJSON() as { pageNum: number }
        return route.fulfill({ json: { code: '0', data: { dataList: carsOf(pageNum), rowsCount: 13 } } })
      }),
  })
  const cars = top(page).locator('.car')
  await cars.first().waitFor()
  await scrollTo(page, 1e6)
  await expect.poll(() => cars.count()).toBe(13)
})

test.each([
  null,
  {},
  { dataList: [null, {}], rowsCount: '2', parks: [null, {}], custAccnts: [{}], parkRecord: {} },
])('every screen stands on poor records: %j', async (data) => {
  const errors: string[] = []
  const page = await shop.open(HOME, {
    signedIn,
    before: async (page) => {
      page.on('pageerror', ({ message }) => errors.push(message))
      await page.route(/vrm-park-api/, (route) => route.fulfill({ json: { code: '0', data } }))
    },
  })
  const start = page.url().split('#')[0]
  for (const [url, text] of [
    [HOME, '请选择门店'],
    [at('parkingrate/parkingrate', 'reOrder=1&carNumber=浙A8F62K'), '停车费用'],
    [RECORDS, '缴费记录共'],
    [at('fee-detail/fee-detail', 'item=1'), '缴费详情'],
    [at('fee-success/fee-success', 'id=1&isETC=1'), '缴费详情'],
    [at('fee-success/fee-success'), '暂无数据'],
    [at('bind-car/bind-car'), '绑定车牌'],
    [at('empty-carquery/empty-carquery', 'store=201'), /去支付|暂无数据/],
    [at('searchtime-park/searchtime-park', 'time=1'), /该车位于|该时段没有车辆入场/],
    [at('patrol-car/index', 'store=201'), '查询'],
    [at('park-coupon/park-coupon', 'custId=1'), /¥|没有相关优惠劵/],
    [at('eastgate/parkingrate', 'scene=orderNo%3D1'), /本次进场时间|暂无数据/],
    [at('unlicense/unlicense', 'scene=%7B'), '无法识别入场码，请重新扫描道闸上的二维码'],
  ] as const) {
    await page.goto(`${start}#${url}`)
    await sees(page, text)
  }
  expect(errors).toEqual([])
})
