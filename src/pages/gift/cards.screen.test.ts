import { expect, test } from 'vitest'
import { storeTime } from '@/utils/date'
import { GIFT, giftUser, respond } from '../../../tests/gift'
import { nativeSide } from '../../../tests/native'
import { at, dismiss, scrollTo, watchQueries } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import { choose, confirm, hold, loseResponse, REFUSED, refuseOnce, signIn } from '../../../tests/steps'

const shop = useShop()

const HOME = `${GIFT}gift-card/index`
const MY_CARDS = `${GIFT}my-gift-card/index`
const GATE = `${GIFT}payment-code/index`
const CODE = `${GIFT}payment-code/gift-payment-code/index`
const SHOP = '/pages/shop/shop-detail/index'
const ACTIVATION = '/cfshop-h5/ma/giftCardActivation'

type User = ReturnType<typeof giftUser>

async function charge({ page }: User, amount: number) {
  const { notices, members } = shop.store.state
  await expect.poll(() => notices.isListening(members.first)).toBe(true)
  await page.request.get(new URL(`/mallapi/demo/till?amount=${amount}`, page.url()).href)
}

async function scan(user: User, button: string, text: string) {
  await user.tap(button)
  await user.page.getByPlaceholder('输入条形码或链接').fill(text)
  await user.page.getByRole('button', { name: '查询' }).tap()
}

test('the home filters and pages the cards on sale, and fills its cart', async () => {
  const holdsNothing = (page: User['page']) => respond(page, '/giftCard/list', { code: 0, data: null })
  const user = giftUser(await shop.open(HOME, { signedIn: true, before: holdsNothing }))
  await user.sees('￥0.00')
  await user.sees('相当于 ￥88.8')
  await user.sees('心意卡 实体卡')
  const queries = watchQueries(user.page, '/giftCard/suggest')
  await scrollTo(user.page, 9999)
  await user.sees('没有更多了')
  expect((await user.top.locator('.filter-bar').boundingBox())!.y).toBeLessThan(60)

  await user.tap('价格')
  await user.tap('全分类')
  await user.tap('电子卡')
  await expect
    .poll(() => queries.at(-1))
    .toEqual({ current: '1', size: '10', type: '2', columns: 'price_down', sortType: '1' })
  await user.top
    .locator('.goods')
    .getByRole('button', { name: /购物车/ })
    .first()
    .tap()
  await user.top.locator('.suspension-cart.shake').getByText(/\d/).waitFor()

  await user.tap('红包')
  await user.sees('红包当钱花')
})

test('the personal tab leads to the home, and its help to both documents', async () => {
  const user = giftUser(await shop.open('/pages/tab-personal/index', { signedIn: true }))
  await user.top.locator('#goGiftCard').tap()
  await user.tap('帮助')
  await user.tap('《澄枫购物卡管理规定》')
  await user.sees('一、实名登记')
  await user.top.getByLabel('返回').tap()
  await user.top.getByText('购卡章程》').tap()
  await user.sees('第十七条')
})

test('one card pays twice at the till, and the bills show it', async () => {
  const { giftCards, members } = shop.store.state
  const [card] = giftCards.usable(members.first)
  const user = giftUser(await shop.open(MY_CARDS, { signedIn: true }))
  await user.top.getByLabel('用这张卡付款').first().tap()
  await user.types('000000')
  await dismiss(user.page)
  await user.types('202612')
  await user.sees(card.cardNo)
  const firstCode = await user.top.getByAltText('二维码').getAttribute('src')

  await charge(user, 36.8)
  await user.sees('36.80')
  await charge(user, 12)
  await user.sees('12.00')
  await user.tap('完成')
  await user.sees(card.balance.toFixed(2))
  expect(await user.top.getByAltText('二维码').getAttribute('src')).not.toBe(firstCode)
  expect(await user.stored('giftPayNotifyContent')).toBeNull()

  // As after an expired sign-in, the page comes back by its URL.
  const codes = watchQueries(user.page, '/giftCard/rcode')
  const release = await hold(user.page, '**/giftCard/rcode?*')
  await user.page.reload()
  await user.types('202612')
  // On a slow line, a tap doesn't begin the wait anew.
  await user.tap('刷新二维码')
  release()
  await user.sees(card.cardNo)
  await user.top.getByAltText('二维码').waitFor()
  expect(codes).toHaveLength(1)

  await respond(user.page, '/giftCard/rcode', { code: 90001, msg: '请稍后再试' })
  await user.tap('刷新二维码')
  await dismiss(user.page)
  expect(await user.top.getByAltText(/二维码|条形码/).count()).toBe(0)
  // The till had read the code before.
  await charge(user, 7.5)
  await user.sees('7.50')
  await user.tap('完成')
  await dismiss(user.page)
  await charge(user, 5.2)
  await user.sees('5.20')

  const queries = watchQueries(user.page, '/giftCard/bill')
  await user.follows(`${GIFT}bill-list/index`)
  await user.top.getByLabel('账单详情').first().tap()
  await user.sees(card.cardNo)
  await scrollTo(user.page, 9999)
  await user.sees('没有更多了')
  await user.tap('线上消费')
  await user.top.locator('.month').tap()
  await user.tap(`${storeTime().year() - 1}年`)
  await user.tap('确认')
  await user.sees('本月暂无账单')
  expect(queries.map(({ pageNo, channel }) => [pageNo, channel])).toEqual([
    ['1', undefined],
    ['2', undefined],
    ['1', '0'],
    ['1', '0'],
  ])
})

test('a link shows neither a pay code nor a payment', async () => {
  let codes: unknown[] = []
  const before = (page: User['page']) => (codes = watchQueries(page, '/giftCard/rcode'))
  const user = giftUser(await shop.open(CODE, { signedIn: true, before }))
  await user.isAt(GATE)
  expect(codes).toEqual([])
  await user.follows(`${GIFT}success/index`)
  await user.sees('暂未收到支付结果')
  expect(await user.top.getByText('支付成功').count()).toBe(0)
})

test('on Android the code page is secure until it closes, and warns of a screenshot', async () => {
  const plugins = { PrivacyScreen: { enable: () => ({}), disable: () => ({}) } }
  const user = giftUser(await shop.open(MY_CARDS, { signedIn: true, phone: { system: 'android', plugins } }))
  const phone = nativeSide(user.page)
  await user.tap('去支付')
  await user.types('202612')
  await user.top.getByAltText('条形码').waitFor()
  await phone.emit('PrivacyScreen', 'screenshotTaken')
  await user.tap('知道了')
  expect(phone.calls('PrivacyScreen', 'enable')).toHaveLength(1)
  expect(phone.calls('PrivacyScreen', 'disable')).toHaveLength(0)
  await phone.pressBack()
  await user.isAt(MY_CARDS)
  await expect.poll(() => phone.calls('PrivacyScreen', 'disable')).toHaveLength(1)
})

test('my cards page on, and so do the records of one card', async () => {
  const user = giftUser(await shop.open(MY_CARDS, { signedIn: true }))
  await user.page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await user.top.locator('.held', { hasText: '1000.00' }).getByText('消费记录').tap()
  await user.top.locator('[data-name=复制订单号]').nth(9).tap()
  await user.isTold('复制成功')
  expect(await user.page.evaluate(() => navigator.clipboard.readText())).toMatch(/^70002026/)
  await user.top.locator('.record').nth(10).waitFor()
  await user.top.getByLabel('关闭').tap()

  await scrollTo(user.page, 9999)
  await user.top.locator('.held').nth(10).waitFor()
  await respond(user.page, '/paypaymentuserpassword', { code: 0, data: { isActive: '1' } })
  await user.tap('购买新卡')
  await user.isTold('礼品卡店铺不存在！')
})

test('scanned cards are bound once, and only code 0 says so', async () => {
  const user = giftUser(await shop.open(HOME, { signedIn: true }))
  const close = () => user.top.locator('[data-name=关闭绑定结果]').tap()
  await scan(user, '绑定新卡', `https://qinghe.example${ACTIVATION}?id=660001&shopid=308`)
  await user.sees('绑定成功！')
  await close()

  const link = (id: number) => `${new URL(user.page.url()).origin}${ACTIVATION}?id=${id}`
  await scan(user, '继续绑卡', link(660001))
  await user.sees('该卡已被绑定')
  await user.tap('确定')
  await respond(user.page, '/giftCard/bind', { code: 90001, msg: '' }, { times: 1 })
  await scan(user, '继续绑卡', link(660002))
  await user.sees('绑定失败')
  await close()
  await scan(user, '继续绑卡', link(660002))
  await user.tap('查看我的礼品卡')
  await user.isAt(MY_CARDS)

  // Bound, but the response gets lost.
  await user.follows(`${GIFT}new-card/index`)
  await loseResponse(user.page, '**/giftCard/bind?*')
  await scan(user, '继续绑卡', link(660004))
  await confirm(user.page, '网络连接失败')
  await choose(user.page, '礼品卡可能已绑定', '去查看')
  await user.isAt(MY_CARDS)
})

test('a guest signs in, and the card of the link is bound', async () => {
  const bindPage = `${GIFT}new-card/index?id=660003&shopid=308`
  const user = giftUser(await shop.open(bindPage))
  await expect.poll(() => at(user.page)).toBe(`/pages/login/index?reUrl=${encodeURIComponent(bindPage)}`)
  await signIn(user.page)
  await user.sees('绑定成功！')
  await user.page.reload()
  await user.sees('绑定成功！')
  await user.tap('查看我的礼品卡')
  await user.isAt(`${SHOP}?id=308`)
  await user.sees('心意卡')
})

test('both ways to buy a card open the shop, also before the settings have come, or if they failed once', async () => {
  let release = () => {}
  const held = new Promise<void>((resolve) => (release = resolve))
  const before = (page: User['page']) =>
    page.route(
      (url) => url.pathname.endsWith('/paypaymentuserpassword'),
      (route) => held.then(() => route.continue()),
    )
  const user = giftUser(await shop.open(HOME, { signedIn: true, before }))
  await user.tap('购卡')
  release()
  await user.isAt(`${SHOP}?id=308`)
  await user.follows(MY_CARDS)
  await user.tap('购买新卡')
  await user.isAt(`${SHOP}?cartType=3&id=308`)

  const later = giftUser(
    await shop.open(HOME, {
      signedIn: true,
      before: (page) => refuseOnce(page, '**/mallapi/paypaymentuserpassword'),
    }),
  )
  await confirm(later.page, REFUSED.msg)
  await later.tap('购卡')
  await later.isAt(`${SHOP}?id=308`)
})
