import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { nativeSide } from '../../../tests/native'
import { at } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import { choose, confirm, fill, loseResponse, signIn, watchBodies } from '../../../tests/steps'

const shop = useShop()

const LIST = '/pages/user/user-address/list/index'
const loginFor = (page: string) => `/pages/login/index?reUrl=${encodeURIComponent(page)}`

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const agree = (page: Page) => page.getByRole('checkbox').tap()

/** Opens the form for another number than the phone's own. */
async function typeNumber(page: Page, phone: string) {
  await agree(page)
  await button(page, '一键登录').tap()
  await page.getByText('其他号码登录/注册').tap()
  await page.getByPlaceholder('请输入手机号').fill(phone)
}

/** Has a code sent, and types it. */
async function typeCode(page: Page) {
  await button(page, '发送验证码').tap()
  // The toast may still be that of an earlier code; the count-down is this one's.
  await page.getByText('秒后可重发').waitFor()
  await page.getByText('验证码发送成功').waitFor()
  await fill(page, '请输入验证码', shop.store.state.members.lastCode)
}

test.each([
  ['gift', '/pages/gift/give/receive/index?id=1790000000000000005&sharer_user_code=QH1008'],
  ['home tab', '/pages/home/index?id=1&sharer_user_code=QH1008'],
])('a friend whose %s brings a new customer is credited, also after a reload', async (_what, link) => {
  const page = await shop.open(loginFor(link))
  const signIns = watchBodies(page, '/userinfo/login')
  await signIn(page)
  await expect.poll(() => at(page)).toBe(link)
  expect(signIns).toMatchObject([{ sharerUserCode: 'QH1008' }])
})

test('a new customer who registers by password gets back to the gift that has brought them', async () => {
  const gift = '/pages/gift/give/receive/index?id=1790000000000000005'
  const page = await shop.open(loginFor(gift))
  await page.getByRole('tab', { name: '账号登录' }).tap()
  await button(page, '忘记密码').tap()
  await button(page, '返回').tap()
  await expect.poll(() => at(page)).toBe(loginFor(gift))
  await button(page, '立即注册').tap()
  await fill(page, '请输入手机号', '13700000010')
  await typeCode(page)
  await fill(page, '请输入密码', 'new')
  await button(page, '立即注册').tap()
  await confirm(page, '恭喜您注册成功')
  await signIn(page, '13700000010', 'new')
  await expect.poll(() => at(page)).toBe(gift)
})

test('a friend whose bargain brings a new customer is credited, also after a reload', async () => {
  const bargain = '/pages/bargain/bargain-detail/index?bargainUserId=640011'
  const page = await shop.open(loginFor(bargain))
  const signIns = watchBodies(page, '/phone/login')
  await typeNumber(page, '13700137001')
  await typeCode(page)
  await button(page, '立即登录').tap()
  await expect.poll(() => at(page)).toBe(bargain)
  expect(signIns).toMatchObject([{ channelId: 'bargainUserId:640011' }])
})

test("a guest signs in with the phone's own number, and comes back to the page before", async () => {
  const page = await shop.open(LIST)
  await expect.poll(() => at(page)).toContain('/pages/login/index')
  await button(page, '一键登录').tap()
  await page.getByText('请先勾选用户协议').waitFor()
  await agree(page)
  await button(page, '一键登录').tap()

  await page.getByText('演示：取号失败').tap()
  await page.getByText('取号失败，请稍后再试').waitFor()
  await page.getByText('本机号码一键登录').waitFor({ state: 'detached' })

  await button(page, '一键登录').tap()
  await page.getByText('本机号码一键登录').tap()
  await page.getByText('无收货地址，请添加').waitFor()
  expect(at(page)).toBe(LIST)
})

test("on a phone the store's refusal closes the carrier's view, and the next tap signs in", async () => {
  const Univerify = {
    preLogin: () => ({}),
    login: () => ({ authResult: { openid: 'a', access_token: '13900001111' } }),
    closeAuthView: () => ({}),
  }
  const page = await shop.open('/pages/login/index', { phone: { system: 'android', plugins: { Univerify } } })
  const refusal = { json: { code: 1, msg: '系统繁忙' } }
  await page.route('**/phone/autologin', (call) => call.fulfill(refusal), { times: 1 })
  await agree(page)
  await button(page, '一键登录').tap()
  await page.getByText(refusal.json.msg).waitFor()
  expect(nativeSide(page).calls('Univerify', 'closeAuthView')).toHaveLength(1)
  await button(page, '确定').tap()
  await button(page, '一键登录').tap()
  await expect.poll(() => at(page), { timeout: 10_000 }).toBe('/pages/home/index')
})

test('the carrier keeps nobody who turns to something else', async () => {
  const never = new Promise(() => {})
  let checked: unknown = never
  const Univerify = { preLogin: () => checked, login: () => never, closeAuthView: () => ({}) }
  const page = await shop.open('/pages/login/index', { phone: { system: 'android', plugins: { Univerify } } })
  const phone = nativeSide(page)
  const loading = page.locator('.van-toast--loading').filter({ visible: true })
  await agree(page)
  await button(page, '一键登录').tap()
  await loading.waitFor()
  await page.getByRole('tab', { name: '账号登录' }).tap()
  await loading.waitFor({ state: 'hidden' })

  checked = {}
  await page.getByRole('tab', { name: '快速登录' }).tap()
  await agree(page)
  await button(page, '一键登录').tap()
  await expect.poll(() => phone.calls('Univerify', 'login').length).toBe(1)
  const closed = phone.calls('Univerify', 'closeAuthView').length
  await phone.openLink('yuexuan://pages/home/index')
  await expect.poll(() => phone.calls('Univerify', 'closeAuthView').length).toBeGreaterThan(closed)
})

test('a small phone shows the agreement below each form', async () => {
  const page = await shop.open('/pages/login/index', { width: 360, phone: 'android' })
  await page.setViewportSize({ width: 360, height: 568 })
  for (const [tab, field] of [
    ['快速登录', '请输入验证码'],
    ['账号登录', '请输入密码'],
  ]) {
    await page.getByRole('tab', { name: tab }).tap()
    await page.getByPlaceholder(field).waitFor()
    const { y, height } = (await page.getByRole('checkbox').boundingBox())!
    expect(y + height).toBeLessThan(568)
  }
})

test('a toast lets the tap through to the button that it covers', async () => {
  const page = await shop.open(loginFor(LIST))
  await button(page, '一键登录').tap()
  await page.getByText('请先勾选用户协议').waitFor()
  const covers = await page.locator('.van-toast').evaluate((toast) => {
    const { x, y, width, height } = toast.getBoundingClientRect()
    return toast.contains(document.elementFromPoint(x + width / 2, y + height / 2))
  })
  expect(covers).toBe(false)
})

test('a wrong code keeps the form; the right one signs in, once for two taps', async () => {
  const page = await shop.open(loginFor(LIST))
  await typeNumber(page, '13700000001')
  await page.getByPlaceholder('请输入验证码').fill('0000')
  await button(page, '立即登录').tap()
  await page.getByText('验证码错误').waitFor()
  await button(page, '确定').tap()
  expect(await page.getByPlaceholder('请输入手机号').inputValue()).toBe('13700000001')

  await typeCode(page)
  let calls = 0
  page.on('request', (request) => request.url().endsWith('/phone/login') && calls++)
  await button(page, '立即登录').evaluate((element: HTMLElement) => {
    element.click()
    element.click()
  })
  await page.getByText('无收货地址，请添加').waitFor()
  expect(calls).toBe(1)
})

test('an account is made, gets a new password and is cancelled', async () => {
  const page = await shop.open('/pages/login/index')
  const phone = '13700000002'

  for (const [way, purpose, password] of [
    ['立即注册', '注册', 'first'],
    ['忘记密码', '重置', 'second'],
  ]) {
    await page.getByRole('tab', { name: '账号登录' }).tap()
    await button(page, way).tap()
    await fill(page, '请输入手机号', phone)
    await fill(page, '请输入密码', password)
    await typeCode(page)
    await button(page, `立即${purpose}`).tap()
    await page.getByText(`恭喜您${purpose}成功`).waitFor()
    await button(page, '取消').tap()
    await expect.poll(() => at(page)).toBe('/pages/login/index?isPowerBank=false')
  }
  await signIn(page, phone, 'first')
  await page.getByText('手机号或密码错误').waitFor()
  await button(page, '确定').tap()
  await page.getByPlaceholder('请输入密码').fill('second')
  await button(page, '立即登录').tap()
  await expect.poll(() => at(page)).toBe('/pages/home/index')

  await page.goto(`${new URL(page.url()).origin}/#/pages/login/logout`)
  await typeCode(page)
  await button(page, '确认注销').tap()
  await button(page, '确定').tap()
  await page.getByText('账号注销成功').waitFor()
  const kept = await page.evaluate(() => [
    localStorage.getItem('shop.third_session'),
    localStorage.getItem('shop.user_info'),
  ])
  expect(kept).toEqual([null, JSON.stringify('{"id":null}')])
  await button(page, '确定').tap()
  await page.getByText('青禾百货').waitFor()
  expect(shop.store.state.members.ofPhone(phone)).toBeUndefined()
})

test('an account is cancelled, although its sign-in runs out before the response', async () => {
  const released: (() => void)[] = []
  const inTurn = () => new Promise<void>((resolve) => released.push(resolve))
  const page = await shop.open('/pages/login/logout', {
    signedIn: 'third',
    before: (phone) =>
      phone.route('**/shoppingcart/count', async (route) => {
        await inTurn()
        await route.fulfill({ json: { code: 60001 } })
      }),
  })
  await typeCode(page)
  await page.route('**/accountCancel', async (route) => {
    const response = await route.fetch()
    await inTurn()
    await route.fulfill({ response })
  })
  await button(page, '确认注销').tap()
  await button(page, '确定').tap()
  await expect.poll(() => released.length).toBe(2)
  released[0]()
  await expect.poll(() => at(page)).toContain('/pages/login/index')
  released[1]()
  await page.getByText('账号注销成功').waitFor()
  expect(await page.evaluate(() => localStorage.getItem('shop.expired_user_id'))).toBeNull()
})

test.each([
  ['/pages/login/logout', 'accountCancel', '确认注销'],
  ['/pages/login/register?type=reset', 'register', '立即重置'],
])('%s shows a refusal that resolves, and changes nothing', async (url, path, action) => {
  const page = await shop.open(url, { signedIn: true })
  await page.route(`**/userinfo/${path}`, (route) =>
    route.fulfill({ json: { code: 90002, msg: '暂不能办理' } }),
  )
  await page.getByPlaceholder('请输入验证码').fill('1234')
  if (path === 'register') {
    await page.getByPlaceholder('请输入手机号').fill('13800138000')
    await page.getByPlaceholder('请输入密码').fill('new')
  }
  await button(page, action).tap()
  if (path === 'accountCancel') await button(page, '确定').tap()

  await page.getByText('暂不能办理').waitFor()
  await button(page, '确定').tap()
  await page.locator('#pages [aria-busy=true]').waitFor({ state: 'detached' })
  expect(await page.getByText('成功').count()).toBe(0)
  expect(await page.evaluate(() => localStorage.getItem('shop.third_session'))).toBeTruthy()
})

test('a sign-in that runs out after a failed cancellation is no cancelled account', async () => {
  const page = await shop.open('/pages/login/logout', { signedIn: 'second' })
  await page.route('**/accountCancel', (route) => route.abort(), { times: 1 })
  await page.getByPlaceholder('请输入验证码').fill('1234')
  await button(page, '确认注销').tap()
  await button(page, '确定').tap()
  await confirm(page, '网络连接失败')
  await page.locator('#pages [aria-busy=true]').waitFor({ state: 'detached' })
  await page.route(/mallapi\/userinfo/, (route) => route.fulfill({ json: { code: 60001 } }))
  await button(page, '确认注销').tap()
  await button(page, '确定').tap()
  await expect.poll(() => at(page)).toContain('/pages/login/index')
  expect(await page.getByText('账号注销成功').count()).toBe(0)
})

test('a sign-in that has run out proves no cancelled account: signing in shows it', async () => {
  const page = await shop.open('/pages/login/logout', { signedIn: 'second' })
  await page.getByPlaceholder('请输入验证码').fill('1234')
  await page.route('**/accountCancel', (route) => route.abort())
  await page.route(/mallapi\/userinfo$/, (route) => route.fulfill({ json: { code: 60001 } }))
  await button(page, '确认注销').tap()
  await button(page, '确定').tap()
  await confirm(page, '账号可能已注销，重新登录即可确认')
  await expect.poll(() => at(page)).toContain('/pages/login/index')
})

test('an account whose registration got no response is offered for signing in', async () => {
  const page = await shop.open('/pages/login/register')
  await page.getByPlaceholder('请输入手机号').fill('13700000009')
  await typeCode(page)
  await page.getByPlaceholder('请输入密码').fill('new')
  await loseResponse(page, '**/userinfo/register')
  await button(page, '立即注册').tap()
  await confirm(page, '接口请求出错')
  await choose(page, '账号可能已注册', '留在此页')
  // The code is used up by now.
  await button(page, '立即注册').tap()
  await confirm(page, '验证码')
  await choose(page, '账号可能已注册', '立即登录')
  await expect.poll(() => at(page)).toContain('/pages/login/index')
})

test('a campaign leads a new customer to the address form, and a known one home', async () => {
  const visit = async (phone: string) => {
    const page = await shop.open('/pages/redirect/index?nGo=2')
    await typeNumber(page, phone)
    await typeCode(page)
    await button(page, '立即登录').tap()
    await expect.poll(() => at(page)).not.toContain('login')
    return at(page)
  }
  expect(await visit('13700000003')).toBe('/pages/user/user-address/form/index?nGo=2')
  expect(await visit('13700000003')).toBe('/pages/home/index')
})

test('a known customer who signs in by code gets back to the address that they edit', async () => {
  const FORM = '/pages/user/user-address/form/index?address=new'
  const page = await shop.open(loginFor(FORM))
  await typeNumber(page, '13800138000')
  await typeCode(page)
  await button(page, '立即登录').tap()
  await expect.poll(() => at(page)).toBe(FORM)
})

test('the business circle asks a guest to sign in, and then leads to the shop', async () => {
  const page = await shop.open('/pages/business-circle/index')
  await button(page, '一键登录').waitFor()
  expect(at(page)).toContain('fromChannel=SMART')
  await page.goBack()
  await page.getByText('青禾百货').waitFor()

  const signedIn = await shop.open('/pages/business-circle/index', { signedIn: true })
  await signedIn.getByText('青禾百货').waitFor()
})

test('the page opened from the power-bank rental wears its look', async () => {
  const page = await shop.open('/pages/login/index?isPowerBank=true')
  await page.getByRole('tab', { name: '账号登录' }).tap()
  await page.getByText('青禾充电隶属澄枫商业集团旗下，请安心使用。').waitFor()
  await button(page, '注册').tap()
  await fill(page, '请输入密码', 'one')
  await fill(page, '请输入确认密码', 'two')
  await button(page, '立即注册').tap()
  await page.getByText('新密码与确认密码不一致').waitFor()
})

test('a window of another width opens the page anew, with its whole query', async () => {
  const page = await shop.open('/pages/micro-page/index?id=2003&name=a%26b')
  await page.getByText('开年动起来').waitFor()
  for (const width of [420, 500, 768]) await page.setViewportSize({ width, height: 844 })
  await expect.poll(() => at(page)).toBe('/pages/micro-page/index?id=2003&name=a%26b')
  await page.getByText('开年动起来').waitFor()
})
