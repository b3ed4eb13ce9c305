import { expect, test } from 'vitest'
import type { ActivityOrder } from '@/api/member-activities'
import { storeName } from './application-detail/ticket'
import { daysOf } from './application/offer'
import { mostPeople } from './application/sign-up'
import { posterOf } from './detail/poster'
import { orderFees, refundShare, totalPoints, totalPrice, usableTickets } from './fees'

test.each([
  [19.9, 3, '59.70'],
  ['50', 2, '100'],
  [0.07, 3, '0.21'],
  ['', 3, ''],
  [0, 3, 0],
  [null, 3, null],
])('%j yuan for each of %i people makes %j', (single, people, total) => {
  expect(totalPrice(single, people)).toBe(total)
})

test('points are multiplied as numbers', () => {
  expect(totalPoints('200', 3)).toBe(600)
})

test('never more people can sign up than there are places, and a missing figure sets no bound', () => {
  const slot = (activityResidualNum?: string | number | null) => ({ id: 1, activityResidualNum })
  expect(mostPeople(4, slot(2))).toBe(2)
  expect(mostPeople('4', slot('9'))).toBe(4)
  expect(mostPeople(0, slot(6))).toBe(6)
  expect(mostPeople(4, slot(null))).toBe(4)
  expect(mostPeople('', slot())).toBe(Infinity)
  expect(mostPeople('')).toBe(1)
  expect(mostPeople(4)).toBe(4)
})

test('the share of a refund is that of all people who paid, not of the tickets that are left', () => {
  const order: ActivityOrder = { id: 1, peopleNum: 3, usableNum: 1, paymentPoints: 300, paymentPrice: '100' }
  expect([1, 2, 3].map((quantity) => refundShare(order, quantity))).toEqual([
    { points: 100, price: '33.33' },
    { points: 200, price: '66.67' },
    { points: 300, price: '100' },
  ])
  expect(refundShare({ id: 1, peopleNum: 3, paymentPoints: 100 }, 1)).toEqual({ points: 33.33, price: '0' })
  expect(refundShare({ id: 1, paymentPrice: 100 }, 0).price).toBe('0')
})

test('an order that leaves out how many tickets are still good has all of them, while it stands', () => {
  const order = { id: 1, peopleNum: '3', status: 1, paymentPrice: '100.00', paymentPoints: 300 }
  expect(
    [{}, { usableNum: null }, { usableNum: '2' }, { usableNum: 0 }, { status: 5 }].map((changes) =>
      usableTickets({ ...order, ...changes }),
    ),
  ).toEqual([3, 3, 2, 0, 0])
  // Without those that were returned: a refund whose response got lost would go out twice.
  expect(usableTickets({ ...order, hasRefundPrice: '33.33' })).toBe(2)
  expect(usableTickets({ ...order, paymentPrice: 0, hasRefundPoints: 200 })).toBe(1)
})

test('a refunded order shows what came back, or what was paid when nothing did', () => {
  const paid = { id: 1, paymentPoints: 400, paymentPrice: 98, hasRefundPoints: 200, hasRefundPrice: '49.00' }
  expect(orderFees({ ...paid, status: 1 })).toEqual(['400积分', '98元'])
  expect(orderFees({ ...paid, status: '5' })).toEqual(['200积分', '49.00元'])
  expect(orderFees({ ...paid, status: 5, hasRefundPoints: 0, hasRefundPrice: null })).toEqual([
    '400积分',
    '98元',
  ])
  expect(orderFees({ id: 1, memberActivityInfo: { registrationMethod: '1' } })).toEqual(['免费报名'])
})

test('each day signs up for the activity of its first time slot', () => {
  const slots = [
    { id: 1, activityDate: '2026-12-28', activityId: 7 },
    { id: 2, activityDate: '2026-12-28', activityId: 8 },
    { id: 3, activityDate: '2026-12-30', activityId: 9 },
    { id: 4 },
  ]
  expect(daysOf(slots)).toEqual([
    { date: '2026-12-28', id: 7 },
    { date: '2026-12-30', id: 9 },
  ])
})

test("a ticket names its activity's store, the last one of that code", () => {
  const dictionaries = [
    { typeName: 'appcat', records: [{ name: '餐饮', code: '201' }] },
    {
      typeName: 'appmkt',
      records: [
        { name: '旧名', code: '201' },
        { name: '西林店', code: '201' },
      ],
    },
    { typeName: 'usetype', records: null },
  ]
  expect(storeName(dictionaries, '201')).toBe('西林店')
  expect(storeName(dictionaries, '999')).toBe('')
  expect(storeName(null, '201')).toBe('')
})

test('a poster holds everything that is on it, with the fee in its own words', () => {
  const poster = posterOf(
    { id: 1, name: '花环', registrationMethod: 4, registrationAmount: 49, registrationPoints: 200 },
    undefined,
  )
  const places = [...poster.images!, ...poster.blocks!]
  expect(Math.max(...places.map(({ y, height }) => y + height))).toBeLessThanOrEqual(poster.height)
  expect(JSON.stringify(poster.texts)).toContain('积分付费报名:')
  const free = posterOf({ registrationMethod: '1' }, undefined)
  expect(JSON.stringify(free.texts)).toMatch(/免费报名:.*"\/"/)
})
