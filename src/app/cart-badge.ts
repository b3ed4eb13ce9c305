import { shoppingCartCount as countCart } from '@/api/cart-count'
import { attempt } from '@/api/errors'
import { succeeded } from '@/api/parts'
import { appEvents } from '@/platform/hub'
import { removeTabBarBadge, setTabBarBadge, showTabBar } from '@/platform/pages'
import { globalData } from '@/store/global-data'
import { getToken } from '@/store/user'
import { isUserLogin } from '@/utils/login'

const CART_TAB = 3

function showCount(count: unknown) {
  const text = String(count)
  globalData.shoppingCartCount = text
  if (Number(text)) setTabBarBadge(CART_TAB, text)
  else removeTabBarBadge(CART_TAB)
  appEvents.emit('updateCart')
}

/** Refreshes the cart's badge on the tab bar. The tag has no effect; it only says who called. */
export async function shoppingCartCount(_tag?: string) {
  if (!isUserLogin()) return showCount(0)
  const asker = getToken()
  const response = await attempt(countCart())
  // A response that comes after signing out is about somebody else's cart.
  if (succeeded(response) && asker === getToken()) showCount(response.data ?? 0)
}

/** An overlay over the tab bar has closed. The bar shows again when none is left. */
export function isBottomTabBar() {
  globalData.tabBarHide = Math.max(0, globalData.tabBarHide - 1)
  if (globalData.tabBarHide > 0) return
  showTabBar()
  void shoppingCartCount()
}
