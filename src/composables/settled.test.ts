// @vitest-environment happy-dom
import { afterEach, beforeAll, expect, test, vi } from 'vitest'
import { shallowReactive } from 'vue'
import { mount, unmountLast } from '../../tests/mount'
import { standAllPages, standAtDepth } from '../../tests/pages'
import type { Loader } from './loader'
import { HEAD_TIMEOUT, useSettled } from './settled'

type State = Pick<Loader<unknown>, 'state'>

beforeAll(() => {
  standAllPages()
  standAtDepth(1)
})
afterEach(() => {
  vi.useRealTimers()
  unmountLast()
})

function settle(...loaders: State[]) {
  const { methods } = mount<{ isKnown: boolean }>({
    setup: () => ({ isKnown: useSettled(...loaders) }),
    render: () => null,
  })
  return methods
}

test('a head is known once all of it has loaded or failed, and stays known while it loads again', () => {
  const advert = shallowReactive<State>({ state: 'loading' })
  const cards = shallowReactive<State>({ state: 'loading' })
  const head = settle(advert, cards)
  const seen = [head.isKnown]
  const steps: [State, State['state']][] = [
    [advert, 'missing'],
    [cards, 'failed'],
    [cards, 'loading'],
  ]
  for (const [loader, state] of steps) {
    loader.state = state
    seen.push(head.isKnown)
  }
  expect(seen).toEqual([false, false, true, true])
})

test('nothing waits long for a slow head', async () => {
  vi.useFakeTimers()
  const head = settle({ state: 'loading' })
  await vi.advanceTimersByTimeAsync(HEAD_TIMEOUT - 1)
  expect(head.isKnown).toBe(false)
  await vi.advanceTimersByTimeAsync(1)
  expect(head.isKnown).toBe(true)
})
