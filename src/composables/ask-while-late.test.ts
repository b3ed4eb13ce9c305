import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope, shallowRef } from 'vue'
import { askWhileLate } from './ask-while-late'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('phones that wait for the same sale ask ever less often, and not all at the same moment', async () => {
  const PHONES = 20
  const asked: number[] = []
  const scope = effectScope()
  scope.run(() => {
    for (let phone = 0; phone < PHONES; phone++) {
      const sale = shallowRef({ isLate: true })
      askWhileLate(
        () => sale.value,
        ({ isLate }) => isLate,
        () => {
          asked.push(Date.now())
          sale.value = { isLate: true }
        },
      )
    }
  })
  await vi.advanceTimersByTimeAsync(180_000)
  scope.stop()
  expect(asked.length / PHONES).toBeLessThan(10)
  expect(new Set(asked).size).toBeGreaterThan(asked.length / 2)
})
