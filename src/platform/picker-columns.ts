import { nextTick } from 'vue'

const CHOSEN = '.van-picker-column__item--selected'
/** How far the mouse wheel turns for the next row, in px. One notch is more. */
const TURN = 44

const columnOf = (event: Event) => (event.target as Element).closest?.('.van-picker-column') ?? undefined

/** Chooses the row below the chosen one, or the one above it. */
function choose(column: Element, step: number) {
  const rows = [...column.querySelectorAll<HTMLElement>('[role=button]:not([class*=disabled])')]
  const now = rows.findIndex((row) => row.matches(CHOSEN))
  const next = rows[Math.max(0, Math.min(rows.length - 1, now + step))]
  next?.click()
  return next
}

/**
 * Vant's picker columns know only the finger. Here each is one stop of the Tab key, and the arrow keys and the mouse wheel
 * turn it.
 */
export function watchPickerColumns() {
  // At each press, as the rows may have changed since the last, and before a dialog looks for its last control. The focus
  // would pull a hidden tab's columns into sight.
  const findStops = (event: KeyboardEvent) => {
    if (event.key !== 'Tab') return
    for (const row of document.querySelectorAll<HTMLElement>('.van-picker-column__item'))
      row.tabIndex = row.matches(`${CHOSEN}:not([aria-hidden=true] *)`) ? 0 : -1
  }
  window.addEventListener('keydown', findStops, { capture: true })

  window.addEventListener('keydown', async (event) => {
    const column = columnOf(event)
    const step = { ArrowUp: -1, ArrowDown: 1 }[event.key]
    if (!column || !step) return
    event.preventDefault()
    const chosen = choose(column, step)
    await nextTick()
    chosen?.focus({ preventScroll: true })
  })

  let turned = 0
  window.addEventListener(
    'wheel',
    (event) => {
      const column = columnOf(event)
      if (!column) return
      turned += event.deltaY
      if (Math.abs(turned) < TURN) return
      choose(column, Math.sign(turned))
      turned = 0
    },
    { passive: true },
  )
}
