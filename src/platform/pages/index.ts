export { decode, pageUrl, withQuery, type PageUrl, type Query, type QueryValues } from './url'
export {
  onHide,
  onLoad,
  onPageScroll,
  onPullDownRefresh,
  onReachBottom,
  onShareMessage,
  onShow,
  onTabItemTap,
  onUnload,
  staysBelow,
  usePage,
  usePageView,
} from './hooks'
export { holdsFocus } from './dialog-focus'
export { closeOverlay, closesByBack, closeView, hasOverlay } from './overlays'
export { hasRoomBelow, keepAboveFoot, scrollToElement, showFromStart } from './scroll'
export { scrollToTop } from './scroller'
export {
  closePage,
  earlierPages,
  firstPage,
  getCurrentPages,
  isPage,
  isTab,
  leavePage,
  navigateBack,
  navigateTo,
  redirectTo,
  refreshShown,
  reLaunch,
  reloadApp,
  reloadPage,
  replacePage,
  setQuery,
  switchTab,
  topMustStay,
  topPage,
  updateUrl,
  type Page,
  type ShareCard,
} from './stack'
export {
  hideTabBar,
  removeTabBarBadge,
  setTabBarBadge,
  setTabBarItem,
  setTabBarStyle,
  showTabBar,
} from './tab-bar'
