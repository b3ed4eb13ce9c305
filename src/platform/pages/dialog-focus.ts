import { onScopeDispose, shallowRef, watch, type Ref } from 'vue'
import { afterNextFrame } from '../sight'

interface Dialog {
  element: HTMLElement
  /** Had the focus before. */
  opener: Element | null
}

/** The dialogs that are open, the newest last. Some may wait, hidden behind another. */
const open: Dialog[] = []
let current: Dialog | undefined
let hidden: Element[] = []

/** The dialog that has the focus, for those who watch it. */
export const topDialog = shallowRef<Dialog>()

const isSeen = ({ element }: Dialog) => getComputedStyle(element).visibility === 'visible'
const hasFocus = ({ element }: Dialog) => element.contains(document.activeElement)

/** Everything on the dialog's page but the dialog itself, or all pages for one that belongs to none. Android ignores `aria-modal`. */
function* around(dialog: HTMLElement) {
  for (
    let inner = dialog;
    inner.parentElement && !inner.matches('.page-view, #app');
    inner = inner.parentElement
  ) {
    for (const sibling of inner.parentElement.children) if (sibling !== inner) yield sibling
  }
}

/**
 * Gives the focus to the dialog on top and hides the rest of its page from screen readers. `inert` would do that too,
 * but it restyles the whole page, and on a long one a tap would then wait for its sheet.
 */
function settle() {
  for (const element of hidden) element.removeAttribute('aria-hidden')
  topDialog.value = current = open.findLast(isSeen)
  if (current && !hasFocus(current)) current.element.focus({ preventScroll: true })
  hidden = current
    ? [...around(current.element)].filter((element) => !element.hasAttribute('aria-hidden'))
    : []
  for (const element of hidden) element.setAttribute('aria-hidden', 'true')
}

const CONTROLS = 'a[href], button:enabled, input:enabled, textarea:enabled, iframe, [tabindex="0"]'

/** The Tab key goes round inside the dialog. */
function keepInside(event: KeyboardEvent) {
  const dialog = event.currentTarget as HTMLElement
  if (event.key !== 'Tab' || dialog !== current?.element) return
  const controls = [...dialog.querySelectorAll<HTMLElement>(CONTROLS)].filter(
    (control) => control.getClientRects().length,
  )
  const ends = [controls.at(0) ?? dialog, controls.at(-1) ?? dialog]
  const [last, first] = event.shiftKey ? ends : ends.reverse()
  const { activeElement } = document
  if (activeElement !== last && !(event.shiftKey && activeElement === dialog)) return
  event.preventDefault()
  first.focus()
}

/** Returning to a text field would bring the phone's keyboard up. */
const mayReturnTo = (element: Element | null): element is HTMLElement =>
  element instanceof HTMLElement && !element.matches('input, textarea, body')

/**
 * While it shows, a dialog takes the focus and keeps it from what lies behind; then the focus returns. The dialog's
 * element needs only its role and a name.
 */
export function holdsFocus(show: Ref<boolean>, find: () => HTMLElement | null | undefined) {
  let mine: Dialog | undefined

  // One frame late, because giving the focus lays the page out.
  function take() {
    const before = document.activeElement
    afterNextFrame(() => {
      const element = show.value && !mine ? find() : undefined
      if (!element?.isConnected) return
      element.setAttribute('aria-modal', 'true')
      element.tabIndex = -1
      // Some dialogs have taken the focus themselves by now.
      const { activeElement } = document
      mine = { element, opener: element.contains(activeElement) ? before : activeElement }
      open.push(mine)
      element.addEventListener('keydown', keepInside)
      settle()
    })
  }

  function release() {
    if (!mine) return
    const { element, opener } = mine
    const returns = document.activeElement === document.body || hasFocus(mine)
    open.splice(open.indexOf(mine), 1)
    mine = undefined
    element.removeEventListener('keydown', keepInside)
    settle()
    const isReachable = !current || current.element.contains(opener)
    if (returns && isReachable && mayReturnTo(opener)) opener.focus({ preventScroll: true })
  }

  watch(show, (shown) => (shown ? take() : release()), { immediate: true })
  onScopeDispose(release)
}
