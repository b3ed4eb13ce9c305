import { expect, test } from 'vitest'
import { shallowReactive } from 'vue'
import type { Loader } from './loader'
import { useSettled } from './settled'

test('a head is known once all of it has loaded or failed, and stays known while it loads again', () => {
  const advert = shallowReactive<Pick<Loader<unknown>, 'state'>>({ state: 'loading' })
  const cards = shallowReactive<Pick<Loader<unknown>, 'state'>>({ state: 'loading' })
  const isHeadKnown = useSettled(advert, cards)
  const seen = [isHeadKnown.value]
  const steps: [typeof advert, (typeof advert)['state']][] = [
    [advert, 'missing'],
    [cards, 'failed'],
    [cards, 'loading'],
  ]
  for (const [loader, state] of steps) {
    loader.state = state
    seen.push(isHeadKnown.value)
  }
  expect(seen).toEqual([false, false, true, true])
})
