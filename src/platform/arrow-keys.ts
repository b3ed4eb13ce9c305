const STEPS: Record<string, number> = { ArrowLeft: -1, ArrowUp: -1, ArrowRight: 1, ArrowDown: 1 }

/**
 * The arrow keys go round among tabs, and among radios, which they also select. The app's own are buttons, each of
 * which the Tab key reaches as well.
 */
export function watchArrowKeys() {
  window.addEventListener('keydown', (event) => {
    const step = STEPS[event.key]
    const control = event.target as HTMLElement
    const role = control.getAttribute('role')
    if (!step || (role !== 'radio' && role !== 'tab') || event.defaultPrevented) return
    const group = control.closest('[role=radiogroup], [role=tablist]')
    const controls = [...(group?.querySelectorAll<HTMLElement>(`[role=${role}]:not(:disabled)`) ?? [])]
    const next = controls.at((controls.indexOf(control) + step) % controls.length)
    if (!next) return
    event.preventDefault()
    next.focus()
    if (role === 'radio') next.click()
  })
}
