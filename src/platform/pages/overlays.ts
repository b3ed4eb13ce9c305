import { onScopeDispose, watch, type Ref } from 'vue'
import { usePage } from './hooks'
import { topPage, type Page } from './stack'

interface Overlay {
  page: Page
  show: Ref<boolean>
}

/** What lies open over its page, the last one on top. */
const open: Overlay[] = []

/** The way back closes what lies over the page before the page itself; answers whether something did. */
export function closeOverlay(): boolean {
  const overlay = open.findLast(({ page }) => page === topPage.value)
  if (overlay) overlay.show.value = false
  return overlay !== undefined
}

/** For a pop-up that fills the screen, or that holds what the user would not like to lose. */
export function closesByBack(show: Ref<boolean>, page = usePage()) {
  const overlay = { page, show }
  const drop = () => {
    const place = open.indexOf(overlay)
    if (place >= 0) open.splice(place, 1)
  }
  watch(show, (shown) => (shown ? open.push(overlay) : drop()), { immediate: true, flush: 'sync' })
  onScopeDispose(drop)
}
