import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import * as launch from '@/platform/launch'
import { getCurrentPages, reLaunch } from '@/platform/pages'
import { clearStorage, readStorage } from '@/platform/storage'
import { system } from '@/platform/system'
import { globalData } from '@/store/global-data'
import { getSharerUserCode } from '@/store/sharer'
import { store } from '@/store/store'
import { useBackend } from '../../tests/backend'
import { eventually } from '../../tests/eventually'
import { standAllPages } from '../../tests/pages'
import { onLaunch, onShow } from './launch'
import { setGlobalSize } from './metrics'

vi.mock('@/platform/dialogs')

const phone = vi.hoisted(() => ({ windowWidth: 375, windowHeight: 800, statusBarHeight: 20 }))
vi.mock('@/platform/system', async (original) => ({
  ...(await original<object>()),
  getWindowInfo: () => phone,
  onWindowResize: () => () => {},
  setStyleTokens: vi.fn(),
}))

beforeEach(() => {
  vi.useFakeTimers()
  standAllPages()
  clearStorage()
  reLaunch('/pages/home/index')
  useBackend()
  Object.assign(globalData, { sf: '', nGo: '', gdtVid: '', showOpenScreen: false })
})
afterEach(() => {
  vi.runAllTimers()
  vi.useRealTimers()
})

test.each([
  [undefined, { sf: '', nGo: '', gdtVid: '' }],
  [{ id: '1' }, { sf: '', nGo: '', gdtVid: '' }],
  [
    { gdt_vid: 'ad', sf: 'x', scene: 'sf=abc&nGo=2' },
    { sf: 'abc', nGo: '2', gdtVid: 'ad' },
  ],
  [{ sf: 'x', scene: 'sf%3Dabc' }, { sf: 'abc' }],
  [{ sf: 'x', scene: '%E0%A4%A' }, { sf: 'x' }],
])('the launch query %j', (query, kept) => {
  onLaunch({ path: 'pages/home/index', query })
  expect(globalData).toMatchObject(kept)
})

test('a launch at home may show the open-screen advert, and leaves a guest behind', () => {
  onLaunch({ path: 'pages/home/index', scene: 1154 })
  expect(globalData.showOpenScreen).toBe(false)
  onLaunch({ path: 'pages/home/index' })
  expect(globalData.showOpenScreen).toBe(true)
  expect(readStorage('user_info')).toBe('{"id":null}')
})

test.each([
  [{ 1011: { name: '扫码' } }, { name: '扫码' }],
  [{ 1154: {} }, undefined],
  ['no json', undefined],
  [new Error('offline'), undefined],
])('the scene table %j', async (table, entry) => {
  useBackend({ '/cfshop-h5/mp/scene.json': table })
  onLaunch({ path: 'pages/home/index', scene: 1011 })
  await eventually(() => expect(globalData.scene).toEqual(entry))
})

test.each([
  ['yuexuan://pages/goods/goods-detail/index?id=5', '/pages/goods/goods-detail/index?id=5', 2],
  ['chengfeng://pages/second-tab/index', '/pages/second-tab/index', 1],
  ['other://pages/second-tab/index', '/pages/home/index', 1],
])('the link %s opens its page once', async (link, path, depth) => {
  const cleared = vi.spyOn(launch, 'clearLaunchArguments')
  vi.spyOn(launch, 'getLaunchArguments').mockReturnValueOnce(link)
  onShow()
  onShow()
  await vi.advanceTimersByTimeAsync(100)
  expect(getCurrentPages().at(-1)!.fullPath).toBe(path)
  expect(getCurrentPages()).toHaveLength(depth)
  expect(cleared).toHaveBeenCalled()
})

test('a link to a tab that is alive still tells who shared it, and from which channel', async () => {
  const link = 'yuexuan://pages/home/index?sharer_user_code=U7&sf=CH9&gdt_vid=ad'
  vi.spyOn(launch, 'getLaunchArguments').mockReturnValueOnce(link)
  onShow()
  await vi.advanceTimersByTimeAsync(100)
  expect(getSharerUserCode()).toBe('U7')
  expect(globalData).toMatchObject({ sf: 'CH9', gdtVid: 'ad' })

  vi.spyOn(launch, 'getLaunchArguments').mockReturnValueOnce('yuexuan://pages/micro-page/index?id=7')
  onShow()
  await vi.advanceTimersByTimeAsync(100)
  expect(getCurrentPages().at(-1)!.options).toEqual({ id: '7' })
  expect(globalData.sf).toBe('CH9')
})

test.each([
  [320, 'android', { HeightBar: 32, leftMenuHeight: 24, leftMenuWidth: 60, CustomBar: 66, isPhone: true }],
  [320, 'ios', { CustomBar: 61, multipleView: 2 }],
  [390, 'ios', { HeightBar: 40, leftMenuWidth: 100, CustomBar: 65 }],
  [600, 'ios', { isPhone: false, multipleView: 1.2, CustomBar: 65, pixelRatio: 1.25 }],
] as const)('a window %i px wide on %s', (windowWidth, platform, metrics) => {
  system.platform = platform
  phone.windowWidth = windowWidth
  setGlobalSize()
  expect(store).toMatchObject({ windowWidth, ...metrics })
})

test('a new width changes the metrics, and leaves the open pages as they are', () => {
  setGlobalSize()
  const pages = getCurrentPages()
  setGlobalSize(700)
  expect(store).toMatchObject({ windowWidth: 700, isPhone: false })
  expect(getCurrentPages()).toEqual(pages)
})
