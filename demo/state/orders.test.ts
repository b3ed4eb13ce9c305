import { afterEach, expect, test, vi } from 'vitest'
import { seed } from '../seed'
import { createState } from '.'
import { spread, sum } from './basics'
import type { Purchase } from './order-records'

afterEach(() => void vi.useRealTimers())

/** A purchase from two shops that touches every book. */
function prepare() {
  const state = createState()
  seed(state)
  const member = state.members.first
  const purchase: Purchase = {
    lines: [
      { skuId: '500202', quantity: 2, paymentCouponPrice: 20, paymentPoints: 500, paymentPointsPrice: 5 },
      { skuId: '501001', paymentCouponPrice: 10 },
    ],
    cartLineIds: state.carts
      .of(member)
      .slice(0, 2)
      .map(({ id }) => id),
    couponUserIds: [state.coupons.copyOf(member, '704')!.id],
    paymentPursePrice: 58.5,
    giftPrice: 333.33,
    fields: { givePoints: 7 },
    byShop: { 303: { freightPrice: 8 } },
  }
  const books = () => ({
    stock: ['500202', '501001'].map((id) => state.catalogue.sku(id).sku.stock),
    coupons: state.coupons.usable(member).length,
    points: state.members.profile(member).pointsCurrent,
    wallet: state.wallet.balance(member),
    cards: state.giftCards.of(member).map((card) => card.balance),
  })
  return { ...state, member, purchase, books }
}

test('a purchase takes from every book, and cancelling its orders gives all back once', () => {
  const { orders, carts, member, purchase, books } = prepare()
  const before = books()
  const placed = orders.place(member, purchase)

  expect(placed.map((order) => order.shopId)).toEqual(['301', '303'])
  expect(sum(placed, (order) => order.paymentPrice)).toBe(258.17)
  expect(books()).toEqual({ stock: [48, 49], coupons: 1, points: 2180, wallet: 0, cards: [0, 366.67] })
  expect(carts.of(member)).toHaveLength(1)

  orders.cancel(member, placed[0])
  expect(books().coupons).toBe(1)
  orders.cancel(member, placed[1])
  expect(() => orders.cancel(member, placed[1])).toThrow('不能取消')
  expect(books()).toEqual(before)
})

test("a shop's coupon returns with that shop's order, and the mall's with the last", () => {
  const { orders, coupons, member, purchase } = prepare()
  const couponUserIds = ['702', '704'].map((id) => coupons.copyOf(member, id)!.id)
  const [beauty] = orders.place(member, { ...purchase, couponUserIds })
  orders.cancel(member, beauty)
  expect(coupons.usable(member).map(({ couponId }) => couponId)).toEqual(['702'])
})

test.each<[string, Partial<Purchase>]>([
  [
    '库存不足',
    {
      lines: [
        { skuId: '501001', quantity: 30 },
        { skuId: '501001', quantity: 30 },
      ],
    },
  ],
  ['3 件起购', { lines: [{ skuId: '503901' }, { skuId: '503301' }] }],
  ['已售罄', { lines: [{ skuId: '503901' }, { skuId: '501404' }] }],
  ['优惠券已使用', { couponUserIds: ['1'] }],
  ['积分不足', { fields: { freightPoints: 2000 } }],
  ['零钱余额不足', { paymentPursePrice: 58.51 }],
  ['礼品卡余额不足', { lines: [{ skuId: '503901' }], giftPrice: 700.01 }],
  ['抵扣金额有误', { giftPrice: 650 }],
])('a purchase refused with "%s" takes nothing', (message, changes) => {
  const { orders, carts, member, purchase, books } = prepare()
  const before = books()
  expect(() => orders.place(member, { ...purchase, ...changes })).toThrow(message)
  expect(books()).toEqual(before)
  expect([carts.of(member).length, orders.of(member).length]).toEqual([3, 3])
})

test('the cashier pays a bill once, and not after its orders ran out', () => {
  const { orders, cashier, member, purchase, books } = prepare()
  const placed = orders.place(member, purchase)
  const paid = vi.fn()
  orders.onPaid(paid)
  const [first, again, late] = [0, 0, 1].map(
    (index) => cashier.charge('ALI_APP', orders.bill(member, [placed[index]])).payData,
  )

  cashier.serve('POST', first)
  expect(cashier.serve('POST', again)).toHaveProperty('refusal')
  vi.setSystemTime(Date.now() + 31 * 60_000)
  orders.closeOverdue(member)
  expect(cashier.serve('POST', late)).toHaveProperty('refusal')

  expect(placed.map((order) => order.status)).toEqual(['1', '5'])
  expect(paid).toHaveBeenCalledOnce()
  expect(books()).toMatchObject({ stock: [48, 50], points: 2187 })
})

test('an estimate counts the best coupon, and names the copy once it is taken', () => {
  const { prices, coupons, member } = prepare()
  expect(prices.estimate('500101')).toMatchObject({
    estimatedPrice: '89.90',
    apiCouponNameIdVO: { couponUserId: '' },
  })
  const { id } = coupons.take(member, '701')
  expect(prices.estimate('500101', member).apiCouponNameIdVO?.couponUserId).toBe(id)
  expect(prices.estimate('500101', member, 6).coupon).toBe('120')
  expect(() => coupons.take(member, '701')).toThrow('已领取')
})

test('shares add up to the cent', () => {
  expect(spread(10, [1, 1, 1, 0])).toEqual([3.33, 3.34, 3.33, 0])
})
