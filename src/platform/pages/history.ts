import { closeOverlay } from './overlays'
import { getCurrentPages, isPage, navigateBack, navigateTo, onStackChange, reLaunch } from './stack'

/*
 * The browser's history mirrors the page stack, one entry a page, so that links, reloads and the back key work.
 * The stack leads: after each change `settle` walks the history to where the stack stands. Only what the user
 * does with the history itself goes the other way.
 */

interface EntryState {
  position?: number
}

/** Position in the history of the stack's first page, and where the history stands now. */
let first = 0
let here = 0

const addressOf = (fullPath: string) => `#${fullPath}`
const currentAddress = () => location.hash.slice(1)

/** The page that the address names, or nothing. */
export function addressedPage(): string | undefined {
  const address = currentAddress()
  return address && isPage(address) ? address : undefined
}

const replaceEntry = (fullPath: string) => history.replaceState({ position: here }, '', addressOf(fullPath))

let walked: (() => void) | undefined

/** Walks the history; it answers by an event, or not at all where an entry is gone. */
const walk = (delta: number) =>
  new Promise<void>((resolve) => {
    const giveUp = setTimeout(() => walked?.(), 500)
    walked = () => {
      clearTimeout(giveUp)
      walked = undefined
      resolve()
    }
    history.go(delta)
  })

let settling = false

async function settle() {
  if (settling) return
  settling = true
  for (;;) {
    const pages = getCurrentPages()
    const last = first + pages.length - 1
    if (here > last) {
      await walk(last - here)
      here = last
      continue
    }
    replaceEntry(pages[here - first].fullPath)
    if (here === last) break
    here++
    const page = pages[here - first]
    history.pushState({ position: here }, '', addressOf(page.fullPath))
  }
  settling = false
}

/** The page itself stays, so the history goes back to it. What the page does next is mirrored from there. */
async function returnTo(position: number) {
  settling = true
  // An overlay that navigates as it closes has moved the history already, and `go(0)` would reload the app.
  if (position !== here) await walk(position - here)
  here = position
  settling = false
  await settle()
}

function followUser(state: EntryState | null) {
  const position = state?.position
  // A link or a typed address made an entry of its own.
  const opensNew = position === undefined
  const from = here
  here = position ?? here + 1

  if (!opensNew && here < from && closeOverlay()) return void returnTo(from)
  if (!opensNew && here >= first && here < from) navigateBack(from - here)
  else if (!opensNew && here < first) {
    // Pages from before a reload: nothing is left of them but their address.
    first = here
    reLaunch(addressedPage() ?? getCurrentPages()[0].fullPath)
  } else navigateTo(currentAddress())
  void settle()
}

export function mirrorHistory() {
  first = here = (history.state as EntryState | null)?.position ?? 0
  onStackChange(() => void settle())
  window.addEventListener('popstate', ({ state }) => {
    if (walked) walked()
    else followUser(state as EntryState | null)
  })
  void settle()
}
