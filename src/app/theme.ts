import { ref } from 'vue'
import { themeMobileGet, type ServerTheme } from '@/api/content'
import { isReported } from '@/api/errors'
import { unwrap } from '@/api/request'
import { tabItems } from '@/config/manifest'
import { setTabBarItem, setTabBarStyle } from '@/platform/pages'
import { readStorage, writeStorage } from '@/platform/storage'
import { setStyleTokens } from '@/platform/system'
import { globalData } from '@/store/global-data'
import { getToken } from '@/store/user'
import { $isResolve, awaitThemeAgain } from './launched'

/** The theme to use when the server has none. */
const DEFAULT_THEME: Omit<ServerTheme, 'tabbarItem'> = {
  backgroundColor: 'gradual-scarlet',
  themeColor: 'red',
  tabbarBackgroundColor: '#ffffff',
  tabbarColor: '#666666',
  tabbarSelectedColor: '#e53c43',
  tabbarBorderStyle: 'black',
  customFiled: JSON.stringify({
    topTabbarIconColor: '#000000',
    topTabbarIconBackgroundColor: '#A07A56',
    topTabbarBorderColor: '#000',
    topTabbarSplitLineColor: '#eee',
    integralTab: '-1',
  }),
}

/** Whether the server's theme is loading, applied or failed. */
export const themeState = ref<'loading' | 'arrived' | 'failed'>('loading')

/** When the stored sign-in turns out to have expired, the theme is requested again as a guest. */
function fetchTheme() {
  const token = getToken()
  return themeMobileGet().catch((reason: unknown) => {
    if (token === getToken()) throw reason
    return themeMobileGet()
  })
}

/** Fetches the theme and applies it. */
export async function setGlobalStyle() {
  themeState.value = 'loading'
  awaitThemeAgain()
  try {
    wear((await unwrap(fetchTheme())) ?? DEFAULT_THEME)
    themeState.value = 'arrived'
  } catch (error) {
    // A failed request has shown its dialog. The app keeps its current look.
    if (!isReported(error)) reportError(error)
    themeState.value = 'failed'
  } finally {
    $isResolve()
  }
}

/** Called when the user loads a page again: if the theme has failed, it is requested again too. */
export const retryTheme = () => void (themeState.value === 'failed' && setGlobalStyle())

function wear({ tabbarItem, ...look }: ServerTheme) {
  const info = tabbarItem?.info ?? []
  const texts = new Map(info.filter(({ text }) => text).map(({ index, text }) => [Number(index), text!]))
  globalData.theme = {
    backgroundColor: look.backgroundColor,
    themeColor: look.themeColor,
    tabbarBackgroundColor: look.tabbarBackgroundColor,
    tabbarColor: look.tabbarColor,
    tabbarSelectedColor: look.tabbarSelectedColor,
    tabbarBorderStyle: look.tabbarBorderStyle,
    customFiled: look.customFiled,
    tabbarItem: tabItems.map((item) => ({ ...item, text: texts.get(item.index) ?? item.text })),
  }
  if (info.length) writeStorage('tabBar', info)
  setStyleTokens(brandTokens(look.themeColor))
  setTabBar()
}

/** The shop's colours follow the theme's main colour, where the style kit knows it. */
const brandTokens = (name: string) => ({
  '--brand': `var(--${name}, var(--red))`,
  '--brand-deep': `var(--${name}-deep, var(--red-deep))`,
  '--brand-soft': `var(--${name}-soft, var(--red-soft))`,
})

const ITEMS_AFTER = 1000

/** Applies the theme to the tab bar: its colours now, its texts a moment later. */
export function setTabBar() {
  globalData.isShowingPage = true
  const { theme } = globalData
  const style = {
    backgroundColor: theme.tabbarBackgroundColor,
    color: theme.tabbarColor,
    selectedColor: theme.tabbarSelectedColor,
    borderStyle: theme.tabbarBorderStyle,
  }
  // The manifest's values apply until there is a theme, and wherever the theme has none.
  setTabBarStyle(Object.fromEntries(Object.entries(style).filter(([, value]) => value)))
  setTimeout(() => globalData.theme.tabbarItem.forEach(setTabBarItem), ITEMS_AFTER)
}

/** The designed pages behind the tabs, as the last theme named them. */
export const storedTabItem = (index: number) => readStorage('tabBar')?.[index]
