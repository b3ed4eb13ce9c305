import type { Flag } from '@/api/records/design'

/*
 * What the value records of all blocks have in common. They are written by the page designer, which sends numbers as
 * texts as it pleases and leaves out what was never set.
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

export interface Ground {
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
