import { manifest } from '@/config/manifest'
import { goBack } from '../back-key'
import { isNative } from '../native'
import { closeOverlay } from './overlays'
import {
  earlierPages,
  getCurrentPages,
  isPage,
  motion,
  navigateBack,
  navigateTo,
  onStackChange,
  reLaunch,
  switchTab,
} from './stack'
import { addressInUrl, decode } from './url'

/*
 * The browser's history mirrors the page stack, one entry for each page, so that links, reloads and the back key work.
 * After each change of the stack `settle` updates the history. `followUser` handles the other direction.
 */

/** The positions in the history of the stack's first page and of the current entry. */
let first = 0
let here = 0
/** By position, the key of the page that each entry was written for. */
const pageKeys: number[] = []
/** By position, the place of each entry in the browser's whole history, which may begin with other sites. */
const places: number[] = []
/** `history.length` when the current entry was reached. */
let lengthThen = 0

interface EntryState {
  position: number
  place: number
  /** Below it lies only home's own entry, and none of an earlier page. */
  isLone: boolean
}

/** The state of the current entry. After a move past an iframe's entries, Safari's `history.state` may be another's. */
let entry: Partial<EntryState> | null = null
/** Undefined on an entry that a link or a typed URL has just made. */
const currentPosition = () => entry?.position

/** The URL in the address bar, if it names a page. */
export function pageInUrl(): string | undefined {
  const address = addressInUrl()
  return address && isPage(address) ? address : undefined
}

/** Whether the page in the URL was open before: this is a reload, and no link. */
export const wasOpen = () => typeof history.state?.position === 'number'

/** An entry for home while home is closed. */
const HOME = { key: 0, fullPath: `/${manifest.entryPage}` }
/** Whether a tab or a login page has been open. Until then, back on a link's page leads to where the link was. */
let isInside = false

/**
 * The pages that need an entry. The login page replaces all others, and one page replaces it after the sign-in. Back from
 * there would leave the shop, so home lies below it. A phone's own back key finds home without the history.
 */
function pagesToMirror() {
  const pages = getCurrentPages()
  const [{ route, settings }] = pages
  const isTab = settings.tab !== undefined
  isInside ||= isTab || route === 'pages/login/index'
  return isInside && !isTab && first === 0 && !isNative ? [HOME, ...pages] : pages
}

/** The current entry is from before a reload: the stack begins there, or with home's own entry below it. */
function beginHere() {
  isInside ||= entry?.isLone === true
  if (entry?.isLone) pageKeys[0] = HOME.key
  earlierPages.count = first = entry?.isLone ? 0 : here
}

/** Writes the entry of the page at this position: the current one, or a new one after it. */
function writeEntry(position: number) {
  const pages = pagesToMirror()
  const page = pages[position - first]
  const isWritten =
    pageKeys[position] === page.key && currentPosition() === position && addressInUrl() === page.fullPath
  if (isWritten) return
  const isNew = position > here
  const isLone = position === 1 && pages[0] === HOME
  // The new entry replaces all after the current one. Links in an iframe have done so already.
  const next = history.length === lengthThen ? placeOf(here) + 1 : history.length
  const state: EntryState = { position, place: isNew ? next : placeOf(position), isLone }
  history[isNew ? 'pushState' : 'replaceState'](state, '', `#${page.fullPath}`)
  entry = state
  pageKeys[position] = page.key
  here = position
  if (isNew) noteArrival()
}

/** Notes where the browser is now, after it has moved to another entry. */
function noteArrival() {
  places[currentPosition() ?? here] = entry?.place ?? history.length - 1
  lengthThen = history.length
}

/** The entries from before a reload are unknown. They are assumed to lie directly below the known ones. */
const placeOf = (position: number) => places[position] ?? places[here] - (here - position)

/**
 * How far back the target lies. Links followed inside an iframe since the current entry was reached have made the
 * history longer, and lie in between.
 */
function wayBack(from: number, target: number) {
  const shortest = target - from
  if (history.length === lengthThen) return shortest
  const way = Math.min(shortest, placeOf(target) - (history.length - 1))
  // It is too long if the user went back inside the iframe. Beyond its beginning the history ignores that, but another
  // site could lie there.
  const isSafe = placeOf(0) === 0 || placeOf(from) + way >= placeOf(0)
  return isSafe ? way : shortest
}

/** Moves to another entry. The Navigation API, where the browser has it, lists only the app's own ones. */
function go(from: number, target: number) {
  const { navigation } = window as Partial<Window>
  const delta = target - from
  const next = navigation?.currentEntry && navigation.entries()[navigation.currentEntry.index + delta]
  if (!next) return history.go(delta < 0 ? wayBack(from, target) : delta)
  const { committed, finished } = navigation.traverseTo(next.key)
  void Promise.allSettled([committed, finished])
}

/** No `popstate` follows a move to an iframe's entry, or to one that the browser has dropped. */
const POPSTATE_TIMEOUT = 500
const MAX_MOVES = 20
let onMoved: (() => void) | undefined
/** A URL that was opened by a link or typed while the history was moving. It is handled when the move has ended. */
let typedAddress: string | undefined

async function moveTo(position: number) {
  for (let moves = 0; moves < MAX_MOVES; moves++) {
    const from = currentPosition() ?? here
    if (from === position) break
    await new Promise<void>((resolve) => {
      onMoved = resolve
      setTimeout(resolve, POPSTATE_TIMEOUT)
      go(from, position)
    })
    noteArrival()
    // That entry has replaced all entries after the current one.
    if (currentPosition() === undefined && position > from) break
  }
  onMoved = undefined
  here = position
  const address = typedAddress
  typedAddress = undefined
  if (address) navigateTo(address)
}

/** How long to wait when Safari refuses an entry: it takes only a hundred in ten seconds. */
const REFUSED_PAUSE = 1000

let settling = false

async function settle() {
  if (settling) return
  settling = true
  for (;;) {
    const pages = pagesToMirror()
    const last = first + pages.length - 1
    // A covered page was closed or replaced. Its entry is written again, or it would come back after a reload.
    const stale = pages.findIndex(({ key }, index) => first + index < here && pageKeys[first + index] !== key)
    if (stale >= 0) await moveTo(first + Math.max(0, stale - 1))
    else if (here > last) await moveTo(last)
    else {
      try {
        writeEntry(here)
        if (here === last) break
        writeEntry(here + 1)
      } catch {
        await new Promise((resolve) => setTimeout(resolve, REFUSED_PAUSE))
      }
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
  noteArrival()

  if (here < from && closeOverlayAndReturn(from)) return
  if (here < first) {
    // An entry from before a reload: only its URL is left.
    beginHere()
    const { fullPath } = getCurrentPages()[0]
    const url = pageInUrl() ?? fullPath
    // After the reload, a form or chooser without a page below was replaced by this page, so its entry is there twice.
    if (decode(url) === decode(fullPath)) return goBack()
    reLaunch(url, { isReopened: true })
  } else if (here === from - 1) goBack()
  else if (here === first && pagesToMirror()[0] === HOME) switchTab(HOME.fullPath)
  else if (here < from) navigateBack(from - here)
  else if (here > from) navigateTo(addressInUrl())
  void settle()
}

export function mirrorHistory() {
  entry = history.state
  here = currentPosition() ?? 0
  beginHere()
  earlierPages.openLast = () => settling || go(here, first - 1)
  noteArrival()
  onStackChange(() => void settle())
  window.addEventListener('popstate', ({ state, hasUAVisualTransition }) => {
    entry = state
    motion.slides = !hasUAVisualTransition
    if (onMoved && !state) typedAddress = addressInUrl()
    else (onMoved ?? followUser)()
    motion.slides = true
  })
  void settle()
}
