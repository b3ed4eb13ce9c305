import { afterEach, expect, test, vi } from 'vitest'
import * as vant from './controls'
import { hideLoading, showLoading, showToast } from './dialogs'

vi.mock('./controls', () => ({ showToast: vi.fn(), closeToast: vi.fn() }))
vi.useFakeTimers()
afterEach(async () => {
  await hideLoading()
  vi.clearAllMocks()
})

const shown = () =>
  vi.mocked(vant.showToast).mock.calls.map(([toast]) => (toast as { message: string }).message)

async function toastThenLoad() {
  const toast = showToast('定位失败')
  void showLoading()
  await toast
  await vi.advanceTimersByTimeAsync(1900)
  expect(shown()).toEqual(['定位失败'])
}

test('the loading indicator waits until a toast has been read', async () => {
  await toastThenLoad()
  await vi.advanceTimersByTimeAsync(100)
  await vi.waitFor(() => expect(shown()).toEqual(['定位失败', '加载中']))
})

test('a request that ends under a toast leaves it on screen', async () => {
  await toastThenLoad()
  await hideLoading()
  await vi.advanceTimersByTimeAsync(1000)
  expect(shown()).toEqual(['定位失败'])
  expect(vant.closeToast).not.toHaveBeenCalled()
})
