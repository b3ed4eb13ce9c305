import type { Id } from './result'

/** One block of a designed page; its type names the component that draws `data`. */
export interface PageBlock {
  id: Id
  componentName: string
  data: Record<string, unknown>
}

/** A page as the store's operators composed it. */
export interface DesignedPage {
  id: Id
  pageName: string
  pageComponent?: {
    componentsList?: PageBlock[]
    pageAdvertDialog?: { shareShow?: number; shareTitle?: string; shareImageUrl?: string }
    /** The page's background, `height` in design units of 375 to the width. */
    togetherComponent?: { bgImage?: string; height?: number | string }
  }
}
