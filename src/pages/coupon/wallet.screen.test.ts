import type { Page, Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { apiIdle } from '../../../tests/clock'
import { card, couponPage, held } from '../../../tests/coupons'
import { nativeSide } from '../../../tests/native'
import { drag, pullDown } from '../../../tests/phone'
import { useShop } from '../../../tests/shop'
import {
  arrives,
  byMethod,
  choose,
  confirm,
  follow,
  hold,
  loseResponse,
  openTab,
  REFUSED,
  refuseOnce,
  scrollListToEnd,
  sees,
  signInAsSecond,
  tap,
  top,
  watchMethod,
} from '../../../tests/steps'

const shop = useShop()
const signedIn = true

const ANALYTICS = 'Sensorsdata-UniPlugin-App'
const STORE_TAB = couponPage('user-list', 'navTabCur=1')

test('each list pages by itself, keeps its filters, and asks for a failed page again', async () => {
  let sent: ReturnType<typeof watchMethod> = []
  const page = await shop.open(STORE_TAB, {
    signedIn,
    before: (page) => (sent = watchMethod(page, 'coupon.getlist')),
  })
  await sees(page, '新年礼遇 全馆通用券')
  await openTab(page, '停车劵')
  await sees(page, '金卡停车礼')
  await openTab(page, '本地生活')
  await sees(page, '悦动健身 单次体验券')
  await openTab(page, '线下劵')
  expect(sent).toHaveLength(3)

  await page.getByPlaceholder('搜索我的优惠券').fill('券')
  await refuseOnce(page, byMethod('coupon.getlist'))
  await scrollListToEnd(page)
  await confirm(page, REFUSED.msg)
  await tap(page, '加载失败，点击重试')
  await sees(page, '青禾美妆馆 储值券')
  expect(sent.slice(3, 5).map(({ pageNo, keyword }) => [pageNo, keyword])).toEqual([
    [2, undefined],
    [2, undefined],
  ])

  await tap(page, '筛选')
  for (const name of ['餐饮', '面值大到小', '线下西林店', '完成']) {
    await page.getByRole('dialog').getByRole('button', { name, exact: true }).tap()
  }
  await expect
    .poll(() => sent.at(-1))
    .toMatchObject({
      pageNo: 1,
      keyword: '券',
      marketCategory: '04',
      marketStore: '201',
      orderFields: 'face_value',
      orderDirection: 'DESC',
    })
  await sees(page, '周末券包 餐饮券')
  await top(page).locator('.month').first().tap()
  await card(page, '周末券包 餐饮券').waitFor({ state: 'hidden' })
})

test('coupons show without the tabs that are still to come', async () => {
  const page = await shop.open(couponPage('user-list'), {
    signedIn,
    before: (page) => hold(page, /getpopevtscd/),
  })
  await sees(page, '新年礼遇 全馆通用券')
})

test('a folded month is followed by one page, and by others once the member scrolls', async () => {
  const { members, storeCoupons } = shop.store.state
  for (let n = 0; n < 45; n++) storeCoupons.issue(members.second, { couponName: `满减券 ${n}` })
  let sent: ReturnType<typeof watchMethod> = []
  const page = await shop.open(STORE_TAB, {
    signedIn: 'second',
    before: (opened) => (sent = watchMethod(opened, 'coupon.getlist')),
  })
  await top(page).locator('.month').first().tap()
  await sees(page, '上滑加载更多')
  expect(sent.map(({ pageNo }) => pageNo)).toEqual([1, 2])

  await drag(page, [200, 600], [0, -100])
  await card(page, '满减券').waitFor()
  await expect.poll(() => sent.length).toBe(3)
})

test('an empty wallet falls through to the mall coupons, and reports only the lists it shows', async () => {
  const page = await shop.open(couponPage('user-list'), {
    signedIn: 'second',
    phone: { system: 'android', plugins: { [ANALYTICS]: { track: () => ({}) } } },
    before: (page) =>
      page
        .route('**/couponuser/page*', (route) =>
          route.fulfill({ json: { code: 0, data: { records: [], total: 0 } } }),
        )
        .then(() =>
          page.route(byMethod('coupon.getlist'), (route) =>
            route.fulfill({ json: { code: 0, data: { datalist: [], rowsCount: 0 } } }),
          ),
        ),
  })
  const views = () =>
    (
      nativeSide(page).calls(ANALYTICS, 'track') as {
        event: string
        properties: Record<string, string>
      }[]
    )
      .filter(({ event }) => event === 'CouponListPageView')
      .map(({ properties }) => [properties.coupon_btype, properties.coupon_status])
  await expect.poll(views).toEqual([
    [undefined, '全部'],
    ['线下券', '全部'],
    ['线上券', '全部'],
  ])
  await sees(page, '暂无优惠券')
})

test('after three free coupons the wallet is read once, and each page counts as one view', async () => {
  const page = await shop.open(STORE_TAB, {
    signedIn,
    phone: { system: 'android', plugins: { [ANALYTICS]: { track: () => ({}) } } },
  })
  const views = () =>
    (nativeSide(page).calls(ANALYTICS, 'track') as { event: string }[])
      .map(({ event }) => event)
      .filter((event) => /^Coupon\w+PageView$/.test(event))
  await sees(page, '新年礼遇 全馆通用券')
  await follow(page, couponPage('centre'))
  for (const name of ['全馆通用 满减券', '悦动健身 团课体验']) {
    await card(page, name).getByText('立即领取').tap()
    await choose(page, '领取成功', '继续领券')
  }
  await follow(page, couponPage('centre-details', 'id=7806'))
  await tap(page, '立即领取')
  await choose(page, '领取成功', '继续领券')
  await apiIdle(page)
  const before = views()
  // One for each coupon that is taken, and one for the page that was opened.
  expect(before.filter((event) => event === 'CouponDetailPageView')).toHaveLength(4)

  await arrives(page, couponPage('centre'))
  await page.goBack()
  await sees(page, '全馆通用 满减券')
  await apiIdle(page)
  expect(views().slice(before.length)).toEqual(['CouponListPageView'])
})

test('a coupon that a till has taken goes from the wallet, which keeps its place', async () => {
  const { members, storeCoupons } = shop.store.state
  for (let n = 0; n < 25; n++) storeCoupons.issue(members.third, { couponName: `柜台券 ${n}` })
  const used = storeCoupons.of(members.third).find(({ couponName }) => couponName === '柜台券 17')!
  const page = await shop.open(STORE_TAB, { signedIn: 'third' })
  const scroller = top(page).locator('[data-scroller].content').filter({ visible: true })
  const place = () => scroller.evaluate(({ scrollTop }) => Math.round(scrollTop))
  await card(page, '柜台券 17').scrollIntoViewIfNeeded()
  await apiIdle(page)
  const before = await place()
  expect(before).toBeGreaterThan(0)

  await card(page, '柜台券 17').tap()
  await sees(page, '刷新核销码')
  await tap(page, '会员码')
  await arrives(page, 'customImage-preview')
  used.status = '02'
  await page.goBack()
  await arrives(page, 'offline-detail-plus')
  await top(page).getByText('刷新核销码').waitFor({ state: 'detached' })
  await page.goBack()
  await card(page, '柜台券 17').waitFor({ state: 'detached' })
  await card(page, '柜台券 16').waitFor()
  expect(await place()).toBe(before)
})

test('a pull shows the code of a coupon that the counter has just activated', async () => {
  const [coupon] = held(shop.store, '新客礼券')
  const page = await shop.open(couponPage('offline-detail-plus', `id=${coupon.couponNo}`), { signedIn })
  await sees(page, '会员码')
  coupon.status = '01'
  await pullDown(page)
  await sees(page, '刷新核销码')
})

test('late dictionaries replace the local-life list on screen', async () => {
  let release = () => {}
  const gate = new Promise<void>((open) => (release = open))
  const page = await shop.open(couponPage('user-list', 'navTabCur=3'), {
    signedIn,
    before: (page) => page.route('**/getByType', (route) => gate.then(() => route.continue())),
  })
  await sees(page, '鲜花坊 周末花束券')
  release()
  await card(page, '鲜花坊').waitFor({ state: 'hidden' })
  await card(page, '悦动健身').tap()
  await page.getByText('打开失败').waitFor()
  await arrives(page, 'coupon-offline-detail-plus')
})

test('the expired list lays its own sort over the filters, and a pull above it clears them', async () => {
  const page = await shop.open(STORE_TAB, { signedIn })
  await tap(page, '礼金')
  await sees(page, '生日礼金')
  await page.goBack()
  await apiIdle(page)
  const sent = watchMethod(page, 'coupon.getlist')
  await tap(page, '已过期')
  await sees(page, '夏末清仓折扣券')
  await top(page).getByPlaceholder('搜索我的优惠券').fill('金秋')
  await page.keyboard.press('Enter')
  await card(page, '夏末').waitFor({ state: 'hidden' })
  await sees(page, '金秋 满减券')

  await drag(page, [160, 300], [0, 160])
  await expect.poll(() => sent.length).toBe(3)
  await drag(page, [200, 20], [0, 160])
  await sees(page, '夏末清仓折扣券')
  expect(sent.map(({ keyword }) => keyword)).toEqual([undefined, '金秋', '金秋', undefined])
  expect(sent[1]).toMatchObject({
    status: '03',
    excGroupId: '09',
    orderFields: 'exp_date',
    orderDirection: 'DESC',
  })
})

test("the codes of a coupon can be read by the app's own scanner, and change when refreshed", async () => {
  const till = await shop.open(couponPage('tiktok', 'sf=1,201'), { signedIn })
  async function scan(picture: Buffer) {
    await sees(till, '西林店')
    await tap(till, '扫一扫')
    const [chooser] = await Promise.all([
      till.waitForEvent('filechooser'),
      till.getByRole('button', { name: '相册' }).tap(),
    ])
    await chooser.setFiles({ name: 'code.png', mimeType: 'image/png', buffer: picture })
    await arrives(till, 'coupon=')
    const text = till.url().split('coupon=')[1]
    await confirm(till, '券码无效')
    await till.goBack()
    return text
  }

  const page = await shop.open(couponPage('offline-detail', 'id=CN20260001'), { signedIn })
  const qr = page.getByAltText('二维码')
  const first = await scan(await qr.screenshot())
  expect(first).toMatch(/^CN20260001/)
  expect(await scan(await page.getByAltText('条形码').screenshot())).toMatch(/^8800138000/)

  await refuseOnce(page, byMethod('coupon.getinfo'))
  await tap(page, '刷新二维码')
  await confirm(page, REFUSED.msg)
  const old = await qr.getAttribute('src')
  await tap(page, '刷新二维码')
  await expect.poll(() => qr.getAttribute('src')).not.toBe(old)
  await qr.tap()
  await page.locator('.van-image-preview').waitFor()
})

async function askRefund(name: string) {
  const page = await shop.open(
    couponPage('offline-detail-plus', `id=${held(shop.store, name)[0].couponNo}`),
    { signedIn },
  )
  await tap(page, '更多')
  await tap(page, '退款')
  return page
}

test('a refused refund changes nothing; an accepted one takes the code off a page that cannot go back', async () => {
  const page = await askRefund('超市 50 元')
  await refuseOnce(page, byMethod('refund_apply'))
  await confirm(page, '确定是否退款')
  await confirm(page, REFUSED.msg)
  await tap(page, '更多')
  await tap(page, '退款')
  await confirm(page, '确定是否退款')
  await confirm(page, '退款成功')
  await sees(page, '优惠券不存在、已送出或已退款')
  expect(held(shop.store, '超市 50 元')).toEqual([])
})

test('a red packet is refunded by the batch, a package as a whole or not at all', async () => {
  const packet = await askRefund('现金红包')
  await packet.getByRole('radio', { name: '30元' }).tap()
  await tap(packet, '确定')
  await confirm(packet, '退款成功')
  expect(held(shop.store, '现金红包')[0].amount).toBe(50)

  const whole = await askRefund('周末券包 电影券')
  await confirm(whole, '需要整体退款')
  await confirm(whole, '退款成功')
  expect(held(shop.store, '周末券包 餐饮券')).toEqual([])

  const refused = await askRefund('童装券')
  await confirm(refused, '需要整体退款')
  await sees(refused, '(亲子券包 游乐券 - 面值券)')
})

test('a batch whose refund got no response is not followed by the next one', async () => {
  const page = await askRefund('现金红包')
  await loseResponse(page, byMethod('refund_apply'))
  await tap(page, '确定')
  await confirm(page, '退款成功')
  expect(held(shop.store, '现金红包')[0].amount).toBe(30)
})

test('a batch that was refunded though its refund was refused is not followed by the next one unseen', async () => {
  const page = await askRefund('现金红包')
  const refuse = (route: Route) => route.fetch().then(() => route.fulfill({ json: REFUSED }))
  await page.route(byMethod('refund_apply'), refuse, { times: 1 })
  await tap(page, '确定')
  await confirm(page, REFUSED.msg)
  await tap(page, '更多')
  await tap(page, '退款')
  await page.getByRole('radio', { name: '30元' }).waitFor()
})

test('what became of a batch is found out before another one is agreed to', async () => {
  const page = await askRefund('现金红包')
  const applications = watchMethod(page, 'refund_apply')
  const check = byMethod('refund_checkbalance')
  await page.getByRole('radio', { name: '30元' }).waitFor()
  await loseResponse(page, byMethod('refund_apply'))
  await page.route(check, (route) => route.abort())
  await tap(page, '确定')
  await confirm(page, '接口请求出错')
  await page.unroute(check)
  const askAgain = async () => {
    await tap(page, '更多')
    await tap(page, '退款')
  }
  await askAgain()
  await confirm(page, '退款成功')
  expect(applications).toHaveLength(1)
  await askAgain()
  await confirm(page, '确定是否退款')
  await confirm(page, '退款成功')
  expect(held(shop.store, '现金红包')).toEqual([])
})

test('mall coupons are taken on the card and in the detail, and stand under "新到"', async () => {
  const page = await shop.open(couponPage('list'), { signedIn })
  await card(page, '冬日焕新').getByText('立即领取').tap()
  await card(page, '冬日焕新').getByText('已领取').waitFor()
  await card(page, '2999').getByText('2999').tap()
  await tap(page, '立即领取')
  await sees(page, '已领取，去使用')

  const wallet = await shop.open(couponPage('user-list', 'navTabCur=0'), { signedIn })
  await sees(wallet, '整屋焕新券')
  await card(wallet, '冬日焕新').getByText('去使用').tap()
  await arrives(wallet, 'goods-list/index?couponId=761')
})

test("a counter's list shows what is left of a coupon", async () => {
  const [{ tenantCode }] = held(shop.store, '储值券')
  const page = await shop.open(couponPage('shop-list', `counter=${tenantCode}`), { signedIn })
  expect(await card(page, '储值券').textContent()).toContain('￥50')
})

test('the wallet leads to the centre; a typed number activates once, and a scanned foreign link sends nothing', async () => {
  const page = await shop.open(couponPage('user-list', 'navTabCur=1'), { signedIn })
  await top(page).getByRole('button', { name: '抖音对券' }).waitFor()
  await tap(page, '领券中心')
  await arrives(page, 'coupon-centre')
  await page.goBack()
  await tap(page, '更多')
  await tap(page, '激活')
  await arrives(page, 'coupon-activation')
  await tap(page, '激活')
  await page.getByText('请先输入要激活的券号').waitFor()
  await page.getByPlaceholder('请输入要激活的券码号').fill('880001')
  await tap(page, '激活')
  await confirm(page, '激活成功')
  await tap(page, '激活')
  await confirm(page, '该券已被激活')

  async function scan(origin: string) {
    await tap(page, '扫一扫')
    await page.getByPlaceholder('输入条形码或链接').fill(`${origin}/cfshop-h5/ma/couponActivation?id=880003`)
    await page.keyboard.press('Enter')
  }
  await scan('https://other.example')
  await page.getByText('未识别到内容').waitFor()
  await scan(new URL(page.url()).origin)
  await confirm(page, '激活成功')
  await arrives(page, 'coupon-activation')
  await page.goBack()
  await sees(page, '开业纪念券')
})

test('a guest who follows an activation link signs in and lands on the tab of the new coupon', async () => {
  const page = await shop.open(couponPage('activation', 'scene=id%3D880002'))
  await signInAsSecond(page)
  await confirm(page, '激活成功')
  await arrives(page, 'navTabCur=2')
  await sees(page, '开业停车礼')
})

test('the message about a wrong code closes no page that the next link has opened', async () => {
  const page = await shop.open(couponPage('activation', 'scene=1'), { signedIn })
  await page.getByText('二维码错误').waitFor()
  await follow(page, '/pages/article/article-info/index?id=701')
  await arrives(page, 'article-info')
  await confirm(page, '二维码错误')
  await tap(page, '返回')
  await arrives(page, 'coupon-activation')
})

async function standInTown(page: Page) {
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation({ latitude: 30.26, longitude: 120.2 })
}

test('a source code that names no store leaves the choice to the member', async () => {
  const page = await shop.open(couponPage('tiktok', 'sf=1'), { signedIn, before: standInTown })
  await sees(page, '请选择门店')
  await apiIdle(page)
  await sees(page, '请选择门店')
})

test('a voucher is exchanged once, at the nearest store or a chosen one', async () => {
  const page = await shop.open(couponPage('tiktok'), { signedIn, before: standInTown })
  await tap(page, '青禾百货 东门店')
  await openTab(page, '宁波')
  await top(page).getByText('江北店').tap()
  await sees(page, '青禾百货 江北店')
  await top(page).getByPlaceholder('请输入抖音券码').fill('DY20260001')
  await tap(page, '查询')
  await top(page).getByText('使用须知').first().tap()
  await sees(page, '限所选门店使用')
  await tap(page, '关闭')

  await refuseOnce(page, byMethod('exchangedouyin'))
  await tap(page, '确认兑换')
  await confirm(page, REFUSED.msg)
  await tap(page, '确认兑换')
  await page.getByRole('dialog').getByRole('button', { name: '去使用' }).tap()
  await arrives(page, 'coupon-user-list')
  expect(held(shop.store, '团购 100')).toMatchObject([{ marketStore: '301' }])
  await page.goBack()
  await sees(page, '去使用')
  expect(await top(page).getByText('确认兑换').count()).toBe(0)
  await page.reload()
  await sees(page, '抖音券已兑换')
  await tap(page, '去使用')
  await arrives(page, 'coupon-user-list')
})

test.each([
  'offline-detail-plus',
  'shop-list',
  'nopay-list',
  'give',
  'give-history',
  'user-list',
  'centre',
  'tiktok',
])('a guest is sent to sign in from %s', async (name) =>
  arrives(await shop.open(couponPage(name, 'id=1')), `/pages/login/index?reUrl=${couponPage(name, 'id=1')}`),
)
