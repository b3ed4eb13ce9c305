import type { Corners, Spacing, Units } from '@/api/records/blocks'
import { currentUrl, expectBackdrop } from '@/platform/lost-pictures'
import { store } from '@/store/store'
import { rpx } from '@/utils/device'
import { isOn, numberOf } from '@/utils/values'

/** Converts a length of a design record into a CSS length; a missing one is zero. */
type Scale = (length: Units | undefined) => string

/** A design unit is 2 rpx. */
export const units: Scale = (length) => rpx(2 * numberOf(length))
/** As `units`, for what tablets render smaller. */
export const designed: Scale = (length) => rpx(store.multipleView * numberOf(length))
/** For the few lengths that are in px. */
export const px: Scale = (length) => `${numberOf(length)}px`

/** For widths and heights: without one, the element keeps its own. */
export const sizeOf = (length: Units | undefined, scale = units) =>
  numberOf(length) > 0 ? scale(length) : undefined

/** As `sizeOf`, for text, which stays readable on a small phone. */
export function textSizeOf(length: Units | undefined, scale = units) {
  const size = sizeOf(length, scale)
  return size && `max(10px, ${size})`
}

const SIDES = ['Top', 'Right', 'Bottom', 'Left'] as const
const CORNERS = ['LeftTop', 'RightTop', 'RightBottom', 'LeftBottom'] as const

export const margins = (value: Spacing, scale = units) =>
  SIDES.map((side) => scale(value[`margin${side}Spacing`])).join(' ')

export const paddings = (value: Spacing, scale = units) =>
  SIDES.map((side) => scale(value[`padding${side}Spacing`])).join(' ')

export const corners = (value: Corners, scale = units) =>
  isOn(value.borderRadius) ? CORNERS.map((corner) => scale(value[`radius${corner}`])).join(' ') : undefined

/** A picture as a style's background, whatever its URL holds. It loads again if a bad line has lost it. */
export function backdrop(url: string | undefined) {
  if (!url) return undefined
  expectBackdrop(url)
  return `url(${JSON.stringify(currentUrl(url))})`
}
