import { afterEach, expect, test, vi } from 'vitest'
import { eventually } from '../../tests/eventually'
import { standAllPages, standAtDepth } from '../../tests/pages'
import * as vant from './controls'
import { hideLoading, showLoading, showModal, showToast } from './dialogs'
import { closeOverlay, navigateTo } from './pages'

vi.mock('./controls', () => ({
  showToast: vi.fn(),
  closeToast: vi.fn(),
  showDialog: vi.fn(() => new Promise(() => {})),
  closeDialog: vi.fn(),
}))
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
  await eventually(() => expect(shown()).toEqual(['定位失败', '加载中']))
})

test('a request that ends under a toast leaves it on screen', async () => {
  await toastThenLoad()
  await hideLoading()
  await vi.advanceTimersByTimeAsync(50)
  expect(shown()).toEqual(['定位失败'])
  expect(vant.closeToast).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(100)
})

test('a toast that repeats the last one has its full time', async () => {
  await showToast('请回答第一题')
  await vi.advanceTimersByTimeAsync(1500)
  await showToast('请回答第一题')
  await vi.advanceTimersByTimeAsync(1900)
  expect(vant.closeToast).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(100)
  expect(vant.closeToast).toHaveBeenCalledTimes(1)
})

test('a question ends as cancelled when another page opens; a message and an update stay', async () => {
  standAllPages()
  standAtDepth(1)
  const answers: unknown[] = []
  const open = (content: string, options = {}) =>
    void showModal({ content, ...options }).then((answer) => answers.push([content, answer]))

  open('确认删除吗')
  open('这一页的第二个问题')
  open('网络连接错误', { showCancel: false })
  open('发现新版本', { outlivesPage: true })
  await eventually(() => expect(vant.showDialog).toHaveBeenCalledTimes(1))
  navigateTo('/pages/micro-page/index')
  await eventually(() => expect(vant.showDialog).toHaveBeenCalledTimes(2))
  expect(vant.closeDialog).toHaveBeenCalledTimes(1)
  expect(answers).toEqual([
    ['确认删除吗', false],
    ['这一页的第二个问题', false],
  ])
  expect(vant.showDialog).toHaveBeenLastCalledWith(expect.objectContaining({ message: '网络连接错误' }))
  navigateTo('/pages/micro-page/index?id=2')
  await vi.advanceTimersByTimeAsync(100)
  expect(vant.closeDialog).toHaveBeenCalledTimes(1)

  closeOverlay()
  await eventually(() => expect(vant.showDialog).toHaveBeenCalledTimes(3))
  expect(answers.at(-1)).toEqual(['网络连接错误', true])
  navigateTo('/pages/micro-page/index?id=3')
  await vi.advanceTimersByTimeAsync(100)
  expect(vant.closeDialog).toHaveBeenCalledTimes(2)
  closeOverlay()
  await eventually(() => expect(answers.at(-1)).toEqual(['发现新版本', false]))
})
