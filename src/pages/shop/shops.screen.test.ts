import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { apiIdle, passTime, withClock } from '../../../tests/clock'
import { nativeSide } from '../../../tests/native'
import { at, dismiss, pullDown, scrollTo, watchQueries } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import {
  arrives,
  confirm,
  follow,
  hold,
  REFUSED,
  refuseOnce,
  sees,
  tap,
  top,
  watchBodies,
  watchMethod,
} from '../../../tests/steps'

const shop = useShop()

const HOME = '/pages/shop/shop-detail/index'
const GONE = '抱歉，该店铺不存在或已下架'

const tapOn = (page: Page, selector: string) =>
  top(page).locator(selector).filter({ visible: true }).first().tap()
const tapText = (page: Page, text: string) =>
  top(page).getByText(text, { exact: true }).filter({ visible: true }).first().tap()

/** Scrolls down until the text shows. */
async function scrollsTo(page: Page, text: string) {
  const found = top(page).getByText(text).filter({ visible: true })
  await expect.poll(() => scrollTo(page, 1e5).then(() => found.count())).toBeGreaterThan(0)
}

/** Gives every shop a design of one block. */
function designWith(entry: object) {
  const pageComponent = { componentsList: [entry], shareShow: '1', shareTitle: '来逛逛' }
  return (page: Page) =>
    page.route('**/pagedevise?pageType=2*', (route) =>
      route.fulfill({ json: { code: 0, data: { pageComponent } } }),
    )
}

test('the shop list pages to its end, is searched for a word, and opens a shop', async () => {
  const page = await shop.open('/pages/micro-page/index?id=2008')
  await tapOn(page, '#shopMoreBtn')
  await sees(page, '进入店铺')
  await scrollsTo(page, '没有更多了')
  await sees(page, '店主还没有上架商品哦～')
  await sees(page, '已售罄')

  await tapOn(page, '#navigateToSearch')
  await top(page).locator('input').fill('拾光')
  await page.keyboard.press('Enter')
  await arrives(page, 'shop-list/index?name=拾光')
  await tapOn(page, '#redirectToGoodsList')
  await arrives(page, 'goods-list/index?name=拾光')
  await tapText(page, '店铺')
  await tapOn(page, '#navigateToShopDetail1')
  await arrives(page, `${HOME}?id=310`)
})

test('a designed shop renders every block, is followed, and shares a poster without its logo', async () => {
  const before = (page: Page) => page.route('**/brands/logo/**', (route) => route.abort())
  const page = await shop.open(`${HOME}?scene=301%269`, { signedIn: true, before })
  await sees(page, '1286人关注')
  await refuseOnce(page, '**/usercollect')
  await tapOn(page, '#wxTemplate')
  await confirm(page, '暂时不能办理')
  await tap(page, '收藏')
  await sees(page, '1287人关注')
  await page.reload()
  await sees(page, '已收藏')

  await expect.poll(() => top(page).locator('[data-name=领取优惠券]').count()).toBe(4)
  await scrollsTo(page, '明星单品')
  for (const text of [
    '入会即送',
    '美妆手记',
    '限时秒杀',
    '新品到柜',
    '立即领取',
    '好友砍价',
    '闺蜜拼团',
    '回购榜',
  ]) {
    await sees(page, text)
  }
  await tapOn(page, '#shareShowFun')
  await page.getByAltText('分享海报').waitFor()
  await tap(page, '取消')
  await tapText(page, '搜索本店商品')
  await arrives(page, '/pages/base/search/index?shopId=301')

  await follow(page, '/pages/user/user-collect/index')
  await top(page).getByRole('tab', { name: /店铺/ }).tap()
  await sees(page, '青禾美妆馆')
})

test('floating buttons fold into one while the page scrolls, and a tap on it unfolds them', async () => {
  const page = await shop.open(`${HOME}?id=301`)
  const states = () =>
    top(page)
      .locator('[data-aside]')
      .evaluateAll((buttons) => buttons.map((button) => (button as HTMLElement).dataset.aside))
  await sees(page, '入会即送 20 元专柜券')
  await scrollTo(page, 200)
  await expect.poll(states).toEqual(['folded', 'true'])
  await top(page).locator('[data-aside=true]').tap()
  await expect.poll(states).toEqual(['false', 'false'])
  expect(at(page)).toContain(HOME)
})

test('a record that was read before a follow does not undo it, and an equal one reloads no coupons', async () => {
  const page = await shop.open(`${HOME}?id=309`, { signedIn: 'second' })
  await sees(page, '无门槛')
  const couponRequests = watchBodies(page, '/vrm-activity-api/rest')
  await Promise.all([page.waitForResponse('**/getBrandVipMember?*'), tapOn(page, '#NavChange1')])
  expect(couponRequests).toEqual([])

  let deliver: (() => Promise<void>) | undefined
  await page.route(
    '**/shopinfo/309',
    async (route) => {
      const response = await route.fetch()
      deliver = () => route.fulfill({ response })
    },
    { times: 1 },
  )
  await tapOn(page, '#NavChange1')
  await expect.poll(() => deliver).toBeDefined()
  await tap(page, '收藏')
  await sees(page, '已收藏')
  await Promise.all([page.waitForResponse('**/getBrandVipMember?*'), deliver!()])
  expect(await top(page).locator('#wxTemplate').innerText()).toContain('已收藏')
})

test("the bar shares the design's title, and a coupon link leads to the counter's coupons", async () => {
  const eventLink = { title: '领券', pageUrl: 'api:receiveOfflineCoupon?type=1&id=5801' }
  const page = await shop.open(`${HOME}?id=301`, {
    signedIn: true,
    phone: { system: 'ios', plugins: { Share: { share: () => ({}) } } },
    before: designWith({ componentName: 'titleTextComponent', data: eventLink }),
  })
  await sees(page, '青禾自营')
  await sees(page, '领券')
  await tap(page, '分享')
  await expect
    .poll(() => nativeSide(page).calls('Share', 'share'))
    .toMatchObject([{ title: '来逛逛', url: expect.stringMatching(/id=301&sharer_user_code=\w+$/) }])

  await tapText(page, '领券')
  await page.getByRole('button', { name: '去查看' }).tap()
  await arrives(page, 'coupon-shop-list/index?counter=301')
  await sees(page, '青禾美妆馆 品牌券')
})

test('a failed design is asked for again, and poor records leave the other blocks standing', async () => {
  const names = 'couponShop shopGiftCard shopInfo search notice shop goodsCategory future'.split(' ')
  const componentsList = [
    ...names.flatMap((name) => [null, {}].map((data) => ({ componentName: `${name}Component`, data }))),
    null,
    { componentName: 'titleTextComponent', data: { title: '到底了' } },
  ]
  const errors: unknown[] = []
  const before = async (page: Page) => {
    page.on('pageerror', (error) => errors.push(error))
    await page.route('**/pagedevise?*', (route) =>
      route.fulfill({ json: { code: 0, data: { pageComponent: { componentsList } } } }),
    )
    await refuseOnce(page, '**/pagedevise?*')
  }
  const page = await shop.open(`${HOME}?id=309`, { before })
  await dismiss(page)
  await sees(page, '页面加载失败')
  await pullDown(page)
  await scrollsTo(page, '到底了')
  expect(errors).toEqual([])
})

test("goods keep their first page's filter when the brand arrives, and show by category", async () => {
  let queries!: Record<string, string>[]
  let release!: () => void
  const before = async (page: Page) => {
    queries = watchQueries(page, '/goodsspu/page')
    release = await hold(page, '**/shopinfo/310')
  }
  const page = await shop.open(`${HOME}?id=310`, { before })
  const listed = () => queries.filter(({ size }) => size === '10')
  await expect.poll(() => listed().length).toBe(1)
  release()
  await tapOn(page, '#NavChange4')
  await sees(page, '桌面小物')

  await tapOn(page, '#NavChange2')
  await scrollsTo(page, '没有更多了')
  expect(listed().map(({ current, brandId }) => [current, brandId])).toEqual([
    ['1', undefined],
    ['2', undefined],
    ['3', undefined],
  ])
  await tap(page, '仅看有货')
  await expect
    .poll(() => listed()[3])
    .toMatchObject({ current: '1', brandId: '10', inventoryState: '0', descs: 'create_time' })

  await tapOn(page, '#NavChange4')
  await tap(page, '钢笔 & 墨水')
  await sees(page, '没有更多了')
  await sees(page, '钢笔 & 墨水')
  expect(queries.at(-1)).toMatchObject({ shopId: '310', brandCategoryShopSecond: '钢笔 & 墨水' })
})

test('posts page on, and the boutique shows its story instead', async () => {
  const page = await shop.open(`${HOME}?id=301`)
  await tapOn(page, '#NavChange3')
  await expect.poll(() => scrollTo(page, 1e5).then(() => top(page).locator('.post').count())).toBe(13)

  const boutique = await shop.open(`${HOME}?id=309`)
  await tapText(boutique, '品牌故事')
  await tapOn(boutique, '#handlePreviewImage')
  await boutique.getByText('1 / 2').waitFor()
})

test("a guest comes by a counter's code, signs in under it, and joins", async () => {
  const page = await shop.open('/pages/shop/enter/enter?scene=sf%3D%26id%3D301')
  const logins = watchBodies(page, '/phone/login')
  const joins = watchBodies(page, '/brandvipmember')
  await page.waitForFunction(() => localStorage.getItem('shop.cabinetGroup'))
  await tap(page, '品牌店铺')
  await tapOn(page, '#putcur')
  await tapText(page, '《开卡须知》')
  await sees(page, '一、开卡')
  await tap(page, '返回')
  await tap(page, '会员权益')
  await sees(page, '我的权益')
  const drawn = (images: HTMLImageElement[]) => images.filter((image) => image.naturalWidth > 0).length
  await expect.poll(() => top(page).locator('img').evaluateAll(drawn)).toBe(2)
  await tap(page, '返回')
  await tap(page, '确认授权并加入店铺会员')

  await top(page).getByRole('checkbox').tap()
  await tap(page, '一键登录')
  await page.getByText('其他号码登录/注册').tap()
  await top(page).getByPlaceholder('请输入手机号').fill('13700005801')
  await tap(page, '发送验证码')
  await page.getByText('验证码发送成功').waitFor()
  await page.getByPlaceholder('请输入验证码').fill(shop.store.state.members.lastCode)
  await tap(page, '立即登录')
  await arrives(page, `${HOME}?cur=6&id=301`)
  expect(JSON.stringify(logins)).toContain('"channelId":"301"')

  const phone = top(page).getByLabel('手机号码')
  await expect.poll(() => phone.inputValue()).toBe('13700005801')
  await phone.fill('12700005802')
  await tap(page, '确认授权并加入店铺会员')
  await confirm(page, '手机号格式错误')
  await phone.fill('13700005802')
  await refuseOnce(page, '**/brandvipmember')
  await tap(page, '确认授权并加入店铺会员')
  await confirm(page, '暂时不能办理')
  await tap(page, '确认授权并加入店铺会员')
  await page.getByText('恭喜加入店铺会员成功').waitFor()
  await sees(page, /优惠券\s*1/)
  expect(joins).toEqual(Array(2).fill({ brandId: '1', shopId: '301', phone: '13700005802' }))

  await tapOn(page, '#handleTopTab1')
  await top(page).locator('#putcur img[src*="/member/"]').waitFor()
  await scrollsTo(page, '明星单品')
  await follow(page, '/pages/user/mycardbag/mycardbag')
  await arrives(page, 'mycardbag')
  await sees(page, '青禾美妆馆')
})

test('a page that still invites to join is up to date after a join on a page above it', async () => {
  const page = await shop.open(`${HOME}?id=302`, { signedIn: 'third' })
  await top(page).locator('#putcur img[src*="/join/"]').waitFor()
  await follow(page, `${HOME}?id=302&cur=6`)
  await tap(page, '确认授权并加入店铺会员')
  await sees(page, '商品优选')
  await tap(page, '返回')
  await top(page).locator('#putcur img[src*="/member/"]').waitFor()
})

test("the landing page's tiles work, and its counter is kept for a guest who leaves at once", async () => {
  let release!: () => void
  const before = async (page: Page) => void (release = await hold(page, '**/shopinfo/302'))
  const page = await shop.open('/pages/shop/enter/enter?scene=302', { phone: 'android', before })
  const phone = nativeSide(page)
  await tap(page, '联系客服')
  await expect.poll(() => phone.calls('AppLauncher', 'openUrl')).toEqual([{ url: 'tel:4000000000' }])
  await tap(page, '会员码')
  await arrives(page, '/pages/login/index')
  await phone.pressBack()
  await tap(page, '商城首页')
  await arrives(page, '/pages/home/index')
  release()
  await expect.poll(() => JSON.stringify(phone.calls('Preferences', 'set'))).toContain('cabinetGroup')

  // The shop's record failed to load: it is asked for again, and another failure doesn't cover the login page.
  const guest = await shop.open('/pages/shop/enter/enter?id=302', {
    before: (page) => refuseOnce(page, '**/shopinfo/302'),
  })
  await confirm(guest, REFUSED.msg)
  await refuseOnce(guest, '**/shopinfo/302')
  await tap(guest, '会员码')
  await arrives(guest, '/pages/login/index')
  await apiIdle(guest)
  expect(await guest.locator('#overlays').innerText()).toBe('')
  await guest.goBack()
  await tap(guest, '会员码')
  await guest.waitForFunction(() => localStorage.getItem('shop.cabinetGroup'))

  const member = await shop.open('/pages/shop/enter/enter?id=302', { signedIn: true })
  await tap(member, '会员码')
  await arrives(member, '/pages/user/user-qrcode/index')
})

test("a member's edit keeps what she typed and the brand's phone; her points page to the end", async () => {
  const page = await shop.open(`${HOME}?id=309&cur=6`, { signedIn: true })
  const edits = watchBodies(page, '/brandvipmember')
  await sees(page, '商品优选')
  const release = await hold(page, '**/getBrandVipMember?*')
  await tap(page, '修改信息')
  const name = top(page).getByPlaceholder('姓名')
  await name.fill('拒绝')
  release()
  await Promise.all([page.waitForResponse('**/getBrandVipMember?*'), pullDown(page)])
  await tap(page, '提交')
  await confirm(page, '修改失败')

  await tap(page, '修改信息')
  await name.fill('林小禾')
  await tap(page, '提交')
  await tap(page, '修改信息')
  expect(await name.inputValue()).toBe('林小禾')
  await top(page).getByPlaceholder('请输入电话').fill('')
  await tap(page, '提交')
  await confirm(page, '手机号不能为空')
  expect(edits).toMatchObject(
    ['拒绝', '林小禾'].map((name) => ({ name, phone: '13900139000', brandId: '9' })),
  )

  await tapOn(page, '[data-name=返回]')
  await Promise.all([page.waitForRequest(/brandSaleNumSort=true&shopId=309/), pullDown(page)])
  await tapText(page, '1062')
  await sees(page, '+168')
  await scrollsTo(page, '没有更多了')
  expect(await top(page).locator('.points-row b').count()).toBe(23)
})

test('a join goes out once, whatever tab is opened meanwhile, and an expired sign-in returns to it', async () => {
  const page = await shop.open(`${HOME}?id=302`, { signedIn: 'second' })
  const joins = watchBodies(page, '/brandvipmember')
  const join = top(page).getByRole('button', { name: '确认授权并加入店铺会员' })
  await tapOn(page, '#NavChange')
  await page.route('**/brandvipmember', (route) => route.fulfill({ json: { code: 60001 } }))
  const release = await hold(page, '**/brandvipmember')
  await join.tap()
  await tapOn(page, '#NavChange2')
  await tapOn(page, '#NavChange')
  expect(await join.getAttribute('aria-busy')).toBe('true')
  await join.tap()
  release()
  await expect.poll(() => at(page)).toContain('/pages/login/')
  expect(decodeURIComponent(at(page))).toContain(`${HOME}?cur=6&id=302`)
  expect(joins).toHaveLength(1)
})

test('a counter coupon is taken once for two taps, and counted on the card; a guest signs in first', async () => {
  const guest = await shop.open(`${HOME}?id=309`)
  const submits = watchMethod(guest, 'exec.submit')
  await tapText(guest, '无门槛')
  await arrives(guest, '/pages/login/index')
  expect(submits).toEqual([])

  const page = await shop.open(`${HOME}?id=309`, { signedIn: true })
  const release = await hold(page, '**/*exec.submit')
  const bodies = watchBodies(page, '/vrm-activity-api/rest')
  await top(page)
    .getByText('无门槛')
    .evaluate((coupon: HTMLElement) => [coupon.click(), coupon.click()])
  // The success is told on whatever tab is open by then.
  await tapOn(page, '#NavChange2')
  release()
  await tap(page, '去查看')
  await arrives(page, 'coupon-shop-list/index?counter=309')
  await sees(page, '品牌券')
  expect(bodies.filter((body) => 'mobile' in (body as object))).toHaveLength(1)

  await tap(page, '返回')
  await tapOn(page, '#NavChange1')
  await sees(page, '已领取')
  await tapOn(page, '#NavChange')
  await sees(page, /优惠券\s*1/)
})

test('the gift-card block keeps its balance fresh, and asks nothing for a guest', async () => {
  const page = await shop.open(`${HOME}?id=309`, {
    signedIn: true,
    before: (page) => refuseOnce(page, '**/mallapi/paypaymentuserpassword'),
  })
  await confirm(page, REFUSED.msg)
  await sees(page, '¥388.00')
  await tap(page, '礼品卡支付')
  await arrives(page, '/pages/gift/payment-code/index')
  const { giftCards, members } = shop.store.state
  giftCards.issue(members.first, 12, { cabinetGroup: '309' })
  await page.goBack()
  await sees(page, '¥400.00')
  await tap(page, '我要购卡')
  await sees(page, '青禾心意卡')

  const novice = await shop.open(`${HOME}?id=309`, { signedIn: 'second' })
  await novice.waitForFunction(() => localStorage.getItem('shop.paypaymentuserpassword'))
  await tap(novice, '礼品卡支付')
  await arrives(novice, '/pages/gift/set-password/code/index')

  const guest = await shop.open(`${HOME}?id=309`)
  await sees(guest, '山居冷泡茶')
  await sees(guest, '0张')
  expect(at(guest)).toBe(`${HOME}?id=309`)
  await tap(guest, '我要购卡')
  await arrives(guest, '/pages/login/index')
})

test('a browse task counts down, is reported, and its dialog leads back', async () => {
  const before = async (page: Page) => {
    await withClock(page)
    await page.route('**/taskComplete', (route) => route.fulfill({ json: { code: 0, data: true } }))
  }
  const page = await shop.open('/pages/shop/lanshanju/index', { signedIn: true, before })
  const reports = watchBodies(page, '/taskComplete')
  await sees(page, '兰山居商品扫码的专属页面')
  await follow(page, `${HOME}?id=311&swellTaskId=7&swellViewTime=119`)
  await sees(page, /浏览剩\s*1分\d+秒/)
  // Neither the report nor the dialog may need a file that can still get lost.
  await page.route('**/assets/**', (route) => route.abort())
  await passTime(page, 120_000, 'runFor')
  await sees(page, '浏览完成，获得膨胀机会')
  await tap(page, '关闭')
  await sees(page, '兰山居商品扫码的专属页面')
  expect(reports).toEqual([{ userTaskId: '7' }])
})

test("a task's dialog hides the videos, and the back key under it closes only the shop", async () => {
  const before = async (page: Page) => {
    await withClock(page)
    await page.route('**/taskComplete', (route) => route.fulfill({ json: { code: 0, data: true } }))
    await page.route('**/film.mp4', () => {})
    await designWith({ componentName: 'imageComponent', data: { imageUrl: '/film.mp4', height: 160 } })(page)
  }
  const page = await shop.open('/pages/shop/lanshanju/index', { signedIn: true, phone: 'android', before })
  await sees(page, '兰山居商品扫码的专属页面')
  await follow(page, `${HOME}?id=311&swellTaskId=7&swellViewTime=600`)
  await top(page).locator('video').waitFor()
  await passTime(page, 601_000, 'runFor')
  await sees(page, '浏览完成，获得膨胀机会')
  expect(await top(page).locator('video').count()).toBe(0)
  expect(await top(page).locator('#closeSwellDia').count()).toBe(1)
  await nativeSide(page).pressBack()
  await sees(page, '兰山居商品扫码的专属页面')
  expect(nativeSide(page).calls('App', 'exitApp')).toEqual([])
})

test.each(['?id=313', '?id=999', ''])(
  'a shop that is not there (%s) can be left by the bar',
  async (query) => {
    const page = await shop.open(HOME + query)
    await sees(page, GONE)
    await tap(page, '返回')
    await arrives(page, '/pages/home/index')
  },
)

test('on a phone each showing is reported once, and the floating buttons work', async () => {
  const SDK = 'Sensorsdata-UniPlugin-App'
  const done = () => ({})
  const page = await shop.open('/pages/shop/shop-list/index', {
    phone: {
      system: 'android',
      plugins: {
        [SDK]: { track: done },
        CapacitorWechat: { initialize: done, openCustomerServiceChat: done },
      },
    },
  })
  const phone = nativeSide(page)
  await tapOn(page, '#navigateToShopDetail1')
  await sees(page, '青禾自营')
  await top(page).getByAltText('活动入口').tap()
  await arrives(page, 'micro-page/index?id=2009')
  await page.evaluate(() => history.back())
  await tapOn(page, '#handleCusServiceClick')
  await tapOn(page, '#NavChange2')
  await tapOn(page, '#handleCusServiceClick')
  await expect
    .poll(() => phone.calls('CapacitorWechat', 'openCustomerServiceChat'))
    .toMatchObject([
      { url: expect.stringMatching(/shops\/301$/) },
      { url: expect.stringMatching(/service$/) },
    ])
  await tap(page, '返回')
  await arrives(page, 'shop-list')

  const visits = () => JSON.stringify(phone.calls(SDK, 'track')).match(/BrandPage\w+/g)
  await expect.poll(visits).toEqual(['BrandPageView', 'BrandPageLeave', 'BrandPageView', 'BrandPageLeave'])
})
