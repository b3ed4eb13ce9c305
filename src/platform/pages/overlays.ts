import { onScopeDispose, watch, type Ref } from 'vue'
import { usePage } from './hooks'
import { topPage, type Page } from './stack'

interface Overlay {
  page: Page
  show: Ref<boolean>
  element?: () => HTMLElement | null
}

/** The open pop-ups of all pages, the newest last. */
const open: Overlay[] = []
/** How to close each open dialog and action sheet. They belong to no page and lie over all pop-ups. */
const dialogs: (() => void)[] = []

/** A dialog may wait, hidden behind one that opened before it. */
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

/** Until `answer` settles, the back key calls `close` instead of closing the page. */
export function takeBackKey<Answer>(answer: Promise<Answer>, close: () => void) {
  dialogs.push(close)
  return answer.finally(() => dialogs.splice(dialogs.indexOf(close), 1))
}

/** Makes the back key close this pop-up before its page. One that may wait behind another names its `element`. */
export function closesByBack(show: Ref<boolean>, page = usePage(), element?: Overlay['element']) {
  const overlay = { page, show, element }
  const drop = () => {
    const index = open.indexOf(overlay)
    if (index >= 0) open.splice(index, 1)
  }
  watch(show, (shown) => (shown ? open.push(overlay) : drop()), { immediate: true, flush: 'sync' })
  onScopeDispose(drop)
}
