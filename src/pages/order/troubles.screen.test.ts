import type { Page } from 'playwright-core'
import { storeTime } from '@/utils/date'
import type { DemoStore } from '@demo/store'
import { arrives, confirm, pay, tap, top } from '../../../tests/steps'
import { playTroubles, type CostlyStep } from '../../../tests/troubles'

const order = ({ state: { orders, members } }: DemoStore, id: string) => orders.get(members.first, id)
const detail = (id: string) => `/pages/order/order-detail/index?id=${id}`

/** Without a line no other address can be chosen. */
const remark = (page: Page) => top(page).getByLabel('备注').first().fill('请放前台')

const orders = ({ state: { orders, members } }: DemoStore) => orders.of(members.first).length

/** Shared by all purchases through the checkout page. */
const checkout: Omit<CostlyStep, 'at'> = {
  send: (page) => tap(page, '提交订单'),
  finish: pay,
  endpoint: 'orderSubGeneral',
  effects: orders,
  says: /待付款|支付成功|待发货/,
  tells: '支付成功',
}

/** As `checkout`, for the pop-up of a goods page. */
const atOnce: typeof checkout = {
  ...checkout,
  async send(page) {
    const paying = /立即支付|查询结果/
    const isOpen = await top(page).getByRole('button', { name: paying }).isVisible()
    if (!isOpen) await tap(page, '立即购买')
    await tap(page, paying)
  },
  correct: remark,
}

/** Lets the hall of the flash sale be open, whatever the hour. */
function openHall({ state: { flashSales } }: DemoStore) {
  flashSales.hall('802').hours = () => ({
    begins: storeTime().subtract(1, 'hour'),
    ends: storeTime().add(1, 'hour'),
  })
}

playTroubles({
  提交导购单: {
    at: '/pages/order/order-confirm/index?id=7201',
    ...checkout,
    // When the link is opened again after the payment, it says that the order is paid.
    says: /待付款|支付成功|待发货|该导购单已下单/,
    keeps: ['reload'],
  },
  购物车下单: {
    at: '/pages/shopping-cart/index',
    async prepare(page) {
      const line = top(page).getByRole('checkbox', { name: /滑板/ })
      if (!(await line.isChecked())) await line.tap()
      await tap(page, /^(领券)?结算$/)
      await arrives(page, '/pages/order/order-confirm/index')
    },
    send: (page) => tap(page, /^(提交订单|查询结果)$/),
    correct: remark,
    finish: pay,
    endpoint: 'orderSubGeneral',
    effects: orders,
    says: /待付款|支付成功|待发货|购物车/,
    tells: '支付成功',
    keeps: ['ended, heard later', 'repeated, slow line', 'corrected form'],
  },
  接龙下单: {
    at: '/pages/jielong/index',
    async prepare(page) {
      const goods = top(page).locator('.commodity', { hasText: '脐橙' }).first()
      await goods.getByRole('button', { name: /^加入购物车|^增加数量/ }).tap()
      await top(page)
        .locator('.bottom-bar')
        .getByRole('button', { name: /购物车$/ })
        .tap()
      await top(page)
        .getByRole('button', { name: /^去支付/ })
        .tap()
      await arrives(page, '/pages/order/order-confirm/index')
    },
    ...checkout,
    // After coming back, the shopper fills the cart again, for another order.
    skips: ['slow answer', 'late money'],
  },
  立即购买: {
    at: '/pages/goods/goods-detail/index?id=5016',
    ...atOnce,
    keeps: ['lost answer', 'ended while paying'],
    // After paying, the shopper may buy the same again.
    skips: ['late money'],
  },
  秒杀下单: {
    at: '/pages/seckill/seckill-detail/index?seckillHallInfoId=8025001',
    books: openHall,
    async prepare(page) {
      await tap(page, '立即购买')
      await arrives(page, '/pages/order/order-confirm/index')
    },
    ...checkout,
    keeps: ['late reading'],
    skips: ['slow answer', 'late money'],
  },
  砍价下单: {
    at: '/pages/bargain/bargain-list/index',
    books({ state: { bargains, members } }) {
      const teapot = bargains.item('95027')!
      bargains.cut(bargains.record(members.first, teapot), { userId: members.second.id })
    },
    async prepare(page) {
      await top(page)
        .getByRole('tab', { name: /砍价已完成/ })
        .tap()
      await tap(page, /砍价完成支付.*拿走/)
      await arrives(page, '/pages/order/order-confirm/index')
    },
    ...checkout,
    skips: ['slow answer', 'late money'],
  },
  电子礼品卡: {
    at: '/pages/goods/goods-detail/index?id=5062',
    ...atOnce,
    skips: ['late money'],
  },
  取消订单: {
    at: detail('9002'),
    send: (page) => tap(page, '取消订单').then(() => confirm(page, '确认取消该订单吗？')),
    endpoint: 'cancel/9002',
    effects: (store) => Number(order(store, '9002').status === '5'),
    says: '交易关闭',
    skips: ['late money'],
  },
  确认收货: {
    at: detail('9310'),
    send: (page) => tap(page, '确认收货').then(() => confirm(page, '是否确认收货吗？')),
    endpoint: 'receive/9310',
    effects: (store) => Number(order(store, '9310').status === '3'),
    says: '评价',
    skips: ['late money'],
  },
  申请退款: {
    at: '/pages/order/order-refunds/submit/index?orderItemId=930301',
    async prepare(page) {
      await top(page).getByRole('radio', { name: '退款', exact: true }).tap()
      await tap(page, /退款原因/)
      await top(page).getByRole('radio', { name: '质量问题' }).tap()
      await tap(page, '确定')
    },
    send: (page) => tap(page, '确认并提交').then(() => confirm(page, '确认提交退款申请吗？')),
    endpoint: '/mallapi/orderrefunds',
    effects: (store) => Number(order(store, '9303').listOrderItem[0].status === '1'),
    says: '退款申请中',
    skips: ['late money'],
  },
  取消退款: {
    at: '/pages/order/order-refunds/form/index?orderItemId=931201',
    send: (page) => tap(page, '取消退款'),
    endpoint: 'cancelrefund',
    effects: (store) => Number(order(store, '9312').listOrderItem[0].status === '0'),
    says: '已撤销',
    skips: ['late money'],
  },
  评价: {
    at: '/pages/appraises/form/index?orderId=9314',
    send: (page) => tap(page, '确认并提交').then(() => confirm(page, '确认提交评价吗？')),
    endpoint: '/mallapi/goodsappraises',
    effects: (store) => Number(order(store, '9314').appraisesStatus === '1'),
    says: /订单列表|评价已提交|订单已评价/,
    skips: ['late money'],
  },
  付款: {
    at: detail('9002'),
    prepare: (page) => tap(page, '立即付款'),
    send: (page) => tap(page, '立即支付'),
    finish: pay,
    endpoint: 'payOrder-zt',
    effects: ({ state: { cashier } }) => cashier.taken.length,
    says: /支付成功|待发货/,
    tells: '支付成功',
    keeps: ['late money', 'ended, back at home'],
    // No payment begins over the page that the shopper has gone on to.
    skips: ['slow answer'],
  },
})
