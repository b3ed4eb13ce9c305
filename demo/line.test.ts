import { expect, test } from 'vitest'
import { badLine } from './line'
import type { Call } from './protocol'

test('a seed troubles each endpoint the same way, in whatever order the calls arrive', () => {
  function troublesOfOrders(seed: number, paths: string[]) {
    const line = badLine(seed)
    const troubles = paths.map((path) => line({ method: 'POST', path, query: {} } as Call))
    return troubles.filter((_trouble, index) => paths[index] === '/order')
  }
  const orders = Array<string>(200).fill('/order')
  const alone = troublesOfOrders(1, orders)

  expect(
    troublesOfOrders(
      1,
      orders.flatMap((path) => ['/cart', path]),
    ),
  ).toEqual(alone)
  expect(troublesOfOrders(2, orders)).not.toEqual(alone)
  expect(new Set(alone.map(({ fault }) => fault))).toEqual(new Set([undefined, 'failed', 'lost', 'expired']))
})
