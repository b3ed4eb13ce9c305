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

export const isOn = (flag: Flag | null | undefined) => Number(flag) === 1
/** For flags that are on unless they say no: a missing one does not. */
export const isOff = (flag: Flag | null | undefined) => String(flag) === '0'

/** What is no number is 0; a unit written behind one is passed over. */
export const numberOf = (text: number | string | null | undefined) => parseFloat(String(text)) || 0

/** What is no list is an empty one, and holes are left out. */
export const listOf = <Entry>(list: Entry[] | null | undefined): Entry[] =>
  Array.isArray(list) ? list.filter((entry) => entry !== null && entry !== undefined) : []
