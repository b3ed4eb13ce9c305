import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { useShop } from '../../tests/shop'
import { arrives, confirm, follow, sees, tap, tapText, top } from '../../tests/steps'

/* What a member does on another phone while a page is open here. */

const shop = useShop()
const signedIn = true

const first = () => shop.store.state.members.first

test('an address or an invoice title that was deleted meanwhile is saved as a new one', async () => {
  const { addresses, invoices } = shop.store.state
  const page = await shop.open('/pages/user/user-address/list/index', { signedIn })
  await top(page)
    .getByRole('button', { name: /编辑|修改/ })
    .last()
    .tap()
  const name = top(page).getByPlaceholder('请输入姓名')
  await name.fill('林小满')
  addresses.of(first()).length = 0
  await tap(page, '立即保存')
  await sees(page, /林小满/)
  expect(addresses.of(first())).toMatchObject([{ userName: '林小满' }])

  const titles = invoices.titles(first())
  titles.push({ id: '1', invoiceType: '1', invoiceTitle: '甲' })
  await follow(page, '/pages/invoice/userInvoice/index')
  await top(page).getByRole('button', { name: '甲' }).tap()
  await top(page).getByPlaceholder('请输入发票抬头').fill('甲乙')
  titles.splice(
    titles.findIndex(({ id }) => id === '1'),
    1,
  )
  await tap(page, '提交')
  await top(page).getByRole('button', { name: '甲乙' }).waitFor()
  expect(titles.filter(({ invoiceTitle }) => invoiceTitle === '甲乙')).toHaveLength(1)
})

test('a change of the profile leaves its other fields as they are by now', async () => {
  const page = await shop.open('/pages/user/user-info/index', { signedIn })
  await sees(page, '我的二维码')
  Object.assign(first(), { nickName: '岚岚', birthday: '1996-08-12' })
  const sex = first().sex === '1' ? '女' : '男'
  await page.getByRole('radio', { name: sex }).tap()
  await expect.poll(() => first().sex).toBe(sex === '男' ? '1' : '2')
  expect(first()).toMatchObject({ nickName: '岚岚', birthday: '1996-08-12' })
  await sees(page, '岚岚')
})

test('a gift-card amount that was spent at a till goes with the first refusal', async () => {
  const { giftCards } = shop.store.state
  const record = {
    source: 2,
    shoppingCarItemIds: { spuId: '5008', skuId: '500801', quantity: 1, specInfo: '' },
  }
  const page = await shop.open('/pages/order/order-confirm/index', {
    signedIn,
    before: (opened) =>
      opened.addInitScript(
        (text) => void (localStorage['shop.param-orderConfirm'] ??= text),
        JSON.stringify(record),
      ),
  })
  await top(page).getByRole('button', { name: '红包礼品卡' }).tap()
  await tapText(page, '自定义使用')
  await page.getByLabel('使用礼品卡金额').fill('50')
  await tap(page, '确定')
  await top(page)
    .getByRole('button', { name: /^红包礼品卡.*50/ })
    .waitFor()
  giftCards.spend(first(), giftCards.balance(first()), { billNo: '1', channel: '门店', shopName: '西林店' })
  await tap(page, '提交订单')
  await confirm(page, '礼品卡')
  await top(page)
    .getByRole('button', { name: /^红包礼品卡.*50/ })
    .waitFor({ state: 'detached' })
})

test('goods that were sold out meanwhile say so after a refused tap', async () => {
  const { catalogue } = shop.store.state
  const { sku } = catalogue.sku('520301')
  const page = await shop.open('/pages/goods/goods-detail/index?id=5203', { signedIn })
  await tap(page, '加入购物车')
  await page.getByText('加购成功').waitFor()
  sku.stock = 0
  await tap(page, '加入购物车')
  await confirm(page, '商品已售罄')
  await top(page).getByRole('button', { name: '到货提醒' }).waitFor()
})

test('bargain goods that were ordered meanwhile lead to the orders', async () => {
  const { bargains, members, orders } = shop.store.state
  const page = await shop.open('/pages/bargain/bargain-detail/index?id=95027&conferencehall=901', {
    signedIn,
  })
  await tap(page, /^预计邀请1人帮砍/)
  await page.getByRole('button', { name: '复制链接' }).waitFor()
  const bargain = bargains.own(first(), bargains.item('95027')!)!
  bargains.cut(bargain, { userId: members.second.id, nickName: '', headimgUrl: '' } as never)
  await page.reload()
  const buy = top(page).getByRole('button', { name: /支付/ }).last()
  await buy.waitFor()
  bargains.ordered(first(), '95027', orders.of(first())[0])
  await buy.tap()
  await confirm(page, '该商品您已下单')
  await tap(page, '查看订单')
  await arrives(page, '/pages/order/order-list/index')
})

test('a bag that was taken back meanwhile leads to the list', async () => {
  const { lockers } = shop.store.state
  const rental = lockers.of(first()).find(({ orderType }) => Number(orderType) === 0)!
  const page = await shop.open('/pages/storagelocker/order', { signedIn })
  await sees(page, '取包')
  rental.orderType = 1 as never
  await tap(page, /取包/)
  await confirm(page, '该寄存已结束')
  await arrives(page, '/pages/storagelocker/order')
})

test('a message that was deleted meanwhile opens without a word', async () => {
  const page = await shop.open('/pages/message/list/index', { signedIn })
  const other = await shop.open('/pages/message/list/index', { signedIn })
  const message = (phone: Page) => phone.locator('#messageItemLongPress').first()
  const id = await message(page).getAttribute('data-messageId')
  await message(other).locator('p').first().hover()
  await other.mouse.down()
  await other.locator('#messageItemDelBtn').waitFor()
  await other.mouse.up()
  await tap(other, '删除')
  await other.locator(`[data-messageId="${id}"]`).first().waitFor({ state: 'detached' })
  const marked = page.waitForResponse('**/pushinternalmsg/update')
  await message(page).locator('#messageItemDetail, #messageItemContent').first().tap()
  await marked
  expect(await page.locator('#overlays .van-dialog').count()).toBe(0)
})

test('without tickets that are left there is nothing to refund', async () => {
  const { memberActivities } = shop.store.state
  const order = memberActivities.ordersOf(first()).find(({ activity }) => activity.id === '409')!
  const page = await shop.open(`/pages/memberactivity/application-detail/index?id=${order.id}`, { signedIn })
  await tap(page, '申请退款')
  await sees(page, '提交')
  memberActivities.refund(first(), { orderId: order.id, refundQuantity: order.usableNum })
  await follow(page, '/pages/article/article-list/index')
  await tap(page, '返回')
  await sees(page, '没有可退的门票')
})
