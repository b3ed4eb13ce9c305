/**
 * The type size of a price on a tablet, for a length in rpx: that of a phone, but in proportion to the text beside it where
 * the page grows with the window. `--price-rpx` keeps prices on pictures small.
 */
export const tabletSize = (length: number) =>
  `max(${Math.ceil(length / 2)}px, ${length} * var(--price-rpx, var(--rpx)))`
