import type { Route } from 'playwright-core'
import { expect, test } from 'vitest'
import type { CardPreOrder } from '@/api/card-faces'
import { inDays } from '@demo/state/basics'
import { giftUser, respond, watchSent } from '../../../../tests/gift'
import { dismiss, scrollTo } from '../../../../tests/phone'
import { useShop } from '../../../../tests/shop'
import { arrives, confirm, follow, hold, loseResponse, signIn, tap } from '../../../../tests/steps'

const shop = useShop()

const DIY = '/pages/gift/diy/'
const FACE = '/pictures/gift/diy/themes/7111.png'
const face = `imageUrl=${encodeURIComponent(FACE)}&cardFaceId=7111&collected=0`

async function open(address: string, signedIn: boolean | 'second' = true) {
  const user = giftUser(await shop.open(address, { signedIn }))
  return {
    ...user,
    /** Chooses one of each named gift. */
    async add(...gifts: string[]) {
      for (const gift of gifts)
        await user.top.locator('.gift-row', { hasText: gift }).getByLabel('增加数量').tap()
    },
    async pays(outcome: '确认支付' | '取消支付' = '确认支付') {
      await tap(user.page, '确定')
      await user.page.getByRole('button', { name: outcome }).tap()
    },
  }
}

const ordersOf = () => shop.store.state.orders.of(shop.store.state.members.first)

test('a gift for a group is prepared, sent by its link, and taken line by line', async () => {
  const giver = await open(`${DIY}select-prezzie/index?${face}&diyCardType=2`)
  await giver.page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  const submits = watchSent(giver.page, '/orderSubGeneral')
  await tap(giver.page, '下一步')
  await giver.isTold('请选择要赠送的礼品卡!')
  // The last one stands on the list's second page.
  await giver.add('下午茶礼卡', '一杯奶茶礼卡')
  await scrollTo(giver.page, 2000)
  await giver.add('任意买礼卡')
  const [quantity] = await giver.top.getByLabel('数量', { exact: true }).all()
  await quantity.fill('1000')
  await quantity.blur()
  await giver.isTold('该宝贝不能购买更多了~')
  await quantity.fill('2')
  await quantity.blur()
  await tap(giver.page, '明细')
  await giver.sees('已选4件礼物')
  await giver.top.getByLabel('关闭').tap()
  await tap(giver.page, '下一步')

  await arrives(giver.page, 'order-confirm')
  await tap(giver.page, /同意并支付/)
  await giver.isTold('请写下你的祝福!')
  await giver.top.getByRole('radio', { name: /发到群里拼手气/ }).tap()
  await giver.top.getByPlaceholder('点此处输入').fill('大家辛苦了')
  await tap(giver.page, '同意并支付¥195.90')
  await giver.pays()
  await giver.isTold('支付成功')
  // The gift is ready a few seconds after its payment, however slow the phone is.
  const [order] = ordersOf()
  order.paymentTime = inDays(1)
  await confirm(giver.page, '支付成功')
  await arrives(giver.page, `${DIY}gift/index`)
  await giver.sees('礼物准备中，请稍等~')
  order.paymentTime = inDays(-0.1)
  expect(submits.map(({ body }) => body)).toEqual([
    expect.objectContaining({
      ...{ orderType: 7, distributionMode: -1, diyCardUrl: FACE, diyCardPrice: '195.90' },
      ...{ wishWord: '大家辛苦了', cardSendType: 1 },
    }),
  ])

  await tap(giver.page, '发至群聊')
  await tap(giver.page, '复制链接')
  await giver.isTold('链接已复制')
  const link = new URL(await giver.page.evaluate(() => navigator.clipboard.readText())).hash.slice(1)
  await giver.follows(link)
  await tap(giver.page, '自己拆1件')
  await giver.sees(/“小禾”收到/)

  const friend = await open(link, 'second')
  const takes = watchSent(friend.page, '/gifttransfer/receive')
  // The receiver has a new number since, set on another phone: the old one may be somebody else's by now.
  const { giftCards, members } = shop.store.state
  members.changePhone(members.second, '13800138009')
  await tap(friend.page, '拆开礼物')
  await friend.sees('共4件礼物，已领取2件')
  await friend.sees(/“阿澄”收到/)
  expect(takes[0].body).toMatchObject({ mobile: '13800138009', operType: 1 })
  expect(giftCards.of(members.second).at(-1)!.imgUrl).toBe(FACE)
})

test('an order of cards that lies below another one is still its own after a reload', async () => {
  const chooser = `${DIY}select-prezzie2/index?${face}&diyCardType=1`
  const user = await open(chooser)
  async function order(value: string) {
    await user.top.getByPlaceholder('请输入10-5000整数').fill(value)
    await tap(user.page, '下一步')
    await arrives(user.page, 'order-confirm')
    await user.sees(`同意并支付¥${value[0]}`)
  }
  await order('300')
  await user.follows(chooser)
  await arrives(user.page, 'select-prezzie2')
  await order('2000')
  await user.page.goBack()
  await arrives(user.page, 'select-prezzie2')
  await user.page.goBack()
  await arrives(user.page, 'order-confirm')
  await user.page.reload()
  await user.sees('同意并支付¥3')
})

test('once an order of cards is paid, the next choice begins anew, also after a link to a tab', async () => {
  const CHOICE = `${DIY}select-prezzie/index?${face}&diyCardType=2`
  const buyer = await open(CHOICE)
  await buyer.add('下午茶礼卡')
  await tap(buyer.page, '下一步')
  await buyer.top.getByRole('radio', { name: /^生日快乐/ }).tap()
  await tap(buyer.page, /同意并支付/)
  await buyer.pays()
  await buyer.isTold('支付成功')
  await follow(buyer.page, '/pages/home/index')
  await arrives(buyer.page, '/pages/home/index')
  await follow(buyer.page, CHOICE)
  const line = buyer.top.locator('.gift-row', { hasText: '下午茶礼卡' })
  await line.getByLabel('增加数量').waitFor()
  expect(await line.getByLabel('数量', { exact: true }).count()).toBe(0)
})

test('gifts that were paid while the phone had reloaded the app are not chosen again', async () => {
  const buyer = await open(`${DIY}select-prezzie/index?${face}&diyCardType=2`)
  await buyer.add('下午茶礼卡')
  await tap(buyer.page, '下一步')
  await buyer.top.getByRole('radio', { name: /^生日快乐/ }).tap()
  const placed = buyer.page.waitForResponse('**/orderSubGeneral')
  await tap(buyer.page, /同意并支付/)
  await tap(buyer.page, '确定')
  await buyer.page.getByRole('button', { name: '确认支付' }).waitFor()
  await placed

  shop.store.state.orders.pay(shop.store.state.members.first, ordersOf()[0], '1')
  await buyer.page.reload()
  await buyer.isTold('支付成功')
  await buyer.page.goBack()
  await arrives(buyer.page, 'select-prezzie')
  await buyer.sees('￥0.00')
})

test('gifts stay chosen when the sign-in runs out after a look at their order', async () => {
  const CHOICE = `${DIY}select-prezzie/index?${face}&diyCardType=2`
  const buyer = await open(CHOICE)
  await buyer.add('下午茶礼卡')
  await tap(buyer.page, '下一步')
  await arrives(buyer.page, 'order-confirm')
  await buyer.page.goBack()
  await buyer.add('蛋糕礼卡')
  await respond(buyer.page, '/orderGenerate', { code: 60001, msg: 'session过期' }, { times: 1 })
  await tap(buyer.page, '下一步')
  await signIn(buyer.page)
  await arrives(buyer.page, 'select-prezzie')
  await tap(buyer.page, '明细')
  await buyer.sees('已选2件礼物')
})

test('physical cards go where the screen says, at the price of that delivery', async () => {
  const user = await open(`${DIY}select-prezzie2/index?${face}&diyCardType=1`)
  const submits = watchSent(user.page, '/orderSubGeneral')
  const value = user.top.getByPlaceholder('请输入10-5000整数')
  await tap(user.page, '下一步')
  await user.isTold('请选择卡面值!')
  await value.fill('5')
  await value.blur()
  await user.isTold('请输入10-5000整数!')
  await user.top.getByLabel('增加数量').tap()
  await value.pressSequentially('200')
  await user.top.getByLabel('增加数量').tap()
  await user.sees(/400/)
  // Another value begins with one card again.
  await value.fill('300')
  await user.top.getByLabel('增加数量').tap()
  await user.sees(/600/)
  await tap(user.page, '下一步')

  await arrives(user.page, 'order-confirm')
  await user.sees('购物卡发货时效说明:')
  await user.top.getByRole('button', { name: '同意并支付¥618.00' }).waitFor()
  // The price of the pick-up comes late: until then nothing is ordered at the old one.
  await respond(user.page, '/orderGenerate', { code: 1, msg: '暂时不能下单' }, { times: 1 })
  await user.top.getByRole('tab', { name: '到店自提' }).tap()
  await dismiss(user.page)
  await user.sees(/青禾百货总店/)
  // The freight belongs to the old total, and goes with it.
  await user.sees('运费金额')
  await tap(user.page, /同意并支付/)
  await user.isTold('订单金额已更新，请确认后再提交')
  await user.top.getByText('运费金额').waitFor({ state: 'hidden' })
  await tap(user.page, '同意并支付¥610.00')
  await user.pays()
  await confirm(user.page, '支付成功')
  await arrives(user.page, 'order-pay-result')
  expect(submits).toHaveLength(1)
  expect(submits[0].body).toMatchObject({
    ...{
      distributionMode: '1',
      shopTakeAddressIdMap: { 308: '1601000000000000001' },
      diyCardPrice: '610.00',
    },
    takeTime: expect.stringMatching(/^\d{4}-/),
  })
  // What was bought is not chosen any more. The back key first closes the pop-up with the rewards.
  const rewards = user.top.getByRole('dialog')
  await rewards.waitFor()
  await user.page.goBack()
  await rewards.waitFor({ state: 'hidden' })
  await user.page.goBack()
  await arrives(user.page, 'select-prezzie2')
  await tap(user.page, '下一步')
  await user.isTold('请选择卡面值!')
})

test('an order whose response was lost is found among the orders, and not placed again', async () => {
  const user = await open(`${DIY}select-prezzie2/index?${face}&diyCardType=1`)
  const before = ordersOf().length
  await loseResponse(user.page, '**/orderSubGeneral')
  await user.top.getByRole('radio', { name: '500', exact: true }).tap()
  await tap(user.page, '下一步')
  await arrives(user.page, 'order-confirm')
  await user.sees('柳浪小区')
  await tap(user.page, '同意并支付¥513.00')
  await arrives(user.page, 'order-list')
  expect(ordersOf()).toHaveLength(before + 1)
})

test('cards are ordered by express without a position, and for a pick-up only with its time', async () => {
  const { addresses, members } = shop.store.state
  for (const address of addresses.of(members.first)) Object.assign(address, { latitude: '', longitude: '' })
  const user = await open(`${DIY}select-prezzie2/index?${face}&diyCardType=1`)
  await respond(user.page, '/deliverytimeperiod/oneself', { code: 1, msg: '繁忙' }, { times: 1 })
  const submits = watchSent(user.page, '/orderSubGeneral')
  await user.top.getByRole('radio', { name: '500', exact: true }).tap()
  await tap(user.page, '下一步')
  await arrives(user.page, 'order-confirm')
  await user.top.getByRole('tab', { name: '到店自提' }).tap()
  await dismiss(user.page)
  await tap(user.page, '同意并支付¥505.00')
  await user.isTold('可选时间加载中，请稍后再提交')
  expect(submits).toEqual([])

  await user.top.getByRole('tab', { name: '快递发货' }).tap()
  await user.sees('柳浪小区')
  await tap(user.page, '同意并支付¥513.00')
  await user.pays()
  await confirm(user.page, '支付成功')
  await arrives(user.page, 'order-pay-result')
})

test('cards that name no way of delivery are picked up', async () => {
  const user = await open(`${DIY}select-prezzie2/index?${face}&diyCardType=1`)
  const withoutModes = async (route: Route) => {
    const response = await route.fetch()
    const json = (await response.json()) as { data: CardPreOrder }
    delete json.data.availableSpuVos![0].distributionMode
    await route.fulfill({ response, json })
  }
  await user.page.route('**/orderGenerate', withoutModes, { times: 1 })
  await user.top.getByRole('radio', { name: '500', exact: true }).tap()
  await tap(user.page, '下一步')
  await arrives(user.page, 'order-confirm')
  await user.sees(/青禾百货总店/)
  await tap(user.page, '同意并支付¥505.00')
  await user.pays()
  await user.isTold('支付成功')
})

test('an order whose payment is put off waits in the order list, from which the gift is given', async () => {
  const user = await open(`${DIY}select-prezzie/index?${face}`)
  await user.add('蛋糕礼卡')
  await tap(user.page, '下一步')
  await arrives(user.page, 'order-confirm')
  await user.top.getByRole('radio', { name: /发到群里拼手气/ }).tap({ force: true })
  await user.isTold('当前仅有1份礼品，无法选择拼手气')
  await user.top.getByRole('radio', { name: /^生日快乐/ }).tap()
  const before = ordersOf().length
  await tap(user.page, /同意并支付/)
  await user.top.getByLabel('关闭').tap()
  await arrives(user.page, 'order-list')
  expect(ordersOf()).toHaveLength(before + 1)

  const [order] = ordersOf()
  shop.store.state.orders.pay(shop.store.state.members.first, order, '1')
  await respond(user.page, `/getGiftCardInfo/${order.orderNo}`, { code: 1, msg: '繁忙' }, { times: 1 })
  await user.follows(`${DIY}gift/index?cardSendType=0&orderNo=${order.orderNo}`)
  await dismiss(user.page)
  await tap(user.page, '重试')
  await tap(user.page, '送给自己')
  await confirm(user.page, '领取成功!')
  await arrives(user.page, 'receive/index')
  await user.sees(/“小禾”收到“蛋糕礼卡”/)

  // It is not offered to a friend on any way back.
  await user.page.goBack()
  await arrives(user.page, 'my-gift-card')
  await user.follows(`${DIY}gift/index?cardSendType=0&orderNo=${order.orderNo}`)
  await tap(user.page, '查看领取详情')
  await arrives(user.page, 'receive/index')
})

test('saved faces: one is taken out, the list goes on without a gap, and it is put back', async () => {
  const user = await open(`${DIY}my-cardface/index`)
  const faces = user.top.locator('.face')
  const release = await hold(user.page, /collect-list.*current=2/)
  await faces.nth(9).waitFor()
  await faces.first().getByLabel('取消收藏').tap()
  await user.isTold('取消成功')
  release()
  await expect.poll(() => faces.count()).toBe(12)
  await faces.first().getByLabel('收藏', { exact: true }).tap()
  await user.isTold('收藏成功')
  await faces.nth(1).getByLabel('取消收藏').tap()
  await faces.nth(1).getByLabel('收藏', { exact: true }).waitFor()
  await faces.nth(1).getByLabel('卡面 2').tap()
  await arrives(user.page, 'collected=0')
  await user.page.goBack()

  // Two designs may have the id of the background that both were made from.
  const records = ['paper', 'blossom'].map((name) => ({ id: 7003, content: `/pictures/${name}.png` }))
  await respond(user.page, '/collect-list', { code: 0, data: { records } })
  await respond(user.page, '/cancel-collect/7003', { code: 0 })
  await user.top.getByRole('tab', { name: '实体卡面' }).tap()
  await expect.poll(() => faces.count()).toBe(2)
  await faces.nth(1).getByLabel('取消收藏').tap()
  await faces.nth(1).getByLabel('收藏', { exact: true }).waitFor()

  const newcomer = await open(`${DIY}my-cardface/index`, 'second')
  await tap(newcomer.page, '返回礼品卡首页')
  await arrives(newcomer.page, '/pages/gift/gift-card/index')
})

test('a gift that nobody took has gone back, and pages without their record say so', async () => {
  const late = '1791000000000000001'
  const giver = await open(`${DIY}receive/index?id=${late}`)
  await expect.poll(() => giver.top.getByText('超时已退回').count()).toBe(3)
  const stranger = await open(`${DIY}receive/index?id=${late}`, 'second')
  await stranger.sees('超时已退回')
  expect(await stranger.top.getByLabel('拆开礼物').count()).toBe(0)
  for (const { top } of [giver, stranger]) expect(await top.getByText(/转发礼物|自己拆/).count()).toBe(0)

  await giver.follows(`${DIY}order-confirm/index?diyType=2`)
  await giver.sees('还没有选好礼品')
  await giver.follows(`${DIY}receive/index`)
  await giver.sees('这份礼物不存在')
  await giver.follows(`${DIY}gift/index`)
  await giver.sees('请从订单列表打开这份礼物')
})
