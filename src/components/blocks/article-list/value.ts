import type { Background, Spacing, Units } from '@/api/records/blocks'

/** Only the look: the articles come from the server. Its paddings are in px. */
export interface ArticleListValue extends Spacing, Pick<Background, 'background'> {
  /** Room on every side of a card. */
  liveSpace?: Units
}
