import { afterEach, expect, test, vi } from 'vitest'
import { tellParking } from '../areas/parking/story'
import { createState } from '.'

afterEach(() => void vi.useRealTimers())

function prepare() {
  const state = createState()
  state.points.add(state.members.first, 1000, '赠送')
  tellParking(state)
  return { ...state, member: state.members.first }
}

test('a paid stay leaves the debts, its points leave the balance, and the car may go', () => {
  const { parking, points, member } = prepare()
  const { orderId, fee, details } = parking.check(member, '201', '浙A3K915')
  expect([fee, details.map(({ money }) => money)]).toEqual([18, [6]])
  const order = { orderId, costPoints: 200, costPointMoney: 2.4 }
  expect(() => parking.submit(member, { ...order, costMoney: 17 })).toThrow('停车费用已更新')

  parking.submit(member, { ...order, costMoney: 17.6 })
  expect(points.balance(member)).toBe(800)
  expect(() => parking.check(member, '201', '浙A3K915')).toThrow('未支付')
  parking.cancel(member, orderId)
  expect(points.balance(member)).toBe(1000)

  const again = parking.check(member, '201', '浙A3K915')
  parking.submit(member, { orderId: again.orderId, costMoney: 20 })
  parking.bill(member, again.orderId).paid()
  expect(() => parking.check(member, '201', '浙A3K915')).toThrow('已缴费')
  expect(() => parking.cancel(member, again.orderId)).toThrow('不能取消')
  expect(parking.debts.has('浙A3K915')).toBe(false)
  expect(parking.paidBy(member)[0]).toMatchObject({ orderId: again.orderId, costMoney: 20 })
})

test('an order that is not paid in time is cancelled, and the stay costs more by then', () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-26T15:00:00+08:00') })
  const { parking, points, member } = prepare()
  const { orderId } = parking.check(member, '201', '浙A8F62K')
  const bill = () => parking.bill(member, orderId)
  parking.submit(member, { orderId, costPoints: 500, costPointMoney: 6, costMoney: 12 })
  expect(bill().isDue()).toBe(true)
  vi.setSystemTime(Date.now() + 20 * 60_000)
  expect(bill).toThrow('已取消')
  expect(points.balance(member)).toBe(1000)
  expect(parking.check(member, '201', '浙A8F62K').fee).toBe(30)
})

test('of two who were told the fee of a car, one pays it', () => {
  const { parking, members, member } = prepare()
  const [own, other] = [member, members.second].map((each) => parking.check(each, '201', '浙AD06218'))
  const payOther = () => parking.submit(members.second, { orderId: other.orderId, costMoney: other.fee })
  const rest = own.fee - Number(own.details[0]?.money ?? 0)
  parking.submit(member, { orderId: own.orderId, costMoney: rest })
  expect(payOther).toThrow('其他会员正在为该车辆缴费')
  parking.bill(member, own.orderId).paid()
  expect(payOther).toThrow('已缴费')
})
