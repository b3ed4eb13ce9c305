import type { Flag } from './design'

/*
 * The fields that all blocks' records share. The page designer may send numbers as texts, and omits fields that
 * were never set.
 */

/** A length in design units, 375 to the width, unless its field says otherwise. */
export type Units = number | string

export interface Spacing {
  marginTopSpacing?: Units
  marginBottomSpacing?: Units
  marginLeftSpacing?: Units
  marginRightSpacing?: Units
  paddingTopSpacing?: Units
  paddingBottomSpacing?: Units
  paddingLeftSpacing?: Units
  paddingRightSpacing?: Units
}

export interface Background {
  /** A colour, or a colour class such as "bg-white". */
  background?: string
  bgImage?: string
}

export interface Corners {
  /** Whether the four radii count. */
  borderRadius?: Flag
  radiusLeftTop?: Units
  radiusRightTop?: Units
  radiusLeftBottom?: Units
  radiusRightBottom?: Units
}
