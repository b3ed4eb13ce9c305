import { setStyleTokens, system } from './system'

/**
 * Keeps the whole app above the keyboard, with the bars at its foot. Android makes the window lower by itself; an
 * iPhone lays the keyboard over the page and pushes the page up.
 */
export function watchKeyboard() {
  const view = window.visualViewport
  if (!view || system.platform !== 'ios') return
  view.addEventListener('resize', () => {
    setStyleTokens({ '--view-height': `${view.height * view.scale}px` })
    window.scrollTo(0, 0)
    document.activeElement?.scrollIntoView({ block: 'nearest' })
  })
}
