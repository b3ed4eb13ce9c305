import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { DemoStore } from '@demo/store'
import { couponPage } from '../../../tests/coupons'
import { useShop } from '../../../tests/shop'
import { choose, confirm, sees, tap } from '../../../tests/steps'

const shop = useShop()

const cancelOrder = (page: Page) => tap(page, '取消订单').then(() => confirm(page, '确认取消该订单吗？'))

const payOrder = ({ state: { orders, members } }: DemoStore, id: string) =>
  orders.pay(members.first, orders.get(members.first, id))

function signUp({ state: { memberActivities, members } }: DemoStore) {
  const activity = memberActivities.at('411')
  return memberActivities.enter(members.first, activity, { session: activity.sessions[0], people: 1 })
}

test.each<{
  at: string
  books?: (store: DemoStore) => unknown
  pay: (store: DemoStore) => unknown
  cancel: (page: Page) => Promise<unknown>
  says: string
}>([
  {
    at: '/pages/order/order-detail/index?id=9002',
    pay: (store) => payOrder(store, '9002'),
    cancel: cancelOrder,
    says: '待发货',
  },
  {
    at: '/pages/order/order-list/index?status=0',
    pay: (store) => payOrder(store, '9003'),
    cancel: cancelOrder,
    says: '申请退款',
  },
  {
    at: couponPage('nopay-details', 'id=78010004'),
    pay: ({ state }) => state.cashier.byCode.get('78010004')!.paid(),
    cancel: (page) => tap(page, '取消').then(() => confirm(page, '确定取消该订单?')),
    says: '已完成',
  },
  {
    at: '/pages/memberactivity/my-application-list/index',
    books: signUp,
    pay: ({ state: { memberActivities, members } }) =>
      (memberActivities.ordersOf(members.first)[0].status = 1),
    cancel: (page) => tap(page, '取消报名').then(() => choose(page, '是否确认取消报名？', '是')),
    says: '已报名',
  },
  {
    at: '/pages/parkinglot/fast-fee/fast-fee',
    pay: ({ state: { parking, members } }) => parking.bill(members.first, '9002').paid(),
    cancel: (page) => tap(page, '取消订单'),
    says: '已完成',
  },
])('what somebody else has paid is not cancelled: $at', async ({ at, books, pay, cancel, says }) => {
  books?.(shop.store)
  const page = await shop.open(at, { signedIn: true })
  const cancellations: string[] = []
  page.on('request', (request) => request.url().includes('cancel') && cancellations.push(request.url()))
  await page.getByRole('button', { name: /^取消/ }).first().waitFor()
  pay(shop.store)
  await cancel(page)
  await confirm(page, '订单已支付')
  await sees(page, says)
  expect(cancellations).toEqual([])
})

test('an order that the store offers to cancel after its payment is cancelled', async () => {
  const { orders, members } = shop.store.state
  const order = orders.get(members.first, '9303')
  const page = await shop.open('/pages/order/order-list/index?status=1', {
    signedIn: true,
    async before(page) {
      await page.route('**/mallapi/orderinfo/page?*', async (route) => {
        const json = await route.fetch().then((response) => response.json())
        json.data.records = [{ ...json.data.records[0], id: '9303', actionButtonList: ['cancelOrder'] }]
        await route.fulfill({ json })
      })
      await page.route('**/orderinfo/cancel/9303', (route) => {
        orders.cancel(members.first, order)
        return route.fulfill({ json: { code: 0, data: true } })
      })
    },
  })
  await cancelOrder(page)
  await sees(page, '交易关闭')
})
