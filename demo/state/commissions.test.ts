import { afterEach, expect, test, vi } from 'vitest'
import story from '../areas/distribution/story'
import { seed } from '../seed'
import { createState } from '.'

afterEach(() => void vi.useRealTimers())

function prepare() {
  vi.useFakeTimers({ now: new Date('2026-03-18T15:00:00+08:00') })
  const state = createState()
  seed(state)
  story(state, import.meta.env)
  return { ...state, member: state.members.first }
}

const MINUTE = 60_000

test('withdrawn, running and withdrawable commission add up, whatever becomes of a withdrawal', () => {
  const { commissions, member } = prepare()
  const adds = () => {
    const { total, withdrawable, withdrawing, withdrawn } = commissions.sums(member)
    expect(Math.round((withdrawable + withdrawing + withdrawn) * 100)).toBe(Math.round(total * 100))
    return [withdrawable, withdrawing, withdrawn]
  }
  expect(adds()).toEqual([416.8, 0, 100])

  commissions.withdraw(member, 44, {})
  expect(adds()).toEqual([372.8, 44, 100])
  // The bank returns it.
  vi.advanceTimersByTime(2 * MINUTE)
  expect(adds()).toEqual([416.8, 0, 100])

  const { id } = commissions.withdraw(member, 20.5, {})
  commissions.change(member, id, 416.8, {})
  expect(adds()).toEqual([0, 416.8, 100])
  vi.advanceTimersByTime(2 * MINUTE)
  expect(() => commissions.change(member, id, 30, {})).toThrow('已处理')
  expect(adds()).toEqual([0, 0, 516.8])
})

test('a customer’s order earns commission, and closing it takes that back', () => {
  const { commissions, members, orders, member } = prepare()
  const pending = () => commissions.sums(member).pending
  const before = pending()
  const [order] = orders.place(members.second, { lines: [{ skuId: '502901' }] })
  orders.pay(members.second, order)
  expect(pending()).toBeCloseTo(before + 21.44)
  orders.cancel(members.second, order)
  expect(pending()).toBeCloseTo(before)
})
