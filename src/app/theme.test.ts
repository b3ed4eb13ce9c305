import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { tabItems } from '@/config/manifest'
import { tabBar } from '@/platform/pages/tab-bar'
import { clearStorage } from '@/platform/storage'
import { globalData, themeStyles } from '@/store/global-data'
import { useBackend } from '../../tests/backend'
import { $onLaunched } from './launched'
import { retryTheme, setGlobalStyle, setTabBar, storedTabItem, themeState } from './theme'

vi.mock('@/platform/dialogs')
vi.mock('@/platform/system', async (original) => ({
  ...(await original<object>()),
  setStyleTokens: vi.fn(),
}))

const wears = (data: unknown) => {
  useBackend({ '/mallapi/thememobile': { code: data === 'none' ? 1 : 0, data } })
  return setGlobalStyle()
}

beforeEach(() => {
  vi.useFakeTimers()
  clearStorage()
})

test('without a theme the bar keeps its look, and the launch goes on', async () => {
  const look = { ...tabBar }
  setTabBar()
  await wears('none')
  expect(tabBar).toEqual(look)
  expect(themeState.value).toBe('failed')
  await $onLaunched
})

test('a refused theme leaves the look that there is, and is asked for again', async () => {
  await wears({ tabbarColor: '#eeeeee' })
  useBackend({ '/mallapi/thememobile': { code: 90001, msg: '系统繁忙', data: null } })
  await setGlobalStyle()
  expect(globalData.theme.tabbarColor).toBe('#eeeeee')

  useBackend({ '/mallapi/thememobile': { code: 0, data: { tabbarColor: '#111111' } } })
  retryTheme()
  await $onLaunched
  expect(globalData.theme.tabbarColor).toBe('#111111')
})

test('a bug in wearing the theme is recorded, and the launch goes on', async () => {
  const recorded = vi.fn()
  vi.stubGlobal('reportError', recorded)
  onTestFinished(() => void vi.unstubAllGlobals())
  await wears({ tabbarItem: { info: 'text' } })
  expect(themeState.value).toBe('failed')
  expect(recorded).toHaveBeenCalledWith(expect.any(TypeError))
  await $onLaunched
})

test("the server's theme colours the bar at once and renames its tabs a second later", async () => {
  const info = [
    { index: 3, text: '我的车', pagePathId: 7 },
    { index: 1, text: '' },
    { index: 9, text: 'x' },
  ]
  await wears({ tabbarBackgroundColor: '#111111', tabbarColor: '#eeeeee', tabbarItem: { info } })
  expect(tabBar).toMatchObject({ backgroundColor: '#111111', color: '#eeeeee' })
  expect(tabBar.items[3].text).toBe('购物车')

  vi.advanceTimersByTime(1000)
  expect(tabBar.items.map(({ text }) => text)).toEqual(['青禾美妆', '青禾好物', '逛逛', '我的车', '我的'])
  expect(tabBar.items.map(({ iconPath }) => iconPath)).toEqual(tabItems.map(({ iconPath }) => iconPath))
  expect(storedTabItem(0)).toMatchObject({ pagePathId: 7 })
})

test('a response without a theme gives the default one', async () => {
  await wears(null)
  expect(globalData.theme).toMatchObject({
    backgroundColor: 'gradual-scarlet',
    tabbarSelectedColor: '#e53c43',
  })
  expect(themeStyles.value.integralTab).toBe('-1')
})

test.each(['{broken', 'null', '"text"', ''])('damaged styles %j count as none', async (customFiled) => {
  await wears({ customFiled })
  expect(themeStyles.value).toEqual({})
})

test('when the launch runs again, the tabs wait for the new theme', async () => {
  await wears({})
  const wearing = wears({})
  expect(await $onLaunched.then(() => themeState.value)).toBe('arrived')
  await wearing
})
