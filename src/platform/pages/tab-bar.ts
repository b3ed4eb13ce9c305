import { reactive } from 'vue'
import { manifest, tabItems } from '@/config/manifest'

/** What the bar shows now: the manifest's look until the app applies another. */
export const tabBar = reactive({
  shown: true,
  ...manifest.tabBar,
  items: tabItems.map((item) => ({ ...item, badge: '' })),
})

type TabBarStyle = typeof manifest.tabBar

export const setTabBarStyle = (style: Partial<TabBarStyle>) => void Object.assign(tabBar, style)

export function setTabBarItem({
  index,
  ...look
}: {
  index: number
  text?: string
  iconPath?: string
  selectedIconPath?: string
}) {
  if (tabBar.items[index]) Object.assign(tabBar.items[index], look)
}

export const setTabBarBadge = (index: number, text: string) => {
  tabBar.items[index].badge = text
}
export const removeTabBarBadge = (index: number) => setTabBarBadge(index, '')

export const showTabBar = () => {
  tabBar.shown = true
}
export const hideTabBar = () => {
  tabBar.shown = false
}
