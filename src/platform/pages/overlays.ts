import { onScopeDispose, watch, type Ref } from 'vue'
import { usePage } from './hooks'
import { topPage, type Page } from './stack'

interface Overlay {
  show: Ref<boolean>
  page: Page
  /** Of a pop-up that may wait, hidden behind another. */
  element?: () => HTMLElement | null
  /** A form or search that stands in place of the page's content: the arrow in the bar closes it, too. */
  isView?: boolean
}

/** The open pop-ups of all pages, the newest last. */
const open: Overlay[] = []
/** How to close each open dialog and action sheet. They belong to no page and lie over all pop-ups. */
const dialogs: (() => void)[] = []

function isSeen({ element }: Overlay) {
  const own = element?.()
  return !own || getComputedStyle(own).visibility === 'visible'
}

const topOverlay = () => open.findLast((overlay) => overlay.page === topPage.value && isSeen(overlay))

export const hasOverlay = () => dialogs.length > 0 || topOverlay() !== undefined

/** Closes the dialog or pop-up on top, as the back key does before it closes a page. False when there is none. */
export function closeOverlay(): boolean {
  if (!hasOverlay()) return false
  const closeDialog = dialogs.at(-1)
  if (closeDialog) closeDialog()
  else topOverlay()!.show.value = false
  return true
}

/** Closes the view that stands in place of the page's content, if there is one. */
export const closeView = () => topOverlay()?.isView && closeOverlay()

/** Until `answer` settles, the back key calls `close` instead of closing the page. */
export function takeBackKey<Answer>(answer: Promise<Answer>, close: () => void) {
  dialogs.push(close)
  return answer.finally(() => dialogs.splice(dialogs.indexOf(close), 1))
}

/** Makes the back key close this pop-up before its page. */
export function closesByBack(show: Ref<boolean>, options: Partial<Omit<Overlay, 'show'>> = {}) {
  const overlay = { show, ...options, page: options.page ?? usePage() }
  const drop = () => {
    const index = open.indexOf(overlay)
    if (index >= 0) open.splice(index, 1)
  }
  watch(show, (shown) => (shown ? open.push(overlay) : drop()), { immediate: true, flush: 'sync' })
  onScopeDispose(drop)
}
