// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { mount, settled, unmountLast } from '../../../../tests/mount'
import LoopedVideo from './LoopedVideo.vue'

vi.mock('@/composables/on-screen', () => ({ useOnScreen: () => ref(true) }))
afterEach(() => unmountLast())

test('a video that an iPhone refuses to save power starts at the next touch', async () => {
  const play = vi.spyOn(HTMLMediaElement.prototype, 'play').mockResolvedValue()
  play.mockRejectedValueOnce(new DOMException('', 'NotAllowedError'))
  mount(LoopedVideo, { src: '/film.mp4', muted: true })
  await settled()
  expect(play).toHaveBeenCalledTimes(1)
  dispatchEvent(new Event('touchend'))
  expect(play).toHaveBeenCalledTimes(2)
})
