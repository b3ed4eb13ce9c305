import type { Plugin } from 'postcss'

const RPX = /(-?[\d.]+)rpx\b/g

/** Text sizes, in declarations and in the tokens that hold one. */
const TEXT_SIZE = /^(font-size|--text-.+)$/

/**
 * Turns the design's unit, `24rpx`, into a share of the app's width. On a small phone text stays at 10 px; what may be
 * smaller says so by a `max()` of its own.
 */
export const rpxUnits: Plugin = {
  postcssPlugin: 'rpx-units',
  Declaration(declaration) {
    if (!declaration.value.includes('rpx')) return
    const isTextSize = TEXT_SIZE.test(declaration.prop) && !declaration.value.includes('(')
    declaration.value = declaration.value.replace(RPX, 'calc($1 * var(--rpx))')
    if (isTextSize) declaration.value = `max(10px, ${declaration.value})`
  },
}
