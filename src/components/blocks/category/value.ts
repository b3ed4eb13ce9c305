import type { Background, Spacing, Units } from '@/api/records/blocks'
import type { Flag } from '@/api/records/design'

export interface CategoryTab {
  /** Several words between semicolons roll by, each a link of its own. */
  navName?: string
  imageUrl?: string
  itemWidth?: Units
  itemSpace?: Units
  pageUrl?: string
  /** 0: the designed page that the link's `id` names takes the place of all below the tabs. */
  isNewPage?: Flag
}

/** Tablets render its lengths smaller. */
export interface CategoryValue extends Spacing, Background {
  navButtons?: CategoryTab[]
  /** The tab to begin with, from 0. */
  selectPoi?: number | string
  height?: Units
  textColor?: string
  fontSize?: Units
  /** A button stands beside the tabs. */
  fixedRight?: Flag
  rightPageUrl?: string
  rightImageUrl?: string
  rightLabel?: string
}

/** The tab that a link to the page selects. Each selection is a new object. */
export interface PageSelect {
  poi?: number | string
  other?: number | ''
}

/** A tab was chosen that shows a designed page below it. The first tab stands for the page itself. */
export interface TabChoice {
  index: number
  microId?: string
  /** The record has chosen it, as its page opened. */
  isOwn: boolean
  /** Called by the host when it knows whether that page shows. Not called if the user has chosen another tab since. */
  settle: (isShown: boolean) => void
}

export interface CategoryProps {
  value?: CategoryValue
  isStatusBar?: boolean
  pageSelectPoi?: PageSelect
  /** False once the page was swapped or reloaded: the record's `selectPoi` then no longer applies. */
  preselects?: boolean
}
