import { expect, test } from 'vitest'
import { storeTime } from '@/utils/date'
import { timeText } from '@demo/state/basics'
import { apiIdle, passTime, passUntil, withClock } from '../../../tests/clock'
import { card, couponPage, held } from '../../../tests/coupons'
import { nativeSide } from '../../../tests/native'
import { drag, tapWhileBusy } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import {
  arrives,
  byMethod,
  cancelPayment,
  choose,
  confirm,
  expireNext,
  follow,
  loseResponse,
  openTab,
  pay,
  press,
  REFUSED,
  refuseOnce,
  respondOnce,
  sees,
  seesCashier,
  signIn,
  tap,
  top,
  watchMethod,
} from '../../../tests/steps'

const shop = useShop()
const signedIn = true

const activity = (id: string) => couponPage('centre-details', `id=${id}`)

test('a free coupon is taken in the centre and found by "去使用"; tabs load once and follow a swipe', async () => {
  let sent: ReturnType<typeof watchMethod> = []
  const page = await shop.open(couponPage('centre'), {
    signedIn,
    before: (page) => (sent = watchMethod(page, 'info.getlist')),
  })
  const timer = card(page, '咖啡券').getByRole('timer')
  const time = await timer.textContent()
  await expect.poll(() => timer.textContent()).not.toBe(time)

  await drag(page, [340, 500], [-280, 0])
  await expect.poll(() => sent.at(-1)).toMatchObject({ category: '01', position: '01', pageNo: 1 })
  await openTab(page, '全部')
  const free = card(page, '全馆通用 满减券')
  await refuseOnce(page, byMethod('exec.submit'))
  await press(free.getByText('立即领取'))
  await confirm(page, REFUSED.msg)
  await press(free.getByText('立即领取'))
  await free.getByText('去使用').waitFor()
  expect(sent).toHaveLength(2)

  await choose(page, '领取成功', '去使用')
  await arrives(page, 'navTabCur=1')
  await sees(page, '全馆通用 满减券')
})

test('activities that begin while their page is covered are read twice, without a word of a busy store', async () => {
  const page = await shop.open(couponPage('centre'), { signedIn, before: withClock })
  await card(page, '咖啡券').waitFor()
  await tap(page, '订单')
  await arrives(page, 'coupon-nopay-list')
  const sent = watchMethod(page, 'info.getlist')
  await refuseOnce(page, byMethod('info.getlist'))
  await page.clock.fastForward(storeTime().startOf('day').add(1, 'day').time - Date.now())
  await expect.poll(() => sent.length, { timeout: 9000 }).toBe(2)
  expect(await page.getByText(REFUSED.msg).count()).toBe(0)
})

test('a grab that begins can be taken, also if the phone is early and the store busy', async () => {
  const grab = shop.store.state.storeCoupons.events.find(({ eventId }) => eventId === '7809')!
  grab.eventEffDatetime = timeText(Date.now() + 60_000)
  const page = await shop.open(couponPage('centre'), {
    signedIn,
    before: (opened) => opened.clock.install({ time: Date.now() + 90_000 }),
  })
  const button = (name: string) => card(page, '预热券').getByRole('button', { name })
  await button('即将开抢').waitFor()
  await refuseOnce(page, byMethod('info.getlist'))

  // While another page covers the centre, it doesn't ask.
  await tap(page, '订单')
  await arrives(page, 'coupon-nopay-list')
  const sent = watchMethod(page, 'info.getlist')
  await passTime(page, 240_000)
  expect(sent.length).toBeLessThan(2)
  grab.eventEffDatetime = timeText(Date.now() - 1000)
  await page.goBack()
  await passUntil(button('立即抢券'))
})

test('who closes the payment can buy again, and is led to the unpaid order', async () => {
  const page = await shop.open(activity('7801'), { signedIn })
  await tap(page, '立即购买')
  await top(page).getByRole('dialog', { name: '确认支付' }).getByRole('button', { name: '关闭' }).tap()
  await sees(page, '当前活动您有1个订单未支付')
  await tap(page, '增加数量')
  await tap(page, '立即购买')
  await confirm(page, '未支付的订单')
  await arrives(page, 'nopay-list')
})

test('three coupons are bought partly by gift card, left unpaid, and paid from the orders', async () => {
  const { giftCards, members } = shop.store.state
  const balance = giftCards.balance(members.first)
  const page = await shop.open(activity('7801'), { signedIn })
  const submits = watchMethod(page, 'exec.submit')
  await tap(page, '增加数量')
  await tap(page, '增加数量')
  await sees(page, '59.70元')
  await top(page).getByText('红包礼品卡').first().tap()
  await page.getByRole('radio', { name: '自定义使用' }).tap()
  await page.getByRole('dialog').getByRole('textbox').fill('20')
  await tap(page, '确定')
  // After signing in, the user finds the same choice.
  await expireNext(page, byMethod('exec.submit'))
  await tap(page, '立即购买')
  await signIn(page)
  await tap(page, '立即购买')
  await page.getByRole('dialog').filter({ hasText: '确认支付' }).getByText('确定').tap()
  await cancelPayment(page)
  await arrives(page, 'nopay-list')
  const purchase = { num: 3, amount: '39.70', giftCardAmount: 20, points: 0, inviter: '' }
  expect(submits).toMatchObject([purchase, purchase])

  await page.goBack()
  await sees(page, '当前活动您有1个订单未支付')
  await top(page).locator('[aria-busy=true]').waitFor({ state: 'detached' })
  await tap(page, '立即购买')
  await confirm(page, '未支付的订单')
  await top(page).getByText('20元礼品卡 + 39.7元').tap()
  await tap(page, '支付')
  await tap(page, '确定')
  await pay(page)
  await sees(page, '已完成')
  await choose(page, '支付成功', '去使用')
  await arrives(page, 'user-list')
  expect(held(shop.store, '30 元代金券')).toHaveLength(3)
  expect(giftCards.balance(members.first)).toBeCloseTo(balance - 20)
})

test('an activity that a link has opened knows that it was just paid for', async () => {
  const page = await shop.open(activity('7801'), { signedIn: 'third' })
  await tap(page, '立即购买')
  await page.getByRole('dialog').filter({ hasText: '确认支付' }).getByText('确定').tap()
  await pay(page)
  await choose(page, '支付成功', '继续领券')
  await top(page).getByText('个订单未支付').waitFor({ state: 'detached' })
  await apiIdle(page)
  expect(await top(page).getByText('个订单未支付').count()).toBe(0)
})

test('what the gift cards have paid elsewhere is no longer counted on', async () => {
  const { giftCards, members } = shop.store.state
  const page = await shop.open(activity('7801'), { signedIn })
  const submits = watchMethod(page, 'exec.submit')
  await top(page).getByText('红包礼品卡').first().tap()
  await page.getByRole('radio', { name: /最高使用/ }).tap()
  await tap(page, '确定')
  const elsewhere = { billNo: 'elsewhere', channel: '门店', shopName: '一楼' } as const
  giftCards.spend(members.first, giftCards.balance(members.first) - 5, elsewhere)
  await tap(page, '立即购买')
  await confirm(page, '礼品卡余额不足')
  await sees(page, '剩余￥5')
  await refuseOnce(page, byMethod('exec.submit'))
  await tap(page, '立即购买')
  await confirm(page, REFUSED.msg)
  expect(submits).toMatchObject([{ giftCardAmount: 19.9 }, { giftCardAmount: 5, amount: '14.90' }])
})

test("a free coupon's order is never taken for a purchase that got lost", async () => {
  const page = await shop.open(activity('7801'), { signedIn: 'second' })
  const elsewhere = await shop.open(couponPage('centre'), { signedIn: 'second' })
  const submits = watchMethod(page, 'exec.submit')
  // The purchase gets lost on its way, while a free coupon is taken on another phone.
  let lose!: () => void
  const isTaken = new Promise<void>((resolve) => (lose = resolve))
  await page.route(byMethod('exec.submit'), (route) => isTaken.then(() => route.abort()), { times: 1 })
  await tap(page, '立即购买')
  await expect.poll(() => submits.length).toBe(1)
  await card(elsewhere, '全馆通用 满减券').getByText('立即领取').tap()
  await choose(elsewhere, '领取成功', '继续领券')
  lose()
  await confirm(page, '网络连接失败')
  await tap(page, '立即购买')
  await page.getByRole('dialog').filter({ hasText: '确认支付' }).getByText('19.9').first().waitFor()
  expect(submits).toHaveLength(2)
})

test('a tap that corrects the typed quantity buys nothing; the next one does', async () => {
  const page = await shop.open(activity('7804'), { signedIn })
  const submits = watchMethod(page, 'exec.submit')
  await top(page).getByRole('textbox', { name: '数量' }).fill('99')
  const { x, y } = (await top(page).getByRole('button', { name: '立即兑换' }).boundingBox())!
  await tapWhileBusy(page, [x + 9, y + 9], [x + 9, y + 9])
  await confirm(page, '最多可购买')
  expect(submits).toEqual([])
  const quantity = Number(await top(page).getByRole('textbox', { name: '数量' }).inputValue())
  await refuseOnce(page, byMethod('exec.submit'))
  await tap(page, '立即兑换')
  await confirm(page, REFUSED.msg)
  expect(submits).toMatchObject([{ num: quantity }])
})

test('an exchange for points marks the card in the centre below', async () => {
  const { points, members } = shop.store.state
  const balance = points.balance(members.first)
  const page = await shop.open(couponPage('centre'), { signedIn })
  await card(page, '2 小时停车券').getByText('立即兑换').tap()
  await arrives(page, 'id=7804')
  await tap(page, '立即兑换')
  await choose(page, '领取成功', '继续领券')
  await card(page, '2 小时停车券').getByText('去使用').waitFor()
  expect(points.balance(members.first)).toBe(balance - 200)
})

test('money that is due is asked for whatever the type, and never without a pay request', async () => {
  const points = await shop.open(activity('7812'), { signedIn })
  await respondOnce(points, byMethod('exec.submit'), { code: 0, data: { payRequest: { paymentPrice: '5' } } })
  await tap(points, '立即兑换')
  await sees(points, '支付宝支付')

  const cash = await shop.open(activity('7811'), { signedIn })
  await respondOnce(cash, byMethod('exec.submit'), { code: 0, data: null })
  await tap(cash, '立即购买')
  await arrives(cash, 'nopay-list')
})

test('an order is cancelled, and a completed one refunded', async () => {
  const page = await shop.open(couponPage('nopay-list'), { signedIn })
  const order = top(page).locator('.kit-card', { hasText: '百货 100 元' })
  await refuseOnce(page, byMethod('exec.cancel'))
  await press(order.getByText('取消'))
  await confirm(page, '确定取消该订单?')
  await confirm(page, REFUSED.msg)
  await press(order.getByText('取消'))
  await confirm(page, '确定取消该订单?')
  await choose(page, '取消成功', '继续领券')
  await arrives(page, couponPage('centre'))

  await tap(page, '订单')
  await openTab(page, '已完成')
  await top(page).getByText('周末吃喝玩乐券包').tap()
  await sees(page, '9折')
  await tap(page, '退款')
  await confirm(page, '确定要退款该订单?')
  await confirm(page, '退款成功')
  await openTab(page, '已取消')
  await sees(page, '周末吃喝玩乐券包')
  expect(held(shop.store, '简餐券')).toEqual([])
})

test('anyone pays an order by its link; a failure says so and stays', async () => {
  const before = held(shop.store, '简餐券').length
  const page = await shop.open('/pages/paycoupon/paycoupon-sh/index?orderId=78009001')
  await page.getByRole('button', { name: '支付失败' }).tap()
  await page.getByText('购买失败').waitFor()
  await tap(page, '重新支付')
  await pay(page)
  await arrives(page, '/pages/home/index')
  expect(held(shop.store, '简餐券')).toHaveLength(before + 1)
})

test('a guest who comes back from the login page leaves the activity', async () => {
  const page = await shop.open(activity('7801'), { phone: 'android' })
  await arrives(page, `reUrl=${activity('7801')}`)
  await page.getByText('账号登录').waitFor()
  await nativeSide(page).pressBack()
  await arrives(page, '/pages/home/index')
})

test('two exchanges for the same coupon, of which one got lost, lead to the coupons', async () => {
  const page = await shop.open(activity('7804'), { signedIn })
  const elsewhere = await shop.open(activity('7804'), { signedIn })
  await page.route(
    byMethod('exec.submit'),
    async (route) => {
      await route.fetch()
      await tap(elsewhere, '立即兑换')
      await choose(elsewhere, '领取成功', '继续领券')
      await route.abort()
    },
    { times: 1 },
  )
  await tap(page, '立即兑换')
  await choose(page, '领取成功', '去使用')
  await arrives(page, 'user-list')
})

test('an exchange that got lost is found, however its order writes the value', async () => {
  const { points, members } = shop.store.state
  const balance = points.balance(members.first)
  const page = await shop.open(activity('7804'), { signedIn })
  await page.route(byMethod('exec.getorderlist'), async (route) => {
    const response = await route.fetch()
    const json = await response.json()
    for (const order of json.data.datalist) order.faceValue = Number(order.faceValue).toFixed(2)
    await route.fulfill({ response, json })
  })
  await loseResponse(page, byMethod('exec.submit'))
  await tap(page, '立即兑换')
  await choose(page, '领取成功', '去使用')
  expect(points.balance(members.first)).toBe(balance - 200)
})

test('an order that its buyer has just paid in the app is not paid again by its link', async () => {
  const ID = '78009001'
  const { cashier } = shop.store.state
  cashier.hearsAfter = Infinity
  const page = await shop.open(couponPage('nopay-details', `id=${ID}`), { signedIn })
  await tap(page, '支付')
  await tap(page, '确定')
  await seesCashier(page)
  // The phone ends the app meanwhile, so the response is lost.
  cashier.payElsewhere()
  await page.reload()
  await sees(page, '支付结果确认中')
  await follow(page, `/pages/paycoupon/paycoupon-sh/index?orderId=${ID}`)
  await sees(page, '请不要重复支付')
  cashier.taken.at(-1)!.paid()
  await sees(page, '订单已支付')
  expect(cashier.taken).toHaveLength(1)
})
