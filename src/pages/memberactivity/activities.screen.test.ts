import type { Page, Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { apiIdle } from '../../../tests/clock'
import { nativeSide } from '../../../tests/native'
import { compose, watchQueries } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import {
  arrives,
  confirm,
  expireNext,
  follow,
  hold,
  loseResponse,
  press,
  refuseOnce,
  respondOnce,
  sees,
  signIn,
  signInAsSecond,
  tap,
  top,
  watchBodies,
} from '../../../tests/steps'

const shop = useShop()

const open = (url: string, signedIn: boolean | 'second' = true) =>
  shop.open(`/pages/memberactivity/${url}`, { signedIn })

const book = () => shop.store.state.memberActivities
const { first, second } = {
  first: () => shop.store.state.members.first,
  second: () => shop.store.state.members.second,
}

/** The day of a time slot, as its button in the calendar is named. */
const dayName = (date: string) => {
  const [, month, day] = date.split('-').map(Number)
  return `${month}月${day}日，有活动`
}

async function chooseDay(page: Page, date: string) {
  const name = dayName(date)
  const day = top(page).getByRole('button', { name, exact: true })
  await top(page).getByRole('button', { name: '下个月' }).waitFor()
  if (!(await day.count())) await tap(page, '下个月')
  await day.tap()
}

async function chooseSlot(page: Page, begin: string) {
  await top(page).getByText('选择场次：').tap()
  await tap(page, new RegExp(`^${begin}`))
}

const pay = async (page: Page, button: '确认支付' | '取消支付') => {
  await top(page).getByRole('dialog', { name: '确认支付' }).getByRole('button', { name: '确定' }).tap()
  await page.getByRole('button', { name: button }).tap()
}

test('activities page on, change with their tab, and open by a day of the calendar', async () => {
  const page = await open('list/index')
  const asked = watchQueries(page, '/memberactivityinfo/page')
  await sees(page, '冬日花环手作课')
  await top(page).locator('.card').last().scrollIntoViewIfNeeded()
  await sees(page, /毛线时光/)
  await page.getByRole('tab', { name: '往期回顾' }).tap()
  await sees(page, '秋日茶席：桂花与乌龙')
  await page.getByRole('tab', { name: '精彩活动' }).tap()
  await sees(page, '冬日花环手作课')
  expect(asked.at(-1)).toMatchObject({ apiType: '1', current: '1', size: '10', isShow: '1', cust: '102' })

  const { activityDate } = book().at('411').sessions[0]
  await tap(page, '活动日历')
  await chooseDay(page, activityDate)
  await arrives(page, `activityTime=${activityDate}`)
  await sees(page, '新年红灯笼工坊')
})

test('a free activity with one day and one time slot is signed up for at once', async () => {
  const [{ activityDate }] = book().at('402').sessions
  const page = await open(`activityTimeList/index?apiType=1&activityTime=${activityDate}`)
  await tap(page, '查看详情')
  const sent = watchBodies(page, '/signUp')
  await tap(page, '立即报名')
  await sees(page, '10:00~11:30')
  await tap(page, '确认报名')
  await confirm(page, '报名成功')
  await arrives(page, '/application-detail/')
  await sees(page, '门票信息（1张可用）')
  expect(sent).toMatchObject([{ activityId: '402', name: '小禾', phone: '13800138000', peopleNum: 1 }])

  // The used form is gone from below the ticket.
  await tap(page, '返回')
  await arrives(page, '/detail/index?id=402')
  await sees(page, '已报名')
  await tap(page, /我的报名/)
  await sees(page, '亲子姜饼屋')
  for (const url of ['/detail/index', '/activityTimeList/index']) {
    await tap(page, '返回')
    await arrives(page, url)
  }
  await sees(page, '已报名')
})

test('one form signs up once: the places and the points go down once, and a closed payment is made later', async () => {
  const activity = book().at('401')
  const [morning, full, evening] = book().slotsAt('401', activity.sessions[0].activityDate)
  const points = shop.store.state.points.balance(first())
  const page = await open('detail/index?id=401')
  const sent = watchBodies(page, '/signUp')
  const paid = watchBodies(page, '/payActivityOrder-zt')
  await tap(page, '立即报名')
  await top(page).getByText('选择日期：').tap()
  await chooseDay(page, activity.sessions[0].activityDate)
  await top(page).getByText('选择场次：').tap()
  const slot = ({ sessionsBeginTime }: typeof full) =>
    top(page).getByRole('button', { name: new RegExp(`^${sessionsBeginTime}`) })
  expect(await slot(full).isDisabled()).toBe(true)
  await slot(morning).tap()
  for (let people = 2; people <= 3; people++) await tap(page, '增加数量')
  await sees(page, '600积分')
  expect(await top(page).getByRole('button', { name: '增加数量' }).isDisabled()).toBe(true)

  // A time slot with fewer places lowers the number, and with it what is to be paid.
  await top(page).getByText('选择场次：').tap()
  await slot(evening).tap()
  await sees(page, '400积分')
  await tap(page, '确认报名')
  const payment = top(page).getByRole('dialog', { name: '确认支付' })
  await payment.waitFor()
  // The last places are the member's own now, and the form behind the payment still names them.
  await apiIdle(page)
  await sees(page, '400积分')
  await payment.getByRole('button', { name: '关闭' }).tap()
  await arrives(page, '/my-application-list/')

  // What was paid, or left unpaid, is done with: the form is there for another day.
  const formIsFree = async () => {
    await follow(page, '/pages/memberactivity/application/index?id=401')
    await sees(page, '选择日期：')
    await apiIdle(page)
    expect(
      await page
        .getByText(/报名成功|确认支付/)
        .filter({ visible: true })
        .count(),
    ).toBe(0)
  }
  await formIsFree()
  await follow(page, '/pages/memberactivity/my-application-list/index')
  await tap(page, '立即支付')
  await pay(page, '确认支付')
  await page.getByRole('button', { name: '去使用' }).tap()
  await arrives(page, '/application-detail/')

  expect(sent).toHaveLength(1)
  expect(paid).toMatchObject([{ paymentPrice: 98, activityOrder: { peopleNum: 2, paymentPrice: 98 } }])
  expect(shop.store.state.points.balance(first())).toBe(points - 400)
  const [, , left] = book().slotsAt('401', activity.sessions[0].activityDate)
  expect(left.activityResidualNum).toBe(0)

  await formIsFree()
})

test('a sign-up that brings no order opens neither a payment nor a ticket', async () => {
  const page = await shop.open('/pages/memberactivity/detail/index?id=402', { signedIn: 'third' })
  await tap(page, '立即报名')
  await sees(page, '10:00~11:30')
  await respondOnce(page, '**/signUp', { code: 0, data: null })
  await tap(page, '确认报名')
  await apiIdle(page)
  expect(await page.locator('#overlays .van-dialog').filter({ visible: true }).count()).toBe(0)
  await tap(page, '确认报名')
  await confirm(page, '报名成功')
})

test('a sign-up whose response got lost is found again instead of made twice, by a fast clock too', async () => {
  const page = await shop.open('/pages/memberactivity/detail/index?id=410', {
    signedIn: 'second',
    before: (phone) => phone.clock.install({ time: Date.now() + 10 * 60 * 1000 }),
  })
  await tap(page, '立即报名')
  await top(page).getByText('选择日期：').tap()
  await chooseDay(page, book().at('410').sessions[1].activityDate)
  await chooseSlot(page, '12:15')
  await loseResponse(page, '**/signUp')
  await tap(page, '确认报名')
  await confirm(page, '报名成功')
  await arrives(page, '/application-detail/')
  expect(book().ordersOf(second())).toHaveLength(1)
})

test.each([
  ['402', '报名成功'],
  ['411', '到“我的活动”支付'],
])('whoever leaves the form of %s too early is told how it ended', async (id, text) => {
  const page = await open(`detail/index?id=${id}`, 'second')
  await tap(page, '立即报名')
  await chooseSlot(page, '10:00')
  const release = await hold(page, '**/signUp')
  const sending = page.waitForRequest('**/signUp')
  await tap(page, '确认报名')
  await sending
  await tap(page, '返回')
  await arrives(page, '/detail/index')
  release()
  await page.locator('.van-toast', { hasText: text }).waitFor()
  await sees(page, '已报名')
})

test('an earlier sign-up is never taken for one whose request got lost', async () => {
  const activity = book().at('411')
  book().enter(second(), activity, { session: activity.sessions[0], people: 1, fields: { status: 1 } })
  const page = await shop.open('/pages/memberactivity/detail/index?id=411', {
    signedIn: 'second',
    // The member may sign up for another time slot too.
    before: (fresh) =>
      fresh.route(/memberactivityinfo\/411/, async (route) => {
        const response = await route.fetch()
        const json = (await response.json()) as { data: object }
        await route.fulfill({ json: { ...json, data: { ...json.data, apiStatus: 7 } } })
      }),
  })
  await tap(page, '立即报名')
  await sees(page, activity.sessions[0].activityDate)
  await chooseSlot(page, '14:00')
  await page.route('**/signUp', (route) => route.abort(), { times: 1 })
  await tap(page, '确认报名')
  await confirm(page, '接口请求出错')
  await tap(page, '确认报名')
  await pay(page, '确认支付')
  await confirm(page, '支付成功')
  await sees(page, '14:00-15:30')
})

test('a refused day empties the time slots, which can be asked for again', async () => {
  const page = await open('detail/index?id=404')
  const [{ activityDate: near }, , { activityDate: far }] = book().at('404').sessions
  await tap(page, '立即报名')
  await top(page).getByText('选择日期：').tap()
  await chooseDay(page, near)
  await chooseSlot(page, '17:00')

  await refuseOnce(page, '**/getsession*')
  await top(page).getByText('选择日期：').tap()
  await chooseDay(page, far)
  await confirm(page, '暂时不能办理')
  await tap(page, '关闭')
  await tap(page, '确认报名')
  await page.locator('.van-toast', { hasText: '请选择场次时间!' }).waitFor()
  await top(page).getByText('选择场次：').tap()
  await tap(page, '重试')
  await top(page)
    .getByRole('button', { name: /^15:00/ })
    .waitFor()
  expect(
    await top(page)
      .getByRole('button', { name: /^17:00/ })
      .count(),
  ).toBe(0)
})

test('an unpaid sign-up is paid from the list of the own ones; others run out or are cancelled', async () => {
  const activity = book().at('411')
  const places = () => book().describe(activity).activityResidualNum
  const before = places()
  const enter = () => book().enter(first(), activity, { session: activity.sessions[0], people: 2 })

  const unpaid = enter()
  const page = await open('my-application-list/index')
  const card = () => top(page).locator('.kit-card', { hasText: '新年红灯笼工坊' }).first()
  await press(card().getByText('立即支付'))
  await pay(page, '取消支付')
  await press(card().getByText('立即支付'))
  await pay(page, '确认支付')
  await card().getByText('已报名').waitFor()
  await page.getByRole('button', { name: '再想想' }).tap()
  expect(unpaid.status).toBe(1)

  const cancelled = enter()
  await page.getByRole('tab', { name: '已报名' }).tap()
  await page.getByRole('tab', { name: '全部' }).tap()
  await refuseOnce(page, '**/cancel/*')
  const cancel = async () => {
    await press(card().getByText('取消报名'))
    await page.getByRole('button', { name: '是', exact: true }).tap()
  }
  await cancel()
  await confirm(page, '暂时不能办理')
  expect(cancelled.status).toBe(0)
  await cancel()
  await confirm(page, '本次活动报名取消成功')
  await card().getByText('已取消').waitFor()

  const late = enter()
  await page.getByRole('tab', { name: '已报名' }).tap()
  await page.getByRole('tab', { name: '全部' }).tap()
  await press(card().getByText('立即支付'))
  late.payUntil = '2026-01-01 00:00:00'
  const panel = top(page).getByRole('dialog', { name: '确认支付' })
  await panel.getByRole('button', { name: '确定' }).tap()
  await confirm(page, '该报名已取消')
  await panel.waitFor({ state: 'hidden' })
  await card().getByText('已取消').waitFor()
  expect(Number(places())).toBe(Number(before) - 2)
})

test('a sign-up that was paid on another phone leads to its ticket, and is not made again', async () => {
  for (const order of book().ordersOf(first())) if (order.activity.id === '409') order.status = 4
  const page = await open('detail/index?id=409')
  await tap(page, '立即报名')
  await tap(page, '确认报名')
  await top(page).getByRole('dialog', { name: '确认支付' }).waitFor()
  const [order] = book().ordersOf(first())
  book().bill(first(), order.id).paid()
  await page.reload()
  await confirm(page, '报名成功')
  await sees(page, '1张可用')
  expect(book().ordersOf(first())[0]).toBe(order)
})

test('when the time to pay has run out, the same form signs up anew', async () => {
  const page = await open('detail/index?id=411', 'second')
  await tap(page, '立即报名')
  await chooseSlot(page, '14:00')
  await tap(page, '确认报名')
  const panel = top(page).getByRole('dialog', { name: '确认支付' })
  const payNow = panel.getByRole('button', { name: '确定' })
  await payNow.waitFor()
  const [late] = book().ordersOf(second())
  late.payUntil = '2026-01-01 00:00:00'
  await payNow.tap()
  await confirm(page, '该报名已取消')
  await panel.waitFor({ state: 'hidden' })

  await tap(page, '确认报名')
  await payNow.waitFor()
  const [next] = book().ordersOf(second())
  expect([late.status, next.status]).toEqual([4, 0])
})

test.each([
  [true, '已报名'],
  [false, '支付结果确认中'],
])('after a payment without a result the order decides (paid: %j)', async (isPaid, text) => {
  const activity = book().at('411')
  const { activityDate } = activity.sessions[0]
  /** The provider does not know yet, the store may. */
  const payInApp = () => {
    const [order] = book().ordersOf(second())
    if (isPaid) order.status = 1
    return { resultStatus: 8000 }
  }
  const page = await shop.open('/pages/memberactivity/detail/index?id=411', {
    signedIn: 'second',
    phone: { system: 'android', plugins: { Alipay: { pay: payInApp } } },
  })
  await tap(page, '立即报名')
  await sees(page, activityDate)
  await chooseSlot(page, '14:00')
  await tap(page, '确认报名')
  const panel = top(page).getByRole('dialog', { name: '确认支付' })
  await panel.getByText('支付宝支付').tap()
  await panel.getByRole('button', { name: '确定' }).tap()
  await confirm(page, '不要重复支付')
  await arrives(page, '/my-application-list/index')
  await top(page).locator('.kit-card').first().getByText(text).waitFor()
  expect(await top(page).getByText('立即支付').count()).toBe(0)
})

test('an invitation code has its own price, and one can go on without', async () => {
  const page = await open('detail/index?id=403')
  await tap(page, '立即报名')
  await page.getByPlaceholder('请输入活动邀请码').fill('WRONG')
  await tap(page, '确定')
  await page.locator('.van-toast', { hasText: '请输入正确邀请码！' }).waitFor()
  await page.getByPlaceholder('请输入活动邀请码').fill('')
  await compose(page, 'VIP2026')
  await page.keyboard.press('Enter')
  await sees(page, '付费报名 | 69元')
  await tap(page, '返回')
  await tap(page, '立即报名')
  // The code is still being checked: its late response must not open the form again.
  const release = await hold(page, /getInviteCode/)
  await tap(page, '确定')
  await tap(page, '我没有邀请码')
  await sees(page, '付费报名 | 99元')
  const checked = page.waitForResponse(/getInviteCode/)
  release()
  await checked
  await tap(page, '返回')
  await arrives(page, '/detail/index?id=403')
})

test('tickets are returned one after another, and a refusal changes nothing', async () => {
  const activity = book().at('409')
  const order = book().enter(first(), activity, {
    session: activity.sessions[0],
    people: 3,
    fields: { status: 1 },
  })
  const page = await open(`application-detail/index?id=${order.id}`)
  const sent = watchBodies(page, '/refund')
  await tap(page, '申请退款')
  await sees(page, '￥119.70')
  await tap(page, '减少数量')
  await tap(page, '减少数量')
  await sees(page, '￥39.90')
  await refuseOnce(page, '**/memberactivityorder/refund')
  await tap(page, '提交')
  await confirm(page, '确认提交退款申请吗？')
  await confirm(page, '暂时不能办理')
  await sees(page, '￥39.90')
  await tap(page, '提交')
  await confirm(page, '确认提交退款申请吗？')
  await sees(page, '门票信息（2张可用）')

  await tap(page, '申请退款')
  await sees(page, '￥79.80')
  // The response gets lost, but the tickets say that it was done.
  await loseResponse(page, '**/memberactivityorder/refund')
  await tap(page, '提交')
  await confirm(page, '确认提交退款申请吗？')
  await sees(page, '门票信息（0张可用）')
  await sees(page, '￥119.7')
  expect(await top(page).getByRole('button', { name: '申请退款' }).count()).toBe(0)
  expect(sent).toMatchObject([{ refundQuantity: 1 }, { refundQuantity: 1 }, { refundQuantity: 2 }])
})

test('a sign-up or refund without a response is found again after a new sign-in', async () => {
  const id = '401'
  /** What a step reads beforehand still passes. */
  async function expireAfterwards(page: Page, url: RegExp) {
    const pass = (route: Route) => route.fallback().then(() => expireNext(page, url))
    await page.route(url, pass, { times: 1 })
  }
  const page = await open(`detail/index?id=${id}`, 'second')
  const [signUps, refunds] = [watchBodies(page, '/signUp'), watchBodies(page, '/refund')]
  shop.store.state.points.add(second(), 500, '测试')
  await tap(page, '立即报名')
  await top(page).getByText('选择日期：').tap()
  await chooseDay(page, book().at(id).sessions[0].activityDate)
  await chooseSlot(page, '10:00')
  await tap(page, '增加数量')
  await loseResponse(page, '**/signUp')
  await expireAfterwards(page, /memberactivityinfo\/401/)
  await tap(page, '确认报名')
  await confirm(page, '接口请求出错')
  await signInAsSecond(page)
  await pay(page, '确认支付')
  await confirm(page, '支付成功')
  expect(signUps).toHaveLength(1)

  await tap(page, '申请退款')
  await tap(page, '减少数量')
  await loseResponse(page, '**/memberactivityorder/refund')
  await expireAfterwards(page, /memberactivityorder\/\d/)
  await tap(page, '提交')
  await confirm(page, '确认提交退款申请吗？')
  await confirm(page, '接口请求出错')
  await signInAsSecond(page)
  await arrives(page, '/my-application-list/index')
  expect(refunds).toHaveLength(1)
  expect(book().ordersOf(second())[0].usableNum).toBe(1)
})

test('an attended activity is appraised once, and everybody reads it', async () => {
  const page = await open('my-application-list/index')
  const sent = watchBodies(page, '/memberactivityappraises')
  await tap(page, '去评价')
  await tap(page, '确认并提交')
  await page.locator('.van-toast', { hasText: '请给活动打分' }).waitFor()
  await top(page).getByRole('button', { name: '5 分' }).tap()
  await page.getByPlaceholder('说说您的活动使用心得吧').fill('桂花很香')
  await refuseOnce(page, '**/memberactivityappraises')
  await tap(page, '确认并提交')
  await confirm(page, '确认提交评价吗？')
  await confirm(page, '暂时不能办理')
  await tap(page, '确认并提交')
  await confirm(page, '确认提交评价吗？')
  await top(page).locator('.kit-card', { hasText: '秋日茶席' }).getByText('我的评价').tap()
  await sees(page, '桂花很香')
  expect(sent[1]).toEqual({ activityId: '431', goodsScore: 5, content: '桂花很香', picUrls: [] })

  const everyone = await open('appraises/list/index?activityId=431&type=1', 'second')
  await sees(everyone, '桂花很香')
})

test('the code of a poster opens the activity, and its id stays in its place', async () => {
  const page = await open(`detail/index?scene=${encodeURIComponent('id%3D403%26src%3Dposter')}`)
  await sees(page, '新年插花沙龙')
  const asked: string[] = []
  const strange = await shop.open(
    `/pages/memberactivity/detail/index?id=${encodeURIComponent('../userinfo')}`,
    {
      signedIn: true,
      before: (fresh) => fresh.on('request', (request) => asked.push(new URL(request.url()).pathname)),
    },
  )
  await strange.getByText('活动不存在').first().waitFor()
  expect(asked).toContain('/mallapi/memberactivityinfo/..%2Fuserinfo')
})

test("a long press on the chat group's code offers to save it: a phone can't scan its own screen", async () => {
  const page = await shop.open('/pages/memberactivity/detail/index?id=401', {
    signedIn: true,
    phone: 'android',
  })
  const code = top(page).getByLabel('查看群二维码')
  await code.locator('img').dispatchEvent('contextmenu')
  await page.getByText('保存图片').waitFor()
  await nativeSide(page).pressBack()
  await page.getByText('保存图片').waitFor({ state: 'hidden' })

  await code.tap()
  await page.getByRole('dialog', { name: '图片预览' }).locator('img').dispatchEvent('contextmenu')
  await page.getByText('保存图片').waitFor()
})

test('avatars take turns, and go on when their page is shown again', async () => {
  const page = await open('detail/index?id=405')
  const hidden = top(page).locator('.avatars img[style*="scale(0)"]')
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  await top(page).locator('#goAppraises').tap()
  await arrives(page, '/appraises/list/index')
  await tap(page, '返回')
  await arrives(page, '/detail/index?id=405')
  await hidden.waitFor({ state: 'attached' })
})

test('a sign-up that needs a new sign-in goes on as it was filled in', async () => {
  const page = await open('detail/index?id=403')
  await tap(page, '立即报名')
  await tap(page, '我没有邀请码')
  const [{ activityDate }] = book().at('403').sessions
  await top(page).getByText('选择日期：').tap()
  await chooseDay(page, activityDate)
  await chooseSlot(page, '14:00')
  await tap(page, '增加数量')
  await page.getByPlaceholder('备注').fill('带一位朋友')
  await expireNext(page, '**/signUp')
  await tap(page, '确认报名')
  await signIn(page)
  await sees(page, '14:00~16:00')
  await sees(page, '198元')
  expect(await page.getByPlaceholder('备注').inputValue()).toBe('带一位朋友')
})

test('a ticket goes to the number that the member has now, also from a form that was begun before', async () => {
  const page = await open('application/index?id=402')
  await page.getByPlaceholder('备注').fill('靠窗')
  await follow(page, '/pages/tab-personal/index')
  await sees(page, '我的订单')
  shop.store.state.members.changePhone(first(), '13900139001')
  await follow(page, '/pages/memberactivity/application/index?id=402')
  expect(await top(page).getByLabel('手机号码：').inputValue()).toBe('13900139001')
})

test('forms below each other stay with their own activity and their own order', async () => {
  const page = await open('detail/index?id=403')
  await tap(page, '立即报名')
  await page.getByPlaceholder('请输入活动邀请码').fill('VIP2026')
  await tap(page, '确定')
  await sees(page, '69元')
  await follow(page, '/pages/memberactivity/detail/index?id=404')
  await arrives(page, '?id=404')
  await tap(page, '立即报名')
  await sees(page, '300积分')
  await page.goBack()
  await arrives(page, '/detail/index?id=404')
  await page.goBack()
  await arrives(page, '/application/index?id=403')
  await page.reload()
  await sees(page, '69元')

  const [pottery, lanterns] = ['409', '411'].map((id) => {
    const activity = book().at(id)
    return book().enter(first(), activity, {
      session: activity.sessions[0],
      people: 1,
      fields: { id: `${id}0`, status: 1 },
    })
  })
  for (const { id, activity } of [pottery, lanterns]) {
    await follow(page, `/pages/memberactivity/application-detail/index?id=${id}`)
    await arrives(page, id)
    await tap(page, '申请退款')
    await arrives(page, '/refund/')
    await sees(page, activity.info.name!)
  }
  await page.goBack()
  await arrives(page, '/application-detail/')
  await page.goBack()
  await arrives(page, '/refund/')
  await page.reload()
  await sees(page, pottery.activity.info.name!)
})

test('an activity that the server begins late opens by itself', async () => {
  let isLate = true
  const page = await shop.open('/pages/memberactivity/detail/index?id=403', {
    signedIn: true,
    before: (phone) =>
      phone.route('**/memberactivityinfo/403*', async (route) => {
        const json = (await (await route.fetch()).json()) as { data: object }
        await route.fulfill({
          json: isLate ? { ...json, data: { ...json.data, apiStatus: 1, beginSecond: -1 } } : json,
        })
      }),
  })
  await sees(page, '未开始')
  isLate = false
  await top(page).getByText('未开始').waitFor({ state: 'hidden' })
})

test('nothing can be tapped before the activity is there', async () => {
  const page = await shop.open('/pages/memberactivity/list/index', { signedIn: true })
  const release = await hold(page, /memberactivityinfo\/401/)
  await top(page).locator('#goDetail').first().tap()
  await arrives(page, '/detail/index?id=401')
  expect(await top(page).locator('#signUp').count()).toBe(0)
  release()
  await top(page).locator('#signUp').waitFor()
})

const POOR_ORDER = { id: 1, status: '1', peopleNum: '2', memberActivityInfo: null }

test.each([
  ['list/index', '/memberactivityinfo/page', { records: [null, {}, { id: 2, apiStatus: '2' }] }, '未知状态'],
  ['detail/index?id=5', '/memberactivityinfo/5', {}, '未知状态'],
  ['application-detail/index?id=1', '/memberactivityorder/1', POOR_ORDER, '门票信息（2张可用）'],
  ['application-detail/index?id=1', '/memberactivityorder/1', null, '报名记录不存在'],
  ['my-application-list/index', '/memberactivityorder/page', { records: [POOR_ORDER] }, '报名人数：2人'],
  ['appraises/form/index?id=1', '/memberactivityorder/1', POOR_ORDER, '活动打分'],
  ['appraises/list/index?activityId=1&type=1', '/page', { records: [{ picUrls: null }] }, '匿名'],
  ['activityTimeList/index', '/page', null, '请先在活动日历里选择日期'],
  ['application/index', '/page', null, '请先选择要报名的活动'],
  ['refund/index', '/page', null, '请从报名详情申请退款'],
])('%s stands when %s sends %j', async (url, endpoint, data, text) => {
  const errors: Error[] = []
  const page = await shop.open(`/pages/memberactivity/${url}`, {
    signedIn: true,
    async before(fresh) {
      fresh.on('pageerror', (error) => errors.push(error))
      await fresh.route(
        (address) => address.pathname.endsWith(endpoint),
        (route) => route.fulfill({ json: { code: 0, data } }),
      )
    },
  })
  await sees(page, text)
  expect(errors).toEqual([])
})
