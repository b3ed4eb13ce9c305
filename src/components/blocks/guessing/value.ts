import type { Spacing } from '@/api/records/blocks'

export interface GuessValue extends Spacing {
  /** "football" or "goldMedal". */
  guessingType?: string
  /** A colour class. */
  background?: string
  /** Behind the prizes, and behind the game. */
  bgImageTop?: string
  bgImageBottom?: string
  /** The link of "逛逛会场". */
  pageUrl?: string
}
