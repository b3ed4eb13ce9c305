import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { passTime, withClock } from '../../../../tests/clock'
import { nativeSide } from '../../../../tests/native'
import { drag, pullDown, scrollTo, watchQueries } from '../../../../tests/phone'
import { useShop } from '../../../../tests/shop'
import {
  arrives,
  choose,
  confirm,
  expireNext,
  hold,
  loseResponse,
  openTab,
  pay,
  press,
  refuseOnce,
  sees,
  signIn,
  tap,
  top,
} from '../../../../tests/steps'

const shop = useShop()

const open = (query = '', before?: (page: Page) => unknown) =>
  shop.open(`/pages/order/order-list/index${query}`, { signedIn: true, before })
const card = (page: Page, text: string) => top(page).locator('.frame', { hasText: text }).first()
const tapOn = (page: Page, text: string, name: string) =>
  press(card(page, text).getByRole('button', { name }))
const stored = (id: string) => shop.store.state.orders.get(shop.store.state.members.first, id)

test('pages to its end, and queries by tab, submitted search and filters', async () => {
  const page = await open()
  await sees(page, '待付款')
  // While the cards are being measured, both buttons may move out of reach again.
  for (const last of [page.getByText('没有更多了'), card(page, '运动手表')])
    await expect.poll(() => scrollTo(page, 1e6).then(() => last.count())).toBe(1)

  const queries = watchQueries(page, '/orderinfo/page')
  const lastQuery = () => expect.poll(() => queries.at(-1))
  const paging = { searchCount: 'false', current: '1', size: '10', ascs: '', descs: 'create_time' }
  await page.locator('#order-tab-2').tap()
  await lastQuery().toEqual({ ...paging, status: '2', name: '' })

  const field = page.getByPlaceholder('搜索我的订单')
  // Suggestions of the keyboard end in a blank.
  await field.fill('口红 ')
  await field.press('Enter')
  await lastQuery().toEqual({ ...paging, name: '口红' })

  await tap(page, '筛选')
  for (const name of ['近一个月', '青禾美妆', '近一个月', '确认']) await tap(page, name)
  await lastQuery().toEqual({ ...paging, orderSource: 'beauty' })
  await field.tap()
  await page.locator('#btn-history').tap()
  await lastQuery().toEqual({ ...paging, orderSource: 'beauty', name: '口红' })
  await tap(page, '筛选')
  await tap(page, '重置')
  await lastQuery().toEqual({ ...paging, name: '口红' })

  await top(page).locator('.van-overlay').filter({ visible: true }).waitFor({ state: 'detached' })
  const count = queries.length
  await pullDown(page)
  await expect.poll(() => queries.length).toBe(count + 1)

  await field.tap()
  await page.locator('#btn-history-clear').tap()
  await confirm(page, '确认删除全部历史记录？')
  expect(await page.evaluate(() => localStorage.getItem('shop.searchMyOrderList'))).toBe('[]')
})

test('a link to another status leads on to the whole list, a reload keeps the tab, and back ends a search', async () => {
  const page = await shop.open('/pages/order/order-list/index?status=3', { signedIn: true, phone: 'android' })
  await sees(page, '已完成')
  await openTab(page, '全部')
  await sees(page, '待付款')
  await openTab(page, '待收货')
  await arrives(page, 'status=2')
  await page.reload()
  const tab = top(page).getByRole('tab', { name: '待收货', selected: true })
  await tab.waitFor()

  await page.getByPlaceholder('搜索我的订单').tap()
  await tab.waitFor({ state: 'detached' })
  await nativeSide(page).pressBack()
  await tab.waitFor()
  await page.getByPlaceholder('搜索我的订单').tap()
  await tab.waitFor({ state: 'detached' })
})

test('a pull that begins on the skeleton goes on when the orders replace it', async () => {
  const page = await open()
  await sees(page, '待付款')
  const release = await hold(page, '**/orderinfo/page*')
  await page.locator('#order-tab-2').tap()
  await top(page).locator('.skeleton').waitFor()
  const queries = watchQueries(page, '/orderinfo/page')

  await drag(page, [160, 200], [0, 160], async () => {
    release()
    await top(page).locator('.skeleton').waitFor({ state: 'detached' })
    queries.length = 0
  })
  await expect.poll(() => queries.length).toBe(1)
})

test('an order that has just come under the finger takes no tap that was meant for another', async () => {
  const page = await open('?status=0')
  const button = card(page, '明前龙井').getByRole('button', { name: '取消订单' })
  const { x, y } = (await button.boundingBox())!
  await card(page, '明前龙井').getByText('明前龙井').tap()
  await arrives(page, '/pages/order/order-detail/index')

  const { members, orders } = shop.store.state
  orders.record(members.first, {
    lines: [{ skuId: '500101' }],
    fields: { createTime: '2099-01-01 12:00:00' },
  })
  const tapped = page.evaluate(
    ([x, y]) =>
      new Promise<void>((resolve) => {
        const list = document.querySelector('.page-view')!
        const first = () => list.querySelector('[data-index="0"]')?.textContent.slice(0, 30)
        const before = first()
        new MutationObserver((_changes, observer) => {
          if (first() === before) return
          observer.disconnect()
          ;(document.elementFromPoint(x, y) as HTMLElement).click()
          resolve()
        }).observe(list, { childList: true, subtree: true })
      }),
    [x + 9, y + 9],
  )
  await page.goBack()
  await tapped
  await tapOn(page, '明前龙井', '取消订单')
  await confirm(page, '确认取消该订单吗？')
  await card(page, '明前龙井').getByText('交易关闭').waitFor()
})

test('an order that runs out takes its pay sheet with it, and can be bought again', async () => {
  const page = await open('?status=0', withClock)
  await tapOn(page, '丹东草莓', '立即支付')
  await sees(page, '微信支付')
  await passTime(page, 61_000)
  await page.getByText('微信支付').waitFor({ state: 'hidden' })
  await card(page, '丹东草莓').getByText('交易关闭').waitFor()
  expect(await card(page, '丹东草莓').getByRole('checkbox').count()).toBe(0)
  await tapOn(page, '丹东草莓', '再次购买')
  await arrives(page, '/pages/shopping-cart/index')
})

test('a merged payment leaves out the ticked order that was cancelled', async () => {
  const page = await open('?status=0')
  for (const name of ['明前龙井', '轻量缓震跑鞋', '丝绒哑光口红'])
    await card(page, name).getByRole('checkbox').tap()
  await tapOn(page, '轻量缓震跑鞋', '取消订单')
  await confirm(page, '确认取消该订单吗？')
  await sees(page, '已选 2 单')

  await refuseOnce(page, '**/orderinfo/9002')
  await tapOn(page, '轻量缓震跑鞋', '删除订单')
  await confirm(page, '确认删除该订单吗？')
  await confirm(page, '暂时不能办理')
  await tapOn(page, '轻量缓震跑鞋', '删除订单')
  await confirm(page, '确认删除该订单吗？')
  await card(page, '轻量缓震跑鞋').waitFor({ state: 'detached' })

  await tap(page, '合并付款')
  await page.getByRole('dialog').getByRole('button', { name: '立即支付' }).tap()
  await pay(page)
  await arrives(page, '/pages/order/order-pay-result/index?paymentPrice=496.90')
  expect(['9001', '9003'].map((id) => stored(id).status)).toEqual(['1', '1'])
})

test('the orders of a merged payment are still ticked after a new sign-in', async () => {
  const page = await open()
  await openTab(page, '待付款')
  for (const name of ['明前龙井', '轻量缓震跑鞋']) await card(page, name).getByRole('checkbox').tap()
  await tap(page, '合并付款')
  await expireNext(page, '**/mallapi/orderinfo/payOrder-zt')
  await page.getByRole('dialog').getByRole('button', { name: '立即支付' }).tap()
  await signIn(page)
  await sees(page, '已选 2 单')
})

test('no merged payment begins while one of its orders is being cancelled', async () => {
  const page = await open('?status=0')
  for (const name of ['明前龙井', '轻量缓震跑鞋']) await card(page, name).getByRole('checkbox').tap()
  const release = await hold(page, '**/orderinfo/cancel/**')
  await tapOn(page, '轻量缓震跑鞋', '取消订单')
  await confirm(page, '确认取消该订单吗？')
  await top(page).getByRole('button', { name: '合并付款' }).and(page.locator('[aria-busy=true]')).waitFor()
  release()
  await sees(page, '已选 1 单')
  await tap(page, '合并付款')
  await page.getByRole('dialog').getByRole('button', { name: '立即支付' }).waitFor()
})

test('goods that may be in the cart already are not added again before the buyer has looked', async () => {
  const page = await open('?status=5')
  const { first } = shop.store.state.members
  const count = () => shop.store.state.carts.of(first).length
  await loseResponse(page, '**/shoppingcart/batch*')
  await top(page).getByRole('button', { name: '再次购买' }).first().tap()
  await confirm(page, '接口请求出错')
  await choose(page, '商品可能已加入购物车', '去查看')
  await arrives(page, '/pages/shopping-cart/index')
  expect(count()).toBeGreaterThan(0)
})

test('reminds the shop, shows the pick-up code and finds both pick-up places on the map', async () => {
  const page = await open('?status=1')
  await tapOn(page, '18:00', '我要催单')
  await sees(page, /我们应在 .+ 18:00 前发货，/)
  await page.locator('#btn-reminder-connect').tap()
  // A browser can't open WeChat.
  await confirm(page, '请拨打')
  await tap(page, '我知道了')

  await tapOn(page, '手持化妆镜', '自提码')
  await page.getByAltText('二维码').waitFor()
  await page.getByRole('dialog').filter({ hasText: '自提码' }).getByLabel('关闭').tap()
  for (const name of ['手持化妆镜', '紫砂茶壶']) {
    await card(page, name).locator('#self-pickup-location').tap()
    await page.locator('.leaflet-container').waitFor()
    await page.locator('.location').getByLabel('返回').tap()
    await page.locator('.leaflet-container').waitFor({ state: 'detached' })
  }
})

test('the menu holds the actions behind the third, and a receipt reloads the card', async () => {
  const page = await open('?status=2')
  await tapOn(page, '明前龙井', '更多')
  expect(await page.getByRole('menuitem').allInnerTexts()).toEqual(['查看发票', '联系客服'])
  await tapOn(page, '明前龙井', '确认收货')
  await confirm(page, '是否确认收货吗？')
  await card(page, '明前龙井').getByText('去评价').waitFor()
  expect(await page.getByRole('menuitem').count()).toBe(0)
})

test('of 500 orders only those near the screen are rendered', async () => {
  const records = Array.from({ length: 500 }, (_order, id) => ({
    id,
    listOrderItem: [{ id, spuName: `商品${id}` }],
  }))
  const page = await open('', (page) =>
    page.route('**/orderinfo/page?*', (route) =>
      route.fulfill({
        json: { code: 0, data: { records: route.request().url().includes('current=1&') ? records : [] } },
      }),
    ),
  )
  await sees(page, '商品0')
  await expect.poll(() => scrollTo(page, 1e7).then(() => page.getByText('商品499').count())).toBe(1)
  expect(await page.locator('.frame').count()).toBeLessThan(30)
})

test('the personal tab counts a receipt, and the next page skips no order for it', async () => {
  const { members, orders } = shop.store.state
  const shipped = () => orders.of(members.first).filter(({ status }) => status === '2')
  while (shipped().length < 12) {
    const createTime = `2020-01-${30 - shipped().length} 12:00:00`
    orders.record(members.first, {
      lines: [{ skuId: '500101' }],
      fields: { status: '2', isPay: '1', createTime },
    })
  }
  const page = await shop.open('/pages/tab-personal/index', { signedIn: true })
  const shortcut = page.locator('#goOrderList2')
  await shortcut.getByText('12').waitFor()
  await shortcut.tap()
  await tap(page, '确认收货')
  await confirm(page, '是否确认收货吗？')
  await sees(page, '去评价')
  await expect.poll(() => scrollTo(page, 1e6).then(() => top(page).getByText('没有更多了').count())).toBe(1)
  await top(page).locator('[data-index="11"]').waitFor()
  await page.goBack()
  await shortcut.getByText('11').waitFor()
})
