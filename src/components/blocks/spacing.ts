import { store } from '@/store/store'
import { rpx } from '@/utils/device'
import type { Spacing, Units } from './records'

const SIDES = ['Top', 'Right', 'Bottom', 'Left'] as const

/** A design unit is 2 rpx; a missing length is none. */
export const units = (length: Units | undefined) => rpx(2 * Number(length ?? 0))
/** The same for lists of goods, which pads draw smaller. */
export const designed = (length: Units | undefined) => rpx(store.multipleView * (Number(length) || 0))

const sides = (value: Spacing, kind: 'margin' | 'padding', length: (units: Units | undefined) => string) =>
  SIDES.map((side) => length(value[`${kind}${side}Spacing`])).join(' ')

export const margins = (value: Spacing) => sides(value, 'margin', units)
export const goodsMargins = (value: Spacing) => sides(value, 'margin', designed)
export const goodsPaddings = (value: Spacing) => sides(value, 'padding', designed)
/** For the few blocks whose inner spacing is in px. */
export const pxPaddings = (value: Spacing) => sides(value, 'padding', (length) => `${Number(length) || 0}px`)
