import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { RentStatus } from '@demo/state/power-banks'
import { apiIdle, passTime, withClock } from '../../../tests/clock'
import { nativeSide } from '../../../tests/native'
import { pullDown, watchQueries } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import {
  arrives,
  choose,
  confirm,
  expireNext,
  follow,
  hold,
  loseResponse,
  press,
  respondOnce,
  sees,
  signIn,
  signInAsSecond,
  tap,
  top,
  watchBodies,
} from '../../../tests/steps'

const shop = useShop()
const signedIn = true

const tab = (query: string) => `/pages/power-bank/tab/index?${query}`
const CABINET = tab('code=QH000001')
const link = encodeURIComponent('https://qinghe.example/pb?sn=QH000001')

const running = (member: 'first' | 'second') => {
  const { powerBanks, members } = shop.store.state
  return powerBanks.running(members[member])
}
const provider = (page: Page, name: string) => page.getByRole('dialog', { name })

test('a small phone shows the button that rents above the tab bar', async () => {
  const page = await shop.open(CABINET, { width: 360, signedIn })
  await page.setViewportSize({ width: 360, height: 568 })
  await top(page).getByRole('button', { name: '广告' }).waitFor()
  const placeOf = async (name: string) => (await top(page).getByRole('button', { name }).boundingBox())!
  const { y, height } = await placeOf('立即租借')
  expect(y + height).toBeLessThan((await placeOf('门店')).y)
})

test('a member rents on her pay score, reports a fault, keeps one and returns the other', async () => {
  const page = await shop.open(tab(`q=${link}`), { signedIn })
  await sees(page, /前30分钟免费，每分钟收费0.04元/)
  const before = running('first').length
  await tap(page, '立即租借')
  await provider(page, '微信支付分').getByRole('button', { name: '同意授权' }).tap()
  await sees(page, '充电宝租借中...')
  const [kept, other] = running('first')
  expect(running('first')).toHaveLength(before + 1)

  // The dialog stays with its order while the cards could slide on.
  const reports = watchBodies(page, '/fault/report')
  const purchases = watchBodies(page, '/powerbank/buy')
  await tap(page, '故障')
  const dialog = top(page).getByRole('dialog')
  await dialog.getByRole('button', { name: '电线损坏' }).tap()
  await dialog.getByRole('button', { name: '发送问题' }).tap()
  await page.getByText('发送成功').waitFor()
  expect(reports).toEqual([{ orderNo: expect.any(String), questionType: 3 }])

  await tap(page, /留下充电宝/)
  await dialog.getByText(/押金：\d+/).waitFor()
  await dialog.getByRole('checkbox').tap()
  await dialog.getByRole('button', { name: '立即购买' }).tap()
  await page.locator('#overlays').getByRole('button', { name: '确认' }).tap()
  await expect.poll(() => purchases.length).toBe(1)
  await expect.poll(() => running('first').length).toBe(before)

  // The list on screen knows of the purchase before the last one goes back.
  await page.waitForResponse('**/mallapi/powerbank/index')
  await page.waitForResponse('**/mallapi/powerbank/index')
  const [last] = running('first')
  expect([kept, other]).toContain(last)
  shop.store.state.powerBanks.giveBack(last)
  await arrives(page, `/pages/power-bank/detail/index?orderNo=${last.orderNo}`)
  await sees(page, '充电宝已归还')
})

test('a rental whose page was open reads as ended once its power bank is back', async () => {
  const [rental] = running('first')
  const page = await shop.open(`/pages/power-bank/detail/index?orderNo=${rental.orderNo}`, {
    signedIn,
    phone: 'android',
  })
  await sees(page, '充电宝租借中...')
  await nativeSide(page).toBackground()
  shop.store.state.powerBanks.giveBack(rental)
  // The store settles the bill only later.
  await page.route(`**/${rental.orderNo}`, async (route) => {
    const { code, data } = await (await route.fetch()).json()
    await route.fulfill({ json: { code, data: { ...data, totalPaid: undefined } } })
  })
  await nativeSide(page).toFront()
  await sees(page, '充电宝已归还')
  await sees(page, '实付--')
})

test('without a pay score a deposit is paid, once', async () => {
  const page = await shop.open(CABINET)
  await signInAsSecond(page)
  await arrives(page, tab('code=QH000001'))
  await tap(page, '立即租借')
  const score = provider(page, '微信支付分')
  await score.getByText('您的微信支付分未达到550分').waitFor()
  await score.getByRole('button', { name: '暂不授权' }).tap()

  const dialog = top(page).getByRole('dialog')
  await dialog.getByRole('checkbox').waitFor()
  expect(await page.getByText('支付结果确认中').count()).toBe(0)
  const agree = async () => {
    await dialog.getByRole('checkbox').tap()
    await dialog.getByRole('button', { name: '支付99元押金 租借' }).tap()
  }
  await agree()

  // While it is unknown whether the rental has begun, nothing is paid.
  const order = /powerbankorder\/\d+$/
  await page.route(order, (route) => route.abort())
  await page.route('**/powerbank/index', (route) => route.abort())
  await press(dialog.getByRole('button', { name: /^总额.*租借$/ }))
  await confirm(page, '接口请求出错')
  await page.unroute(order)
  await page.unroute('**/powerbank/index')
  expect(await provider(page, '微信支付').count()).toBe(0)
  await press(dialog.getByRole('button', { name: /^总额.*租借$/ }))
  await provider(page, '微信支付').getByRole('button', { name: '取消支付' }).tap()
  await page.getByText('支付失败').first().waitFor()
  expect(running('second')).toHaveLength(0)

  // The store no longer knows the order of that attempt: the running rentals tell that it came to nothing.
  const refusal = { json: { code: 1, msg: '订单不存在' } }
  await page.route(order, (route) => route.fulfill(refusal), { times: 1 })
  await tap(page, '立即租借')
  await score.getByRole('button', { name: '暂不授权' }).tap()
  await dialog.getByRole('button', { name: '支付99元押金 租借' }).tap()
  await press(dialog.getByRole('button', { name: /^总额.*租借$/ }))
  const { cashier } = shop.store.state
  cashier.hearsAfter = Infinity
  await provider(page, '微信支付').getByRole('button', { name: '确认支付' }).tap()
  await page.locator('#overlays').getByRole('button', { name: '确定' }).tap()
  await sees(page, '押金已支付，正在开始租借')
  cashier.taken.at(-1)!.paid()
  await sees(page, /^￥0$/)
  expect(running('second')).toHaveLength(1)
})

test('a member who has gone on is told when the power bank comes out', async () => {
  const page = await shop.open(tab('code=QH000001'), { signedIn: 'second' })
  const { cashier } = shop.store.state
  cashier.hearsAfter = Infinity
  await tap(page, '立即租借')
  await provider(page, '微信支付分').getByRole('button', { name: '暂不授权' }).tap()
  const dialog = top(page).getByRole('dialog')
  await dialog.getByRole('checkbox').tap()
  await dialog.getByRole('button', { name: '支付99元押金 租借' }).tap()
  await press(dialog.getByRole('button', { name: /^总额/ }))
  await provider(page, '微信支付').getByRole('button', { name: '确认支付' }).tap()
  await confirm(page, '支付成功')
  await sees(page, '押金已支付，正在开始租借')
  await follow(page, '/pages/article/article-info/index?id=701')
  cashier.taken.at(-1)!.paid()
  await confirm(page, '充电宝租借成功')
})

/** Orders name their deposit as paid before it is. */
const nameUnpaidDeposits = (page: Page) =>
  page.route(/powerbankorder\/(payDeposit|\d+)$/, async (route) => {
    const response = await route.fetch()
    const json = await response.json()
    await route.fulfill({ response, json: { ...json, data: { ...json.data, depositPaid: 99 } } })
  })

test('a deposit that its order names as paid from the start can still be paid', async () => {
  const page = await shop.open(tab('code=QH000001'), { signedIn })
  await nameUnpaidDeposits(page)
  await tap(page, '立即租借')
  await provider(page, '微信支付分').getByRole('button', { name: '暂不授权' }).tap()
  const dialog = top(page).getByRole('dialog')
  await dialog.getByRole('checkbox').tap()
  await dialog.getByRole('button', { name: /^支付\d+元押金/ }).tap()
  await press(dialog.getByRole('button', { name: /^总额.*租借$/ }))
  await provider(page, '微信支付').getByRole('button', { name: '取消支付' }).tap()
  await page.getByText('支付失败').first().waitFor()
})

test('a reload before the payment does not take such a deposit for paid', async () => {
  const page = await shop.open(CABINET, { signedIn: 'second', phone: 'ios' })
  await nameUnpaidDeposits(page)
  const deposit = top(page).getByRole('dialog').getByRole('checkbox')
  await tap(page, '立即租借')
  await deposit.waitFor()
  await page.reload()
  await tap(page, '立即租借')
  await deposit.waitFor()

  // Another phone doesn't know the store yet.
  const other = await shop.open(tab('step=2'), { signedIn: 'second', before: nameUnpaidDeposits })
  const orders = top(other).locator('.order', { hasText: '未开始' })
  await expect.poll(() => orders.count()).toBe(2)
  await orders.first().getByRole('button', { name: '删除订单记录' }).tap()
  await choose(other, '是否确认删除订单记录？', '是')
  await choose(other, '仍要删除吗？', '是')
  await confirm(other, '删除订单成功')
  await expect.poll(() => orders.count()).toBe(1)
})

test('a cabinet that takes the deposit and gives nothing keeps nobody from renting elsewhere', async () => {
  const page = await shop.open(tab('code=QH000006'), { signedIn: 'second', before: withClock })
  await tap(page, '立即租借')
  await provider(page, '微信支付分').getByRole('button', { name: '暂不授权' }).tap()
  const dialog = top(page).getByRole('dialog')
  await dialog.getByRole('checkbox').tap()
  await dialog.getByRole('button', { name: '支付99元押金 租借' }).tap()
  await press(dialog.getByRole('button', { name: /^总额/ }))
  await provider(page, '微信支付').getByRole('button', { name: '确认支付' }).tap()
  await confirm(page, '支付成功')
  await sees(page, '押金已支付，正在开始租借')
  await passTime(page, 31_000)
  await sees(page, '充电宝可能未弹出')
  await tap(page, '故障')
  await sees(page, '请选择您的问题')

  await follow(page, CABINET)
  await expect.poll(() => top(page).getByRole('button', { name: '立即租借' }).isEnabled()).toBe(true)

  // The store sends the deposit back.
  const [order] = shop.store.state.powerBanks.of(shop.store.state.members.second)
  order.refundDeposit = 99
  await follow(page, `/pages/power-bank/detail/index?orderNo=${order.orderNo}`)
  await sees(page, '充电宝未开始')
  await sees(page, '退款金额')
})

test('a member who may have granted the pay score reads that this is awaited, and no payment', async () => {
  const page = await shop.open(CABINET, { signedIn, before: withClock })
  shop.store.state.cashier.hearsAfter = Infinity
  await tap(page, '立即租借')
  await provider(page, '微信支付分').getByRole('button', { name: '同意授权' }).tap()
  await sees(page, '请先支付押金再租充电宝')
  shop.store.state.cashier.hearsAfter = 0
  await sees(page, '支付分授权结果确认中')
  await passTime(page, 15_000)
  await sees(page, '立即租借')
})

test('a rental that began unseen is shown, not begun again', async () => {
  const page = await shop.open(CABINET, { signedIn })
  const before = running('first').length
  const agree = async () => {
    await tap(page, '立即租借')
    await provider(page, '微信支付分').getByRole('button', { name: '同意授权' }).tap()
  }
  const order = /powerbankorder\/\d+$/
  await expireNext(page, order)
  await agree()
  await signIn(page)
  await sees(page, '充电宝租借中...')
  expect(running('first')).toHaveLength(before + 1)
  await page.reload()
  await sees(page, '充电宝租借中...')

  // It is granted while the deposit is already asked for.
  await follow(page, tab('code=QH000003'))
  const { cashier } = shop.store.state
  cashier.hearsAfter = Infinity
  await agree()
  await sees(page, '请先支付押金再租充电宝')
  cashier.taken.at(-1)!.paid()
  await sees(page, '充电宝租借中...')
  expect(running('first')).toHaveLength(before + 2)
})

test('a rental that begins while its deposit is asked for takes no deposit', async () => {
  const page = await shop.open(CABINET, { signedIn: 'second' })
  await tap(page, '立即租借')
  await provider(page, '微信支付分').getByRole('button', { name: '暂不授权' }).tap()
  const dialog = top(page).getByRole('dialog')
  await dialog.getByRole('checkbox').tap()
  await dialog.getByRole('button', { name: '支付99元押金 租借' }).tap()

  const { powerBanks, members } = shop.store.state
  const [order] = powerBanks.of(members.second)
  Object.assign(order, { rentStatus: RentStatus.Running, rentTime: order.createTime })
  const payments = watchBodies(page, '/payPowerbankOrder')
  await press(dialog.getByRole('button', { name: /^总额/ }))
  await sees(page, '充电宝租借中...')
  expect(payments).toEqual([])
})

test("a rental begins that was allowed before WeChat's view was left", async () => {
  const page = await shop.open(CABINET, { signedIn: 'third' })
  await tap(page, '立即租借')
  await provider(page, '微信支付分').getByRole('button', { name: '暂不授权' }).tap()
  await apiIdle(page)
  const { powerBanks, members } = shop.store.state
  const [order] = powerBanks.of(members.third)
  Object.assign(order, { rentStatus: RentStatus.Running, rentTime: order.createTime })
  await sees(page, '充电宝租借中...')
})

test('while a pay score is still asked for, no other page rents', async () => {
  const page = await shop.open(CABINET, { signedIn })
  const release = await hold(page, /powerbankorder\/\d+$/)
  await tap(page, '立即租借')
  await provider(page, '微信支付分').getByRole('button', { name: '同意授权' }).tap()
  await follow(page, tab('code=QH000003'))
  const rent = top(page).getByRole('button', { name: '立即租借' })
  await expect.poll(() => rent.isDisabled()).toBe(true)
  release()
  await sees(page, '充电宝租借中...')
})

test('the running view says when it can not load, and loads on', async () => {
  const page = await shop.open(CABINET, { signedIn })
  await tap(page, '立即租借')
  await page.route('**/powerbank/index', (route) => route.abort())
  await provider(page, '微信支付分').getByRole('button', { name: '同意授权' }).tap()
  await confirm(page, '接口请求出错')
  await sees(page, '租借信息加载失败')
  await page.unroute('**/powerbank/index')
  await tap(page, '重试')

  // The fees stay while their dialog fades out.
  await tap(page, '详情')
  const fees = top(page).getByRole('dialog', { name: '费用详情', includeHidden: true })
  await fees.getByText('已用时长').waitFor()
  await tap(page, '知道了')
  await fees.waitFor({ state: 'hidden' })
  expect(await fees.textContent()).toContain('已用时长')
})

test('a member who has left the cabinet is not asked for the pay score', async () => {
  const page = await shop.open('/pages/power-bank/deposit/index', { signedIn })
  await sees(page, '押金变动明细')
  await follow(page, CABINET)
  await sees(page, '立即租借')
  const release = await hold(page, '**/payPowerbankOrder')
  await Promise.all([page.waitForRequest('**/payPowerbankOrder'), tap(page, '立即租借')])
  await page.goBack()
  await sees(page, '押金变动明细')
  await Promise.all([page.waitForResponse('**/payPowerbankOrder'), release()])
  await apiIdle(page)
  expect(await provider(page, '微信支付分').count()).toBe(0)
})

test('what is reported of a cabinet names the page that led there, also once it is left', async () => {
  const SDK = 'Sensorsdata-UniPlugin-App'
  const page = await shop.open('/pages/power-bank/deposit/index', {
    signedIn,
    phone: { system: 'android', plugins: { [SDK]: { track: () => ({}) } } },
  })
  await sees(page, '押金变动明细')
  const phone = nativeSide(page)
  await phone.openLink(`yuexuan:/${CABINET}`)
  await sees(page, '立即租借')
  await phone.pressBack()
  const properties = { forward_source: '押金' }
  await expect
    .poll(() => phone.calls(SDK, 'track'))
    .toMatchObject([
      { event: 'DevicePageView', properties },
      { event: 'DevicePageLeave', properties },
    ])
})

test('a deposit that was used up meanwhile is not refunded without a word', async () => {
  const used = { code: 1, msg: '押金已抵扣，不能退款' }
  const page = await shop.open('/pages/power-bank/deposit/index', { signedIn })
  await tap(page, '退款')
  for (const rental of shop.store.state.powerBanks.of(shop.store.state.members.first))
    rental.refundDeposit = 0
  await respondOnce(page, '**/powerbankorder/refund', used)
  await top(page).getByRole('dialog').getByRole('button', { name: '确认', exact: true }).tap()
  await confirm(page, used.msg)
})

test('a member who has closed the deposit is not asked for it', async () => {
  const page = await shop.open(CABINET, { signedIn, phone: 'android' })
  await tap(page, '立即租借')
  const dialog = top(page).getByRole('dialog')
  await dialog.getByRole('checkbox').tap()
  await dialog.getByRole('button', { name: /押金 租借$/ }).tap()
  const payments = watchBodies(page, '/payPowerbankOrder')
  const release = await hold(page, /powerbankorder\/\d+$/)
  await press(dialog.getByRole('button', { name: /^总额/ }))
  await nativeSide(page).pressBack()
  await dialog.waitFor({ state: 'hidden' })
  release()
  await apiIdle(page)
  expect(payments).toEqual([])
})

test('an empty cabinet says so, and can be left for another', async () => {
  // Nobody has asked for an advert, so it is missed without a word.
  const page = await shop.open(tab('code=QH000002'), {
    signedIn,
    before: (phone) => phone.route('**/powerbankadvertisement/**', (route) => route.abort()),
  })
  await tap(page, '立即租借')
  await page.getByText('该机柜暂无可借的充电宝，请换一个试试').waitFor()
  await page.locator('#overlays').getByRole('button', { name: '确定' }).tap()
  await expect.poll(() => top(page).getByRole('button', { name: '立即租借' }).isEnabled()).toBe(true)
})

test('cabinets page on under the map, and orders are deleted one by one', async () => {
  const page = await shop.open(tab('step=1'), {
    signedIn,
    before: (phone) =>
      phone.addInitScript(() => {
        navigator.geolocation.getCurrentPosition = (found) =>
          addEventListener('located', () =>
            found({ coords: { latitude: 30.2, longitude: 120.2 } } as GeolocationPosition),
          )
      }),
  })
  const cabinets = top(page).locator('.cabinet')
  await top(page).getByRole('tab', { name: '全部' }).tap()
  await expect.poll(() => cabinets.count()).toBe(5)
  await cabinets.last().scrollIntoViewIfNeeded()
  await expect.poll(() => cabinets.count()).toBeGreaterThan(9)
  await page.evaluate(() => dispatchEvent(new Event('located')))
  await expect.poll(() => cabinets.getByRole('button', { name: '导航' }).count()).toBeGreaterThan(9)

  await tap(page, '订单')
  const orders = top(page).locator('.order')
  await expect.poll(() => orders.count()).toBeGreaterThan(9)
  const queries = watchQueries(page, '/powerbankorder/page')
  await pullDown(page)
  await expect.poll(() => queries.at(0)?.current).toBe('1')
  const returned = orders.filter({ hasText: '已归还' }).first()
  const deleted = await returned.getAttribute('data-order-id')
  await returned.getByRole('button', { name: '删除订单记录' }).tap()
  await page.locator('#overlays').getByRole('button', { name: '是', exact: true }).tap()
  await page.locator('#overlays').getByRole('button', { name: '确定' }).tap()
  await top(page).locator(`[data-order-id="${deleted}"]`).first().waitFor({ state: 'detached' })
})

test("a store's name on the map does what its pin does", async () => {
  const page = await shop.open(tab('step=1'), { signedIn })
  const cabinets = top(page).locator('.cabinet')
  await top(page).locator('.leaflet-popup', { hasText: '青禾百货 江北店' }).getByText('青禾百货').tap()
  await page.getByRole('dialog', { name: '青禾百货 江北店' }).getByRole('button', { name: '返回' }).tap()
  await expect
    .poll(() => cabinets.allInnerTexts().then(String))
    .toMatch(/^(青禾百货 江北店[^店]*店 1F[^店]*)+$/)
})

test('a purchase that the app learns of late is told, as the next tap could buy another power bank', async () => {
  const { powerBanks, members } = shop.store.state
  const [rental] = powerBanks.of(members.first)
  rental.rentStatus = RentStatus.Running
  const page = await shop.open(`/pages/power-bank/detail/index?orderNo=${rental.orderNo}`, { signedIn })
  await tap(page, /留下充电宝/)
  const dialog = top(page).getByRole('dialog')
  await dialog.getByRole('checkbox').tap()
  await dialog.getByRole('button', { name: '立即购买' }).tap()
  const order = /powerbankorder\/\d+$/
  await page.route(order, (route) => route.abort())
  await loseResponse(page, '**/powerbank/buy')
  await choose(page, '确认支付', '确认')
  await confirm(page, '接口请求出错')
  await page.unroute(order)
  await dialog.getByRole('button', { name: '重试' }).tap()
  await page.getByText('充电宝已买下，无需归还').waitFor()
})
