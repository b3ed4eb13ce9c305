// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { mount } from '../../../../../tests/mount'
import LuckyWheel from './LuckyWheel.vue'

const loading = new Map<string, () => void>()
vi.mock('@/platform/preload', () => ({
  preloadPicture: (url: string) => new Promise<void>((done) => loading.set(url, done)),
}))

test('a slot gets its picture once that is decoded, because Safari would never draw it otherwise', async () => {
  const prizes = ['a.png', 'b.png'].map((url) => ({ url, prizeName: url }))
  const { root } = mount(LuckyWheel, { prizes, dialImg: '', drawImg: '' })
  const shown = () => [...root.querySelectorAll('image')].map((image) => image.getAttribute('href'))
  expect(shown()).toEqual([])

  loading.get('b.png')!()
  await vi.waitUntil(() => shown().length)
  await nextTick()
  expect(shown()).toEqual(['b.png'])
})
