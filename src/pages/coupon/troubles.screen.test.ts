import type { DemoStore } from '@demo/store'
import { card, couponPage, held } from '../../../tests/coupons'
import { confirm, pay, tap } from '../../../tests/steps'
import { playTroubles } from '../../../tests/troubles'

/** Gives the first member's coupon of this name a number by which a page can be opened. */
const number = (name: string) => (store: DemoStore) => void (held(store, name)[0].couponNo = 'CN1')
const coupon = (store: DemoStore) => {
  const { members, storeCoupons } = store.state
  return storeCoupons.find(members.first, 'CN1')
}
const COUPON = couponPage('offline-detail-plus', 'id=CN1')

const UNPAID = '78010004'
const COMPLETED = '78010003'
const isDue = ({ state }: DemoStore, orderId: string) => state.cashier.byCode.get(orderId)!.isDue()

const NO_MONEY: ['late money'] = ['late money']

playTroubles({
  领取商城券: {
    at: couponPage('detail', 'id=763&toUse=true&couponUser=null'),
    send: (page) => tap(page, '立即领取'),
    endpoint: 'POST /mallapi/couponuser',
    effects: ({ state: { coupons, members } }) =>
      coupons.of(members.first).filter(({ couponId }) => couponId === '763').length,
    says: '已领取，去使用',
    keeps: ['lost answer'],
    skips: NO_MONEY,
  },
  领取活动券: {
    at: couponPage('centre'),
    send: (page) => card(page, '全馆通用 满减券').getByText('立即领取').tap(),
    endpoint: 'exec.submit',
    effects: (store) => held(store, '全馆通用 满减券').length,
    says: '去使用',
    keeps: ['lost answer'],
    skips: NO_MONEY,
  },
  积分兑换: {
    at: couponPage('centre-details', 'id=7804'),
    send: (page) => tap(page, /立即兑换|查询结果/),
    endpoint: 'exec.submit',
    effects: (store) => held(store, '2 小时停车券').length,
    says: /领取成功|我的优惠券/,
    keeps: ['lost answer', 'late reading'],
    skips: [...NO_MONEY, 'other phone'],
  },
  购买券: {
    at: couponPage('centre-details', 'id=7801'),
    send: (page) => tap(page, /立即购买|查询结果/),
    endpoint: 'exec.submit',
    effects: ({ state: { cashier } }) => cashier.byCode.size,
    says: /确认支付|券订单|个订单未支付/,
    tells: '支付成功',
    toSheet: (page) => tap(page, '确定'),
    keeps: ['lost answer', 'reload', 'ended while paying'],
    skips: NO_MONEY,
  },
  支付券订单: {
    at: couponPage('nopay-details', `id=${UNPAID}`),
    prepare: (page) => tap(page, '支付'),
    send: (page) => tap(page, '确定'),
    finish: pay,
    endpoint: 'payOrder-zt',
    effects: ({ state: { cashier } }) => cashier.taken.length,
    says: /支付成功|已完成|我的优惠券/,
    tells: '支付成功',
    keeps: ['late money'],
    // No payment begins over the page that the shopper has gone on to.
    skips: ['slow answer'],
  },
  按链接付券订单: {
    at: '/pages/paycoupon/paycoupon-sh/index?orderId=78009001',
    send: async () => {},
    finish: pay,
    endpoint: 'exec.payorder',
    effects: ({ state: { cashier } }) => cashier.taken.length,
    says: /购买成功|订单已支付/,
    tells: /支付成功|订单已支付/,
    skips: [
      'lost answer',
      'lost request',
      'dead line',
      'slow answer',
      'reload',
      'expired sign-in',
      'late reading',
      'late money',
      'repeated request',
      'repeated, slow line',
      'other phone',
    ],
    keeps: ['ended, heard later'],
  },
  取消券订单: {
    at: couponPage('nopay-details', `id=${UNPAID}`),
    send: (page) => tap(page, '取消').then(() => confirm(page, '确定取消该订单?')),
    endpoint: 'exec.cancel',
    effects: (store) => Number(!isDue(store, UNPAID)),
    says: '已取消',
    keeps: ['lost answer'],
    skips: NO_MONEY,
  },
  退券订单: {
    at: couponPage('nopay-details', `id=${COMPLETED}`),
    send: (page) => tap(page, '退款').then(() => confirm(page, '确定要退款该订单?')),
    endpoint: 'exec.refund_order',
    effects: (store) => Number(!held(store, '周末券包 简餐券').length),
    says: '已退款',
    keeps: ['lost answer'],
    skips: NO_MONEY,
  },
  退券: {
    at: COUPON,
    books: number('超市 50 元'),
    prepare: (page) => tap(page, '更多'),
    send: (page) => tap(page, '退款').then(() => confirm(page, '确定是否退款')),
    endpoint: 'exec.refund_apply',
    effects: (store) => Number(!coupon(store)),
    says: '优惠券不存在、已送出或已退款',
    keeps: ['lost answer'],
    skips: NO_MONEY,
  },
  转赠一张券: {
    at: COUPON,
    books: number('观影券'),
    async prepare(page) {
      await tap(page, '更多')
      await tap(page, '转赠好友')
    },
    send: (page) => page.getByRole('button', { name: /下一步|查询结果/ }).tap(),
    correct: (page) => page.getByRole('radio', { name: /有爱的礼物/ }).tap(),
    endpoint: 'createpresentbill',
    effects: (store) => Number(coupon(store)?.status === '07'),
    says: /暂无人领取|赠送中/,
    skips: NO_MONEY,
  },
  取消转赠: {
    at: couponPage('give-details', 'id=7904'),
    send: (page) => tap(page, '取消转赠'),
    endpoint: 'cancelpresentbill',
    effects: (store) => Number(held(store, '奶茶券')[0].status === '01'),
    says: '已取消',
    skips: NO_MONEY,
  },
  转赠多张券: {
    at: couponPage('give'),
    async prepare(page) {
      for (const name of ['全馆通用券', '会员专享']) await card(page, name).tap()
      await tap(page, '立即赠送')
    },
    async send(page) {
      const plain = page.getByText('普通送')
      if (!(await plain.isVisible())) await tap(page, '下一步')
      await plain.tap()
    },
    endpoint: 'createpresentbill',
    effects: (store) => Number(held(store, '会员专享')[0].status === '07'),
    says: /暂无人领取|请选择需要转赠的礼券/,
    keeps: ['lost answer'],
    skips: NO_MONEY,
  },
  领取转赠: {
    at: couponPage('give-receive', 'id=7905'),
    send: (page) => tap(page, '拆开看看'),
    endpoint: 'receivepresentcoupon',
    effects: (store) => held(store, '花店券').length + held(store, '冰淇淋券').length,
    says: /礼券已领取|礼品券1\/2/,
    skips: NO_MONEY,
  },
  兑换抖音券: {
    at: '/pages/tiktok/voucher?store=201&coupon=DY20260001',
    send: (page) => tap(page, '确认兑换'),
    endpoint: 'exchangedouyin',
    effects: (store) => held(store, '团购 100').length,
    says: '去使用',
    keeps: ['lost answer'],
    skips: NO_MONEY,
  },
  激活券: {
    at: couponPage('activation'),
    prepare: (page) => page.getByPlaceholder('请输入要激活的券码号').fill('880001'),
    send: (page) => tap(page, '激活'),
    endpoint: 'activebyaccntno',
    effects: (store) => held(store, '开业纪念券').length,
    says: /激活成功|已被激活|激活优惠券/,
    skips: NO_MONEY,
  },
})
