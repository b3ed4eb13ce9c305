import { store } from '@/store/store'

/** A window that is less than this much higher than wide has no room for the designed size. */
const UPRIGHT = 1.3
const DEFAULT = { width: 300, height: 400 }

/** The advert dialog's box in rpx, 750 to the window's width. */
export function advertSize(
  design: { width: number; height: number },
  window: { width: number; height: number },
) {
  const { width, height } = design.width > 0 && design.height > 0 ? design : DEFAULT
  const isLow = window.height / window.width < UPRIGHT
  const wanted = store.multipleView * (isLow ? (0.4 * window.height * 750) / window.width : height)
  // A box wider than the window would take the close button out of reach.
  const fitted = Math.min(wanted, (750 * height) / width)
  return { width: (fitted * width) / height, height: fitted }
}
