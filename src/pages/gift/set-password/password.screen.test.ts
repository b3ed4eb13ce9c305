import { expect, test } from 'vitest'
import { GIFT, giftUser, respond, watchSent } from '../../../../tests/gift'
import { dismiss } from '../../../../tests/phone'
import { useShop } from '../../../../tests/shop'

const shop = useShop()

const HOME = `${GIFT}gift-card/index`
const SETTINGS = `${GIFT}set-password/index`
const VERIFICATION = `${GIFT}set-password/code/index`
const KEY = 'paypaymentuserpassword'

type User = ReturnType<typeof giftUser>

async function verifyBySms(user: User) {
  await user.tap('获取验证码')
  await user.sees('秒后可重发')
  await user.types(shop.store.state.members.lastCode)
  await user.tap('验证')
}

async function enterTwice(user: User, password: string) {
  await user.sees('请设置您的支付密码')
  await user.types(password)
  await user.sees('请再输入一次')
  await user.types(password)
}

test('a first password is set by SMS code, and is in no URL or storage on the way', async () => {
  const user = giftUser(await shop.open(HOME, { signedIn: 'second' }))
  const sent = watchSent(user.page, `/${KEY}`)
  await expect.poll(() => user.stored(KEY)).toMatchObject({ isActive: '0' })
  await user.tap('礼品卡付款')
  await user.tap('设置支付密码')
  await verifyBySms(user)
  await user.sees('请设置您的支付密码')
  await user.types('135790')
  await user.isAt(`${GIFT}set-password/confirm-password/index`)
  expect(await user.page.evaluate(() => JSON.stringify(localStorage))).not.toContain('135790')
  await user.types('135791')
  await user.sees('密码不一致')
  await user.types('135790')
  await user.isTold('密码设置成功')
  await user.isAt(`${SETTINGS}?success=1`)
  expect(sent.filter(({ method }) => method !== 'GET')).toEqual([
    { method: 'POST', body: { password: '135790' } },
  ])

  await user.top.getByLabel('返回').tap()
  await user.isAt(HOME)
  await user.follows(`${GIFT}set-password/password/index`)
  await user.isAt(VERIFICATION)
})

test('a first password whose response was lost is set, and the gate leads to it', async () => {
  const { payPasswords, members } = shop.store.state
  payPasswords.of(members.second).password = ''
  const user = giftUser(await shop.open(`${GIFT}my-gift-card/index`, { signedIn: 'second' }))
  await user.top.getByLabel('用这张卡付款').first().tap()
  await user.tap('设置支付密码')
  await verifyBySms(user)
  await user.sees('请设置您的支付密码')
  await user.types('135790')
  await user.sees('请再输入一次')
  shop.store.setLine(({ method, path }) => {
    if (path.endsWith('/passwordCheck')) return { fault: 'failed' }
    return method === 'POST' && path.endsWith(`/${KEY}`) ? { fault: 'lost' } : {}
  })
  const check = user.page.waitForResponse('**/passwordCheck')
  await user.types('135790')
  await check
  await dismiss(user.page)
  // The server can be asked again, and has this password.
  shop.store.setLine()
  await user.types('135790')
  await user.isAt(`${SETTINGS}?success=1`)

  // The stored settings may be outdated.
  await user.page.evaluate((key) => localStorage.setItem(`shop.${key}`, '{"isActive":"0"}'), KEY)
  await user.follows(`${GIFT}payment-code/index`)
  await user.types('135790')
  await user.top.getByAltText('条形码').waitFor()
})

test('a change and a reset end on the page that opened them, also on a full stack', async () => {
  const { payPasswords, members } = shop.store.state
  const user = giftUser(await shop.open(HOME, { signedIn: true }))
  await user.sees('绑定新卡')
  for (let depth = 2; depth <= 8; depth++) {
    await user.follows(`${GIFT}help/index?n=${depth}`)
    await expect.poll(() => user.page.locator('.page-view').count()).toBe(depth)
  }
  await user.follows(SETTINGS)

  await user.tap('修改密码')
  await user.types('000000')
  await user.tap('确认')
  await dismiss(user.page)
  await user.types('202612')
  await user.tap('确认')
  await enterTwice(user, '246802')
  await user.isAt(SETTINGS)
  expect(payPasswords.of(members.first).password).toBe('246802')

  await user.tap('忘记密码')
  await verifyBySms(user)
  shop.store.setLine(({ method }) => (method === 'PUT' ? { fault: 'lost' } : {}))
  await enterTwice(user, '202612')
  await user.isAt(SETTINGS)
  shop.store.setLine()
  expect(payPasswords.of(members.first).password).toBe('202612')
})

test('without a proof there is no new password', async () => {
  const url = `${GIFT}set-password/confirm-password/index?password=111111`
  const user = giftUser(await shop.open(url, { signedIn: true }))
  await user.isAt(VERIFICATION)
  await user.sees('138****8000')

  await respond(user.page, `/${KEY}/check`, { code: 90001, msg: '验证过于频繁' })
  await user.types('123456')
  await user.tap('验证')
  await user.isTold('验证过于频繁')
  await user.isAt(VERIFICATION)
})

test('the switch shows only what the server has confirmed, and checkout learns of it', async () => {
  const user = giftUser(await shop.open(SETTINGS, { signedIn: true }))
  // Also while a sheet hides it from screen readers.
  const toggle = user.top.getByRole('switch', { includeHidden: true })
  const isOn = () => toggle.getAttribute('aria-checked')
  await user.sees('消费金额200元内')
  await toggle.tap()
  await user.types('000000')
  await user.isTold('支付密码错误')
  await dismiss(user.page)
  expect(await isOn()).toBe('true')

  await respond(user.page, `/${KEY}`, { code: 1, msg: '繁忙' })
  await user.types('202612')
  await user.isTold('已关闭免密支付')
  await user.isTold('繁忙')
  expect(await isOn()).toBe('false')
  expect(await user.stored(KEY)).toMatchObject({ isPasswordless: '0' })

  await dismiss(user.page)
  await toggle.tap()
  await user.sees('开启免密支付')
  await user.types('202612')
  await user.isTold('已开启免密支付')
  expect(await isOn()).toBe('true')
  expect(await user.stored(KEY)).toMatchObject({ isPasswordless: '1' })
})

test('a password that was reset from checkout pays there', async () => {
  const { carts, giftCards, members } = shop.store.state
  const line = carts.add(members.first, '501401', 3)
  const balance = giftCards.balance(members.first)
  const handOver = JSON.stringify({ source: 1, shoppingCarItemIds: [line.id], goodsIds: ['5014'] })
  const user = giftUser(
    await shop.open('/pages/order/order-confirm/index', {
      signedIn: true,
      before: (page) =>
        page.addInitScript((text) => localStorage.setItem('shop.param-orderConfirm', text), handOver),
    }),
  )
  await user.top.getByText('红包礼品卡').tap()
  await user.top.getByText('最高使用').tap()
  await user.tap('确定')
  await user.tap('提交订单')
  await user.tap('忘记密码')
  await verifyBySms(user)
  await enterTwice(user, '975310')
  await user.sees('输入礼品卡支付密码')
  await user.types('975310')
  await expect.poll(() => giftCards.balance(members.first)).toBeLessThan(balance)
})

test('a password that is chosen while an earlier one is still being looked for counts', async () => {
  const { payPasswords, members } = shop.store.state
  payPasswords.of(members.second).password = ''
  const user = giftUser(await shop.open(`${GIFT}my-gift-card/index`, { signedIn: 'second' }))
  await user.top.getByLabel('用这张卡付款').first().tap()
  await user.tap('设置支付密码')
  await verifyBySms(user)
  shop.store.setLine(({ method, path }) =>
    method === 'POST' && path.endsWith(`/${KEY}`) ? { fault: 'failed' } : {},
  )
  await enterTwice(user, '135790')
  await dismiss(user.page)
  shop.store.setLine()
  await user.top.getByLabel('返回').tap()
  await enterTwice(user, '246802')
  await user.isAt(`${SETTINGS}?success=1`)
  expect(payPasswords.of(members.second).password).toBe('246802')
})
