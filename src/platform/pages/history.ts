import { closeOverlay } from './overlays'
import { getCurrentPages, isPage, navigateBack, navigateTo, onStackChange, reLaunch } from './stack'

/*
 * The browser's history mirrors the page stack, one entry for each page, so that links, reloads and the back key work.
 * After each change of the stack `settle` updates the history. `followUser` handles the other direction.
 */

/** The positions in the history of the stack's first page and of the current entry. */
let first = 0
let here = 0
/** By position, the key of the page that each entry was written for. */
const pageKeys: number[] = []

/** Undefined on an entry that a link or a typed URL has just made. */
const currentPosition = () => (history.state as { position?: number } | null)?.position
const currentAddress = () => location.hash.slice(1)

/** The URL in the address bar, if it names a page. */
export function pageInUrl(): string | undefined {
  const address = currentAddress()
  return address && isPage(address) ? address : undefined
}

function writeEntry(method: 'pushState' | 'replaceState') {
  const page = getCurrentPages()[here - first]
  const isWritten =
    pageKeys[here] === page.key && currentPosition() === here && currentAddress() === page.fullPath
  if (isWritten) return
  pageKeys[here] = page.key
  history[method]({ position: here }, '', `#${page.fullPath}`)
}

/**
 * Links followed inside an iframe add entries to the history, which `history.go` counts too. The Navigation API, where
 * the browser has it, lists only the app's own entries.
 */
function go(delta: number) {
  const { navigation } = window as Partial<Window>
  const entry = navigation?.currentEntry && navigation.entries()[navigation.currentEntry.index + delta]
  if (!entry) return history.go(delta)
  const { committed, finished } = navigation.traverseTo(entry.key)
  void Promise.allSettled([committed, finished])
}

/** No `popstate` follows a move to an iframe's entry, or to one that the browser has dropped. */
const POPSTATE_TIMEOUT = 500
const MAX_MOVES = 20
let onMoved: (() => void) | undefined

async function moveTo(position: number) {
  for (let moves = 0; moves < MAX_MOVES; moves++) {
    const delta = position - (currentPosition() ?? here)
    if (delta === 0) break
    await new Promise<void>((resolve) => {
      onMoved = resolve
      setTimeout(resolve, POPSTATE_TIMEOUT)
      go(delta)
    })
  }
  onMoved = undefined
  here = position
}

let settling = false

async function settle() {
  if (settling) return
  settling = true
  for (;;) {
    const pages = getCurrentPages()
    const last = first + pages.length - 1
    // A covered page was closed or replaced. Its entry is written again, or it would come back after a reload.
    const stale = pages.findIndex(({ key }, index) => first + index < here && pageKeys[first + index] !== key)
    if (stale >= 0) await moveTo(first + Math.max(0, stale - 1))
    else if (here > last) await moveTo(last)
    else {
      writeEntry('replaceState')
      if (here === last) break
      here++
      writeEntry('pushState')
    }
  }
  settling = false
}

/** When the back key only closes a pop-up, the history returns to the page's entry. */
function closeOverlayAndReturn(position: number) {
  // Closing a pop-up may change the stack. That is mirrored after the return.
  settling = true
  if (!closeOverlay()) return (settling = false)
  void moveTo(position).then(() => {
    settling = false
    return settle()
  })
  return true
}

function followUser() {
  const from = here
  here = currentPosition() ?? here + 1

  if (here < from && closeOverlayAndReturn(from)) return
  if (here < first) {
    // An entry from before a reload: only its URL is left.
    first = here
    reLaunch(pageInUrl() ?? getCurrentPages()[0].fullPath)
  } else if (here < from) navigateBack(from - here)
  else if (here > from) navigateTo(currentAddress())
  void settle()
}

export function mirrorHistory() {
  first = here = currentPosition() ?? 0
  onStackChange(() => void settle())
  window.addEventListener('popstate', () => (onMoved ?? followUser)())
  void settle()
}
