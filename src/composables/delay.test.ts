import { afterEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { useDelay } from './delay'
import { useSubmit } from './submit'

afterEach(() => void vi.useRealTimers())

test('a task that waits ends with its component, and what follows the wait never runs', async () => {
  vi.useFakeTimers()
  const scope = effectScope()
  const ran: string[] = []
  const { busy, submit } = scope.run(() => {
    const delay = useDelay()
    return useSubmit(async () => {
      try {
        await delay(1000)
        ran.push('first')
        await delay(1000)
        ran.push('second')
      } finally {
        ran.push('end')
      }
    })
  })!
  const done = submit()
  await vi.advanceTimersByTimeAsync(1500)
  scope.stop()
  await done
  expect(busy.value).toBe(false)
  await vi.advanceTimersByTimeAsync(5000)
  expect(ran).toEqual(['first', 'end'])
  // A wait that begins after that fails at once.
  await submit()
  expect(ran).toEqual(['first', 'end', 'end'])
})
