import { expect, test } from 'vitest'
import { priceOrder } from './areas/checkout/pricing'
import { seed } from './seed'
import { createState } from './state'

test.each([
  { has: 1600, offered: 800, freight: 0 },
  { has: 1599, offered: 0, freight: 8 },
])('with $has points, goods for 800 offer $offered for the freight', ({ has, offered, freight }) => {
  const state = createState()
  seed(state)
  const member = state.members.first
  state.points.add(member, has - state.points.balance(member), '测试')
  const singleSpu = { spuId: '5051', skuId: '505101', quantity: 1, specInfo: '' }
  const request = { singleSpu, distributionMode: 0, freightPointsSwitch: 1 }
  expect(priceOrder(state, member, request)).toMatchObject({ freightPoints: offered, total: freight })
})

test('what is paid in points never gets into the cart, where it would show as free', () => {
  const state = createState()
  seed(state)
  expect(() => state.carts.add(state.members.first, '505101')).toThrow('积分商品')
})
