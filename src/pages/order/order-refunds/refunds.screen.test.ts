import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { apiIdle } from '../../../../tests/clock'
import { scrollTo, watchQueries } from '../../../../tests/phone'
import { useShop } from '../../../../tests/shop'
import {
  arrives,
  confirm,
  follow,
  hold,
  loseResponse,
  press,
  refuseOnce,
  sees,
  tap,
  top,
  watchBodies,
} from '../../../../tests/steps'

const shop = useShop()

const open = (url: string) => shop.open(`/pages/order/${url}`, { signedIn: true })

async function apply(page: Page, type: string) {
  await top(page).getByRole('radio', { name: type, exact: true }).tap()
  await top(page).getByRole('button', { name: '退款原因' }).tap()
  await page.getByRole('radio', { name: '质量问题' }).tap()
  await tap(page, '确定')
  // Also while the order is busy with another application.
  await top(page).getByRole('button', { name: '确认并提交' }).tap()
  await confirm(page, '确认提交退款申请吗？')
}

test('a return is applied for, gets its waybill number and is withdrawn', async () => {
  const page = await open('order-refunds/submit/index?orderItemId=931301')
  const applications = watchBodies(page, '/orderrefunds')
  await tap(page, '确认并提交')
  await page.getByText('请选择退款类型').waitFor()
  await page.getByRole('radio', { name: '退货退款' }).tap()
  await page.getByRole('button', { name: '退款原因' }).tap()
  await page.getByRole('radio', { name: '其他' }).tap()
  await tap(page, '确定')
  await tap(page, '确认并提交')
  await page.locator('.van-toast', { hasText: '请输入退款原因' }).waitFor()
  await page.getByPlaceholder('请输入退款原因').fill('左耳没有声音')
  await tap(page, '确认并提交')
  await confirm(page, '确认提交退款申请吗？')
  await sees(page, '售后仓')
  expect(applications).toEqual([{ orderItemId: '931301', status: '2', refundReson: '左耳没有声音' }])

  const waybills = watchBodies(page, '/orderlogistics')
  for (const number of ['  ', 'QH123']) {
    await page.getByPlaceholder('请输入物流单号').fill(number)
    await tap(page, '提交')
  }
  await page.getByText('提交成功').waitFor()
  expect(waybills).toEqual([{ logisticsNo: 'QH123', id: expect.any(String) }])

  await refuseOnce(page, '**/cancelrefund')
  await tap(page, '取消退款')
  await confirm(page, '暂时不能办理')
  await tap(page, '取消退款')
  await arrives(page, '/pages/order/order-refunds/index')
  const card = top(page).locator('.frame', { hasText: '降噪耳机' })
  await card.getByText('已撤销').waitFor()

  await press(card.getByRole('button', { name: '查看详情' }))
  await sees(page, '左耳没有声音')
  expect(await top(page).getByPlaceholder('请输入物流单号').count()).toBe(0)
})

test('a freight refund needs no reason and shows its own amount', async () => {
  const page = await open('order-refunds/submit/index?orderItemId=931101')
  const applications = watchBodies(page, '/orderrefunds')
  await page.getByRole('radio', { name: '退运费' }).tap()
  await tap(page, '确认并提交')
  await confirm(page, '确认提交退款申请吗？')
  await sees(page, '退款申请中')
  expect(applications).toEqual([{ orderItemId: '931101', status: '4', refundReson: '' }])

  const list = await open('order-refunds/index')
  await sees(list, /退款金额\s*.8\.00/)
})

test('after a refund of the freight the goods can be refunded too', async () => {
  const page = await open('order-list/index?status=1')
  const { spuName } = shop.store.state.orders.get(shop.store.state.members.first, '9304').listOrderItem[0]
  await press(page.locator('.frame', { hasText: spuName }).getByRole('button', { name: '申请退款' }))
  await arrives(page, 'submit/index?orderItemId=930401')
  await sees(page, /已退款金额：\s*.8\.00/)
  await page.getByRole('radio', { name: '退款', exact: true }).tap()
  await page.getByRole('button', { name: '退款原因' }).tap()
  await page.getByRole('radio', { name: '质量问题' }).tap()
  await tap(page, '确定')
  await tap(page, '确认并提交')
  await confirm(page, '确认提交退款申请吗？')
  await sees(page, '退款申请中')
  await sees(page, '包邮商品多收了运费')
  // While it is running, the application leads to its progress.
  await follow(page, '/pages/order/order-refunds/submit/index?orderItemId=930401')
  await arrives(page, 'form/index?orderItemId=930401')
})

test('an order hands over all its goods, also those with an earlier refund', async () => {
  const { members, orders } = shop.store.state
  const { listOrderItem } = orders.get(members.first, '9307')
  // Its freight.
  Object.assign(listOrderItem[0], { status: '3', refundAmount: 6 })
  const page = await open('order-list/index?status=1')
  const card = page.locator('.frame', { hasText: listOrderItem[1].spuName })
  await press(card.getByRole('button', { name: '申请退款' }))
  for (const { spuName } of listOrderItem) await sees(page, spuName)

  // The one that is left has all types, and its progress takes the waybill number.
  listOrderItem[0].status = '1'
  await follow(page, '/pages/order/order-refunds/submit/index?orderItemId=930701,930702&again')
  await top(page).getByRole('radio', { name: '退运费' }).waitFor()
  expect(await top(page).getByText(listOrderItem[0].spuName).count()).toBe(0)
  const applications = watchBodies(page, '/orderrefunds')
  await apply(page, '退货退款')
  await top(page).getByPlaceholder('请输入物流单号').waitFor()
  expect(applications).toEqual([{ orderItemId: '930702', status: '2', refundReson: '质量问题' }])
})

/** The store refunds at once: the goods, and the freight if it is named. */
const refundAtOnce = (page: Page, { freight = 0, isDone = (): boolean => true } = {}) =>
  page.route('**/mallapi/orderitem/*', async (route) => {
    const response = await route.fetch()
    const { data, ...rest } = await response.json()
    const refunded = {
      ...{ status: '3', statusDesc: '退款成功', marginPrice: 0, marginQuantity: 0 },
      refundPrice: data.paymentPrice + freight,
      refundQuantity: data.quantity,
    }
    await route.fulfill({ json: { ...rest, data: isDone() ? { ...data, ...refunded } : data } })
  })

test.each(['930301', '931101'])(
  'a refund at once of %s whose response is lost shows its progress',
  async (id) => {
    const page = await open(`order-refunds/submit/index?orderItemId=${id}`)
    let isDone = false
    await refundAtOnce(page, { isDone: () => isDone })
    await page.route('**/orderrefunds', async (route) => {
      await route.fetch()
      isDone = true
      await route.abort()
    })
    await apply(page, '退款')
    await arrives(page, `form/index?orderItemId=${id}`)
  },
)

test('an application stays open for the freight alone, and leads on when that is refunded too', async () => {
  const visit = (freight: number) =>
    shop.open('/pages/order/order-refunds/submit/index?orderItemId=931101', {
      signedIn: true,
      before: (phone) => refundAtOnce(phone, { freight }),
    })
  await arrives(await visit(8), 'form/index?orderItemId=931101')
  const page = await visit(0)
  await page.getByRole('radio', { name: '退运费' }).tap()
  await tap(page, '确认并提交')
  await confirm(page, '确认提交退款申请吗？')
  await arrives(page, 'form/index?orderItemId=931101')
})

test('goods stay out of an application once they are refunded, whatever became of their freight', async () => {
  const { members, orders } = shop.store.state
  const [fresh, , refunded] = orders.get(members.first, '9319').listOrderItem
  // A refund of its freight was withdrawn.
  refunded.status = '0'
  const page = await open('order-refunds/submit/index?orderItemId=931901,931903')
  await sees(page, fresh.spuName)
  expect(await page.getByText(refunded.spuName).count()).toBe(0)
  await follow(page, '/pages/order/order-refunds/submit/index?orderItemId=931903')
  await arrives(page, 'form/index?orderItemId=931903')
})

test('the freight of an order that was refunded with one of its goods is not offered with another', async () => {
  const page = await shop.open('/pages/order/order-refunds/submit/index?orderItemId=930701,930702', {
    signedIn: true,
    before: (phone) =>
      phone.route('**/orderitem/listByIds?*', async (route) => {
        const response = await route.fetch()
        const { data, ...rest } = await response.json()
        for (const [index, item] of data.entries()) {
          const refundPrice = item.paymentPrice + (index ? 0 : item.freightPrice)
          const left = { marginPrice: 0, marginQuantity: 0 }
          Object.assign(item, { status: '3', ...left, refundQuantity: item.quantity, refundPrice })
        }
        await route.fulfill({ json: { ...rest, data } })
      }),
  })
  await arrives(page, 'form/index?orderItemId=930701,930702')
})

test('after a part of the money was given back for all pieces, the rest is applied for', async () => {
  const page = await open('order-refunds/submit/index?orderItemId=932202')
  await sees(page, /^退款金额：\s*.90\.00/)
  await apply(page, '退款')
  await arrives(page, 'form/index?orderItemId=932202')
  await sees(page, /退款金额：\s*.90\.00/)
})

test('what is wholly refunded stays out of an application for what is left, also after a lost response', async () => {
  const page = await open('order-refunds/submit/index?orderItemId=931903,930401')
  await sees(page, '碳素羽毛球拍')
  expect(await page.getByText('一百片木质拼图').count()).toBe(0)
  await page.getByRole('radio', { name: '退款', exact: true }).tap()
  await page.getByRole('button', { name: '退款原因' }).tap()
  await page.getByRole('radio', { name: '质量问题' }).tap()
  await tap(page, '确定')
  await loseResponse(page, '**/orderrefunds')
  await tap(page, '确认并提交')
  await confirm(page, '确认提交退款申请吗？')
  await arrives(page, '/pages/order/order-refunds/form/index')
})

test('the application rests while it is sent: what shows is what the store gets', async () => {
  const page = await open('order-refunds/submit/index?orderItemId=931002')
  await page.getByText('退运费').tap()
  const release = await hold(page, '**/orderrefunds')
  await tap(page, '确认并提交')
  await confirm(page, '确认提交退款申请吗？')
  await page.getByText('退货退款').tap({ force: true })
  expect(await page.locator('[aria-checked=true]').innerText()).toBe('退运费')
  release()
  await sees(page, '退款申请中')
})

test('two items of an order that are applied for on a slow line are both sent', async () => {
  const page = await open('order-refunds/submit/index?orderItemId=931001')
  const applications = watchBodies(page, '/orderrefunds')
  const release = await hold(page, '**/orderrefunds')
  await apply(page, '退款')
  await follow(page, '/pages/order/order-refunds/submit/index?orderItemId=931002')
  await sees(page, '赣南脐橙')
  await apply(page, '退款')
  release()
  await arrives(page, 'form/index?orderItemId=931002')
  await sees(page, '退款申请中')
  expect(applications).toMatchObject([{ orderItemId: '931001' }, { orderItemId: '931002' }])
})

test('an application that waits for another is sent from a covered page, but not for the same item', async () => {
  const page = await open('order-refunds/submit/index?orderItemId=931001')
  const applications = watchBodies(page, '/orderrefunds')
  const release = await hold(page, '**/orderrefunds')
  await apply(page, '退款')
  for (const item of ['931001&again=1', '931002']) {
    await follow(page, `/pages/order/order-refunds/submit/index?orderItemId=${item}`)
    await sees(page, item === '931002' ? '赣南脐橙' : '明前龙井')
    await apply(page, '退款')
  }
  await follow(page, '/pages/article/article-info/index?id=701')
  await sees(page, '冬天嘴唇总起皮')
  release()
  await expect.poll(() => applications.length).toBe(2)
  await apiIdle(page)
  expect(applications).toMatchObject([{ orderItemId: '931001' }, { orderItemId: '931002' }])
})

test('a waybill number that is corrected while the wrong one is sent is not called saved', async () => {
  const page = await open('order-refunds/form/index?orderItemId=931902')
  const waybills = watchBodies(page, '/orderlogistics')
  const release = await hold(page, '**/orderlogistics')
  const number = top(page).getByPlaceholder('请输入物流单号')
  await number.fill('QH111')
  await tap(page, '提交')
  await number.fill('QH222')
  release()
  await confirm(page, '之后的修改没有提交')
  await tap(page, '提交')
  await expect.poll(() => waybills).toMatchObject([{ logisticsNo: 'QH111' }, { logisticsNo: 'QH222' }])
})

test('a buyer who returns to the app sees how the refund and the parcel stand now', async () => {
  const { members, orders } = shop.store.state
  const order = orders.get(members.first, '9312')
  const returnToApp = (page: Page) =>
    page.evaluate(() => {
      for (const value of ['hidden', 'visible']) {
        Object.defineProperty(document, 'visibilityState', { value, configurable: true })
        document.dispatchEvent(new Event('visibilitychange'))
      }
    })

  const progress = await open('order-refunds/form/index?orderItemId=931201')
  await sees(progress, '退款申请中')
  const otherPhone = await open('order-refunds/index')
  const card = top(otherPhone).locator('.frame', { hasText: order.listOrderItem[0].spuName })
  await press(card.getByRole('button', { name: '撤销申请' }))
  await confirm(otherPhone, '确认撤销该订单吗？')
  await card.getByText('已撤销').waitFor()
  await returnToApp(progress)
  await sees(progress, '已撤销')

  const parcel = await open('order-logistics/index?id=79312')
  await sees(parcel, '派送中')
  order.status = '3'
  await returnToApp(parcel)
  await sees(parcel, '已签收')
})

test('the return rows show under the current refund only', async () => {
  const page = await open('order-refunds/form/index?orderItemId=931902')
  await sees(page, '请补充能看清问题的照片')
  expect(await page.getByPlaceholder('请输入物流单号').count()).toBe(1)
  expect(await page.getByText('是否到账').count()).toBe(1)
})

test('全选 takes the items without a case; their refunds can be withdrawn and deleted in the list', async () => {
  const page = await open('order-detail/index?id=9312')
  await page.getByRole('checkbox').first().tap()
  await page.getByRole('checkbox', { name: '全选' }).tap()
  await tap(page, '批量申请售后')
  await arrives(page, 'submit/index?orderItemId=931202,931203')
  // The first item of this application has got a case since it was begun.
  const form = await open('order-refunds/submit/index?orderItemId=931201,931202,931203')
  await form.getByRole('radio', { name: '退款', exact: true }).tap()
  expect(await form.getByRole('radio', { name: '退运费' }).count()).toBe(0)
  await form.getByRole('button', { name: '退款原因' }).tap()
  await form.getByRole('radio', { name: '质量问题' }).tap()
  await tap(form, '确定')
  await tap(form, '确认并提交')
  await confirm(form, '确认提交退款申请吗？')
  await sees(form, '退款申请中')
  expect(await form.locator('#cancel-order-refund').count()).toBe(0)

  const list = await open('order-refunds/index')
  const card = list.locator('.frame', { hasText: '龟背竹' })
  await press(card.getByText('撤销申请'))
  await confirm(list, '确认撤销该订单吗？')
  await press(card.getByText('删除订单'))
  await confirm(list, '确认删除该订单吗？')
  await card.waitFor({ state: 'detached' })
  await list.getByText('手工编织收纳篮').tap()
  await arrives(list, 'form/index?orderItemId=931203')
})

test('the after-sale list pages to its end, and the application leads to the services of its shop', async () => {
  const list = await open('order-refunds/index')
  await sees(list, '退款金额')
  const queries = watchQueries(list, '/orderrefunds/page')
  await expect.poll(() => scrollTo(list, 1e6).then(() => list.getByText('没有更多了').count())).toBe(1)
  expect(queries).toEqual([
    { searchCount: 'false', current: '2', size: '10', ascs: '', descs: 'create_time' },
  ])

  const form = await open('order-refunds/submit/index?orderItemId=930301')
  await tap(form, '联系客服')
  await arrives(form, '/pages/customer-service/customer-service-list/index?shopId=301')
})
