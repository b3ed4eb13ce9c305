import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { nativeSide } from '../../tests/native'
import { useShop } from '../../tests/shop'
import {
  arrives,
  confirm,
  expireNext,
  follow,
  hold,
  openTab,
  press,
  sees,
  signIn,
  signInAsSecond,
  tap,
  top,
} from '../../tests/steps'

const shop = useShop()

const QUESTIONNAIRE = '/pages/questionnaire/answer?id=2602'
const ORDERS = '/pages/order/order-list/index'

test('what a guest has chosen goes to the user who signs in to send it, and to nobody who comes later', async () => {
  const page = await shop.open(QUESTIONNAIRE)
  const sports = top(page).getByRole('radio', { name: '运动' })
  await sports.tap()
  await expireNext(page, '**/saveAnswer')
  await tap(page, '提交')
  await signInAsSecond(page)
  await arrives(page, QUESTIONNAIRE)
  await expect.poll(() => sports.isChecked()).toBe(true)

  const guest = await shop.open(QUESTIONNAIRE)
  const chosen = top(guest).getByRole('radio', { name: '运动' })
  await chosen.tap()
  await follow(guest, ORDERS)
  await arrives(guest, '/pages/login/index')
  await tap(guest, '返回')
  await arrives(guest, '/pages/home/index')
  await follow(guest, `/pages/login/index?reUrl=${ORDERS}`)
  await signIn(guest)
  await arrives(guest, ORDERS)
  await follow(guest, QUESTIONNAIRE)
  await chosen.waitFor()
  expect(await chosen.isChecked()).toBe(false)
})

test('a half-written review outlasts a link to a tab, but not its own back button', async () => {
  const REVIEW = '/pages/appraises/form/index?orderId=9319'
  const page = await shop.open(REVIEW, { signedIn: true, phone: 'android' })
  const field = top(page).getByPlaceholder('说说你的使用心得吧').first()
  await field.fill('很好用')
  await nativeSide(page).openLink('yuexuan://pages/home/index')
  await arrives(page, '/pages/home/index')
  await follow(page, REVIEW)
  await expect.poll(() => field.inputValue()).toBe('很好用')

  await tap(page, '返回')
  await arrives(page, '/pages/home/index')
  await follow(page, REVIEW)
  await field.waitFor()
  expect(await field.inputValue()).toBe('')
})

test('after a new sign-in each form has its own text, also two of a kind', async () => {
  const page = await shop.open('/pages/questionnaire/answer?id=2601', { signedIn: true })
  const name = top(page).getByPlaceholder('例如：小禾')
  await name.fill('小禾')
  await expireNext(page, '**/getById')
  await follow(page, QUESTIONNAIRE)
  await signIn(page)
  await sees(page, '一句话投票')
  await top(page).getByRole('radio', { name: '运动' }).waitFor()
  expect(await name.count()).toBe(0)
  await follow(page, '/pages/questionnaire/answer?id=2601')
  await expect.poll(() => name.inputValue()).toBe('小禾')
})

test('an address that a link closed goes on as it was changed, and another one as it is', async () => {
  const page = await shop.open('/pages/user/user-address/list/index', { signedIn: true })
  const field = top(page).getByPlaceholder('请输入街道、楼牌号等')
  const edit = (place: string) =>
    press(top(page).locator('.address-card', { hasText: place }).getByRole('button', { name: '编辑' }))
  await edit('柳浪小区')
  await field.fill('柳浪街 98 号')
  await follow(page, '/pages/home/index')
  await arrives(page, '/pages/home/index')
  await follow(page, '/pages/user/user-address/list/index')
  await edit('梧桐里')
  await expect.poll(() => field.inputValue()).toContain('梧桐里')
  await tap(page, '返回')
  await edit('柳浪小区')
  await expect.poll(() => field.inputValue()).toBe('柳浪街 98 号')
})

test('a half-written review outlasts pages that lead on by themselves, but not a home button', async () => {
  const REVIEW = '/pages/appraises/form/index?orderId=9319'
  const page = await shop.open(REVIEW, { signedIn: true })
  const field = top(page).getByPlaceholder('说说你的使用心得吧').first()
  await field.fill('很好用')
  await follow(page, '/pages/wallet/wallet-pages/index')
  await arrives(page, 'wallet-pages')
  await tap(page, '返回')
  await arrives(page, '/pages/tab-personal/index')
  await follow(page, REVIEW)
  await expect.poll(() => field.inputValue()).toBe('很好用')

  await follow(page, '/pages/coupon/coupon-centre-details/index?id=gone')
  await confirm(page, /活动/)
  await arrives(page, '/pages/home/index')
  await follow(page, REVIEW)
  await expect.poll(() => field.inputValue()).toBe('很好用')

  await follow(page, '/pages/parkinglot/eastgate/pay-success')
  await tap(page, '返回首页')
  await arrives(page, '/pages/home/index')
  await follow(page, REVIEW)
  await field.waitFor()
  expect(await field.inputValue()).toBe('')
})

test('what was typed outlasts a reload, on the pages below too, but an ID number is not stored', async () => {
  const FORM = '/pages/user/user-authentication/index'
  const page = await shop.open('/pages/questionnaire/answer?id=2601', { signedIn: 'second' })
  const name = top(page).getByPlaceholder('例如：小禾')
  await name.fill('阿澄')
  await follow(page, FORM)
  await top(page)
    .getByPlaceholder(/身份证/)
    .fill('330106199903031234')
  await page.reload()
  await top(page)
    .getByPlaceholder(/身份证/)
    .waitFor()
  expect(
    await page.evaluate(() => JSON.stringify([{ ...localStorage }, { ...sessionStorage }])),
  ).not.toContain('330106199903031234')
  await tap(page, '返回')
  await expect.poll(() => name.inputValue()).toBe('阿澄')
})

test('what was typed on a page of a link with Chinese letters outlasts a reload, too', async () => {
  const page = await shop.open('', { signedIn: true, phone: 'android' })
  await nativeSide(page).openLink('yuexuan://pages/questionnaire/answer?id=2601&from=青禾')
  const name = top(page).getByPlaceholder('例如：小禾')
  await name.fill('阿澄')
  await page.reload()
  await expect.poll(() => name.inputValue()).toBe('阿澄')
})

test('after a sign-in has run out, the browser’s history gives nobody else what the member had begun', async () => {
  const page = await shop.open('/pages/user/user-address/list/index', { signedIn: true })
  const field = top(page).getByPlaceholder('请输入街道、楼牌号等')
  await press(
    top(page).locator('.address-card', { hasText: '柳浪小区' }).getByRole('button', { name: '编辑' }),
  )
  await expect.poll(() => field.inputValue()).toContain('柳浪')
  const form = new URL(page.url()).hash.slice(1)
  await expireNext(page, '**/orderinfo/page*')
  await follow(page, ORDERS)
  await arrives(page, '/pages/login/index')
  await tap(page, '返回')
  await arrives(page, '/pages/home/index')

  await follow(page, form)
  await field.waitFor()
  expect(await field.inputValue()).toBe('')
  await follow(page, `/pages/login/index?reUrl=${encodeURIComponent(form)}`)
  await signIn(page)
  await expect.poll(() => field.inputValue()).toContain('柳浪')
})

test('a tab of the browser stays as it is when the sign-in has only run out in another one', async () => {
  const page = await shop.open('/pages/questionnaire/answer?id=2601', { signedIn: true })
  const name = top(page).getByPlaceholder('例如：小禾')
  await name.fill('阿澄')
  const loads: unknown[] = []
  page.on('domcontentloaded', (loaded) => loads.push(loaded))

  const other = await page.context().newPage()
  await expireNext(other, '**/orderinfo/page*')
  await other.goto(new URL(`/#${ORDERS}`, page.url()).href)
  await signIn(other)
  await sees(other, '全部')
  expect([loads.length, await name.inputValue()]).toEqual([0, '阿澄'])
  await other.close()
})

test('a tab of the browser starts anew when another one has changed the member', async () => {
  const page = await shop.open('/pages/user/user-address/list/index', { signedIn: true })
  await press(
    top(page).locator('.address-card', { hasText: '柳浪小区' }).getByRole('button', { name: '编辑' }),
  )
  const field = top(page).getByPlaceholder('请输入街道、楼牌号等')
  await expect.poll(() => field.inputValue()).toContain('柳浪')
  const save = (await top(page).getByRole('button', { name: '立即保存' }).boundingBox())!

  const arrive = await hold(page, ({ pathname }: URL) => pathname === '/')
  const other = await page.context().newPage()
  await other.goto(new URL('/#/pages/user/user-info/index', page.url()).href)
  await tap(other, '退出登录')
  await confirm(other, '确定退出登录吗')
  await arrives(other, '/pages/home/index')
  await follow(other, '/pages/login/index')
  await signInAsSecond(other)
  await arrives(other, '/pages/home/index')
  // The old page is still there. A tap on it must not save the address for the member who is signed in by now.
  await page.touchscreen.tap(save.x + save.width / 2, save.y + save.height / 2)
  await other.waitForTimeout(1000)
  const { addresses, members } = shop.store.state
  expect(addresses.of(members.second)).toHaveLength(1)
  arrive()
  await expect.poll(() => field.inputValue()).toBe('')
  expect(await page.evaluate(() => JSON.stringify({ ...sessionStorage }))).not.toContain('柳浪')
  await other.close()
})

test('a page that the back button restores shows nothing of a member who has signed out since', async () => {
  const page = await shop.open('/pages/order/order-confirm/index?id=7201', { signedIn: true })
  await sees(page, '柳浪街')
  // No event tells a page what its own window has stored, as none tells those that WebKit restores.
  await page.evaluate(() => {
    localStorage.removeItem('shop.third_session')
    localStorage.setItem('shop.user_info', JSON.stringify('{"id":null}'))
    document.dispatchEvent(new Event('visibilitychange'))
  })
  await arrives(page, '/pages/login/index')
  await sees(page, '一键登录')
})

test('who has signed out can sign in again where a restored page asks for it before the app has started anew', async () => {
  const page = await shop.open(ORDERS, { signedIn: true })
  await follow(page, '/pages/order/order-detail/index?id=9001')
  await sees(page, '柳浪街')
  const arrive = await hold(page, ({ pathname }: URL) => pathname === '/')
  await page.evaluate(() => {
    const turn = (state: string) => {
      Object.defineProperty(document, 'visibilityState', { value: state, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }
    turn('hidden')
    localStorage.removeItem('shop.third_session')
    localStorage.setItem('shop.user_info', JSON.stringify('{"id":null}'))
    turn('visible')
  })
  await page.waitForTimeout(1000)
  arrive()
  await openTab(page, '账号登录')
  await sees(page, '立即登录')
})

const FEE = `/pages/parkinglot/parkingrate/parkingrate?custId=1&store=201&isETC=1&carNumber=${encodeURIComponent('浙A4564N')}`
const ALL_BY_CARDS = '实付¥0.00'

test.each<{
  what: string
  at: string
  begin: (page: Page) => Promise<unknown>
  isBegun: (page: Page) => unknown
}>([
  {
    what: 'a half-written review',
    at: '/pages/appraises/form/index?orderId=9319',
    begin: (page) => top(page).getByPlaceholder('说说你的使用心得吧').first().fill('很好用'),
    isBegun: async (page) =>
      (await top(page).getByPlaceholder('说说你的使用心得吧').first().inputValue()) === '很好用',
  },
  {
    what: 'a number of coupons',
    at: '/pages/coupon/coupon-centre-details/index?id=7801',
    begin: (page) => tap(page, '增加数量'),
    isBegun: async (page) => (await top(page).getByRole('textbox', { name: '数量' }).inputValue()) === '2',
  },
  {
    what: 'the points for a car park',
    at: FEE,
    async begin(page) {
      await tap(page, /^积分抵扣/)
      await press(top(page).getByRole('radio', { name: /^200积分/ }))
      await tap(page, '确定')
    },
    async isBegun(page) {
      const points = top(page).getByRole('button', { name: /^积分抵扣/ })
      return /200/.test(await points.innerText())
    },
  },
])('$what outlasts a reload on the page above, but no home button', async ({ at, begin, isBegun }) => {
  const page = await shop.open('', { signedIn: true })
  await arrives(page, '/pages/home/index')
  async function beginBelow() {
    await follow(page, at)
    await arrives(page, decodeURIComponent(at))
    await begin(page)
    await follow(page, '/pages/parkinglot/eastgate/pay-success')
    await sees(page, '返回首页')
    await page.reload()
    await sees(page, '返回首页')
  }
  await beginBelow()
  await page.goBack()
  await arrives(page, decodeURIComponent(at))
  await expect.poll(() => isBegun(page)).toBe(true)
  await tap(page, '返回')
  await arrives(page, '/pages/home/index')

  await beginBelow()
  await tap(page, '返回首页')
  await arrives(page, '/pages/home/index')
  await follow(page, at)
  await arrives(page, decodeURIComponent(at))
  await expect.poll(() => isBegun(page)).toBe(false)
})

test.each([1, 2])('after %i reloads, going back finds nothing that was given up', async (reloads) => {
  const REVIEW = '/pages/appraises/form/index?orderId=9319'
  const page = await shop.open('', { signedIn: true })
  await arrives(page, '/pages/home/index')
  await follow(page, REVIEW)
  const field = top(page).getByPlaceholder('说说你的使用心得吧').first()
  await field.fill('很好用')
  await follow(page, '/pages/parkinglot/eastgate/pay-success')
  await sees(page, '返回首页')
  await page.reload()
  await tap(page, '返回首页')
  await arrives(page, '/pages/home/index')
  if (reloads > 1) await page.reload()
  await top(page).waitFor()
  await page.goBack()
  await arrives(page, REVIEW)
  expect(await field.inputValue()).toBe('')
})

test('the back arrow of a page that another site has opened gives up nothing', async () => {
  const page = await shop.open('/pages/appraises/form/index?orderId=9319', { signedIn: true })
  const field = top(page).getByPlaceholder('说说你的使用心得吧').first()
  await field.fill('很好用')
  const link = new URL('/#/pages/parkinglot/parking-home/index', page.url()).href
  await page.goto('about:blank')
  await page.goto(link)
  await tap(page, '返回')
  await arrives(page, '/pages/home/index')
  await page.goBack()
  await page.goBack()
  await expect.poll(() => field.inputValue()).toBe('很好用')
})

const GOODS = '/pages/goods/goods-detail/index?id=5016'

/** A member who buys the goods with gift cards, or without. */
async function openBuyer() {
  const page = await shop.open('', { signedIn: true })
  await arrives(page, '/pages/home/index')
  const shows = async (text: string) =>
    expect.poll(async () => (await top(page).innerText()).replace(/\s/g, '')).toContain(text)

  return {
    page,
    async open(address = GOODS) {
      await follow(page, address)
      await arrives(page, address)
    },
    async costs(text: string) {
      await tap(page, '立即购买')
      await shows(text)
    },
    async payByCards() {
      await tap(page, '立即购买')
      await press(top(page).getByText('红包礼品卡').last())
      await press(top(page).getByText('最高使用').last())
      await tap(page, '确定')
      await shows(ALL_BY_CARDS)
    },
    async expire() {
      await expireNext(page, /orderGenerate|orderSubGeneral/)
      await press(top(page).locator('[data-name=立即支付]'))
      await arrives(page, '/pages/login/index')
    },
    async giveUp(by = '返回') {
      await tap(page, by)
      await arrives(page, '/pages/home/index')
    },
    /** Follows a link that needs a signed-in user. */
    async signInFor(address: string) {
      await follow(page, `/pages/login/index?reUrl=${encodeURIComponent(address)}`)
      await signIn(page)
      await arrives(page, address)
    },
  }
}

test('gift cards pay for the purchase that they were chosen for, and for no later one', async () => {
  const { page, open, costs, payByCards, expire, giveUp, signInFor } = await openBuyer()

  // The purchase goes on after a reload and a new sign-in.
  await open()
  await payByCards()
  await page.reload()
  await costs(ALL_BY_CARDS)
  await expire()
  await signIn(page)
  await arrives(page, GOODS)
  await costs(ALL_BY_CARDS)

  // It is given up on the login page, and once more after a reload.
  await expire()
  await giveUp()
  await signInFor(GOODS)
  await costs('实付¥127.00')
  await page.reload()
  await payByCards()
  await page.reload()
  await giveUp()
  await open()
  await costs('实付¥127.00')
})

test('gift cards that were given up don’t pay for the same goods at another address', async () => {
  const { page, open, costs, payByCards, expire, giveUp } = await openBuyer()
  await open()
  await payByCards()
  await page.reload()
  await giveUp()

  await open(`${GOODS}&from=share`)
  await costs('实付¥127.00')
  await expire()
  await signIn(page)
  await arrives(page, GOODS)
  await costs('实付¥127.00')
  await page.reload()
  await payByCards()
  await page.reload()
  // The sign-in runs out before the pop-up is open again.
  await expireNext(page, '**/shoppingcart')
  await tap(page, '加入购物车')
  await signIn(page)
  await arrives(page, GOODS)
  await costs(ALL_BY_CARDS)
})

test('gift cards that were given up stay away from whoever signs in for the same goods', async () => {
  const { page, open, costs, payByCards, expire, giveUp, signInFor } = await openBuyer()
  await open()
  await payByCards()
  await expire()
  await page.reload()
  await signIn(page)
  await arrives(page, GOODS)
  await costs(ALL_BY_CARDS)

  // On the login page, after a reload.
  await expire()
  await page.reload()
  await giveUp()
  await signInFor(GOODS)
  await costs('实付¥127.00')

  // On their own page, after a reload. Then the sign-in runs out elsewhere.
  await page.reload()
  await payByCards()
  await page.reload()
  await giveUp('首页')
  await expireNext(page, '**/orderinfo/page*')
  await follow(page, ORDERS)
  await arrives(page, '/pages/login/index')
  await giveUp()
  await signInFor(GOODS)
  await costs('实付¥127.00')
})

test('gift cards pay on their own page, not on one that was opened above it for the same goods', async () => {
  const { page, open, costs, payByCards, expire } = await openBuyer()
  await open()
  await payByCards()
  await open(ORDERS)
  await open()
  await costs('实付¥127.00')
  await page.reload()
  await costs('实付¥127.00')
  await page.reload()
  await payByCards()
  await open(ORDERS)
  await open()
  await costs('实付¥127.00')
  await expire()
  await signIn(page)
  await arrives(page, GOODS)
  await costs('实付¥127.00')
})

test('after a sign-in has run out, the page of a guest is for anybody who signs in there', async () => {
  const page = await shop.open(ORDERS, {
    signedIn: true,
    before: (opened) => expireNext(opened, '**/orderinfo/page*'),
  })
  await arrives(page, '/pages/login/index')
  await tap(page, '返回')
  await arrives(page, '/pages/home/index')
  await follow(page, QUESTIONNAIRE)
  await arrives(page, QUESTIONNAIRE)
  await page.reload()
  const sports = top(page).getByRole('radio', { name: '运动' })
  await sports.tap()
  await expireNext(page, '**/saveAnswer')
  await tap(page, '提交')
  await signInAsSecond(page)
  await arrives(page, QUESTIONNAIRE)
  await expect.poll(() => sports.isChecked()).toBe(true)
})

test('what a member has opened is for nobody else who signs in after them', async () => {
  const page = await shop.open('/pages/order/order-detail/index?id=9310', { signedIn: true })
  await sees(page, '订单编号')
  const expire = async () => {
    await expireNext(page, '**/orderinfo/**')
    await page.reload()
    await arrives(page, '/pages/login/index')
  }
  await expire()
  await signIn(page)
  await arrives(page, 'order-detail/index?id=9310')
  await sees(page, '订单编号')
  await expire()
  await signInAsSecond(page)
  await arrives(page, '/pages/home/index')
})
