import { rpx } from '@/utils/device'
import { numberOf } from '@/utils/values'
import type { SwiperValue } from './value'

export const DOTS = { colour: '#cccccc', activeColour: '#ffffff' }

/** What the two carousels of a 3D swiper have in common. */
export function bannerOf(value: SwiperValue) {
  const neighbours = 190 - numberOf(value.leftRightpadding)
  return {
    interval: numberOf(value.interval) || 3000,
    before: neighbours,
    after: neighbours,
    dots: value.dotStyle ? { ...DOTS, shape: value.dotStyle } : (false as const),
    style: { height: rpx(42 + 2 * numberOf(value.height)) },
  }
}

/** Rpx by which the pictures left and right of the current one are pushed towards it. */
export function pushesOf(leftRightpadding: number) {
  const twice = 2 * leftRightpadding
  if (twice > 0) return { left: twice + 38, right: twice + 38 }
  return { left: 58 - twice, right: twice && 50 - twice }
}
