import { onScopeDispose, watch, type Ref } from 'vue'
import { usePage } from './hooks'
import { topPage, type Page } from './stack'

interface Overlay {
  page: Page
  show: Ref<boolean>
}

/** The open pop-ups of all pages, the newest last. */
const open: Overlay[] = []
/** How to close each open dialog and action sheet. They belong to no page and lie over all pop-ups. */
const dialogs: (() => void)[] = []

const topOverlay = () => open.findLast(({ page }) => page === topPage.value)

export const hasOverlay = () => dialogs.length > 0 || topOverlay() !== undefined

/** Closes the dialog or pop-up on top, as the back key does before it closes a page. False when there is none. */
export function closeOverlay(): boolean {
  if (!hasOverlay()) return false
  const closeDialog = dialogs.at(-1)
  if (closeDialog) closeDialog()
  else topOverlay()!.show.value = false
  return true
}

/** Until `answer` settles, the back key calls `close` and leaves the page alone. */
export function takeBackKey<Answer>(answer: Promise<Answer>, close: () => void) {
  dialogs.push(close)
  return answer.finally(() => dialogs.splice(dialogs.indexOf(close), 1))
}

/** Makes the back key close this pop-up before its page. */
export function closesByBack(show: Ref<boolean>, page = usePage()) {
  const overlay = { page, show }
  const drop = () => {
    const index = open.indexOf(overlay)
    if (index >= 0) open.splice(index, 1)
  }
  watch(show, (shown) => (shown ? open.push(overlay) : drop()), { immediate: true, flush: 'sync' })
  onScopeDispose(drop)
}
