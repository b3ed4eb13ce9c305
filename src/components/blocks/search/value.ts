import type { Background, Spacing, Units } from '@/api/records/blocks'
import type { Flag } from '@/api/records/design'

/** Tablets render its lengths smaller, but for the field's radius and border. */
export interface SearchValue extends Spacing, Background {
  /** The field's own background. */
  color?: string
  radius?: Units
  textColor?: string
  /** "center", or anything else for the left. */
  textPosition?: string
  /** The one hint of a shop's bar. */
  placeholder?: string
  /** The designer's hint words. */
  texts?: { name?: unknown }[]
  /** The height of the field, where the block is not the page's bar. */
  searchHeight?: Units
  borderSize?: Units
  borderColor?: string
  /** What comes before the field: a title (1) or the picture `LeftIcon` (2). */
  showLeftTitle?: number | string
  leftTitle?: string
  leftTitleColor?: string
  leftTitleSize?: Units
  leftTitleWidth?: Units
  LeftIcon?: string
  showMessage?: Flag
  messageColor?: string
}

export const PLAIN_SEARCH: SearchValue = {
  background: '#efeff4',
  color: '#ffffff',
  radius: 38,
  textColor: '#999999',
  textPosition: 'center',
}
