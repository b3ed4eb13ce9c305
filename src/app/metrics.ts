import { getWindowInfo, setStyleTokens, system } from '@/platform/system'
import { store, updateData } from '@/store/store'

/** Design units across the window. */
const DESIGN_WIDTH = 750
const BAR_ROW = 40
const CAPSULE_WIDTH = 100

/**
 * Computes the window metrics: at launch without a width, on a resize with the new one. Open pages lay themselves out
 * anew by them, and keep what the user has begun there.
 */
export function setGlobalSize(width?: number) {
  const { statusBarHeight, ...measured } = getWindowInfo()
  const windowWidth = width ?? measured.windowWidth
  const isPhone = windowWidth < store.padWidth
  const isNarrow = windowWidth < 350

  const barHeight = statusBarHeight + (system.platform === 'android' ? 50 : 45)
  updateData({
    windowWidth,
    pixelRatio: DESIGN_WIDTH / windowWidth,
    StatusBar: statusBarHeight,
    CustomBar: (barHeight < 10 ? 60 : barHeight) - (isNarrow ? 4 : 0),
    HeightBar: isNarrow ? BAR_ROW * 0.8 : BAR_ROW,
    menuHeight: BAR_ROW,
    menuWidth: 0,
    leftMenuHeight: isNarrow ? BAR_ROW * 0.6 : BAR_ROW,
    leftMenuWidth: isNarrow ? CAPSULE_WIDTH * 0.6 : CAPSULE_WIDTH,
    isPhone,
    multipleView: isPhone ? 2 : 1.2,
    isIOS: system.platform === 'ios',
  })
  setStyleTokens({ '--bar-height': `${store.CustomBar}px` })
}
