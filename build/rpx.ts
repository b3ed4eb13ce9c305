import type { Plugin } from 'postcss'

const RPX = /(-?[\d.]+)rpx\b/g

/** Turns the design's unit, `24rpx`, into a share of the app's width. */
export const rpxUnits: Plugin = {
  postcssPlugin: 'rpx-units',
  Declaration(declaration) {
    if (declaration.value.includes('rpx')) {
      declaration.value = declaration.value.replace(RPX, 'calc($1 * var(--rpx))')
    }
  },
}
