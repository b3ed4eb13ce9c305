import { shallowReactive } from 'vue'
import { topPage, type Page } from './pages/stack'

const blockers = shallowReactive(new Map<symbol, Page | undefined>())

export const isBlocked = (page: Page) => [...blockers.values()].includes(page)

/**
 * Makes a page ignore the user until the returned function is called. Dialogs, other pages, the back key and the swipe
 * from the edge still work.
 */
export function blockTaps(page = topPage.value) {
  const mine = Symbol()
  blockers.set(mine, page)
  return () => void blockers.delete(mine)
}

let dropped: AbortController | undefined

/** Drops the click that the user's present tap still leads to, for a tap that has already had another effect. */
export function dropClick() {
  dropped?.abort()
  const tap = (dropped = new AbortController())
  const options = { capture: true, signal: tap.signal }
  const end = () => tap.abort()
  const drop = (event: Event) => {
    event.preventDefault()
    event.stopImmediatePropagation()
    end()
  }
  window.addEventListener('click', drop, options)
  // No click followed: the field was left by a key, or the finger moved away.
  window.addEventListener('pointerdown', end, options)
  window.addEventListener('keyup', end, options)
}

/**
 * An empty layer takes all taps for a moment. Call it when something closes or appears under a finger that may go on tapping:
 * the second half of a double tap would open what lies beneath. `inset` limits it to a part of the screen.
 */
export function shieldTaps(duration = 400, inset = '0') {
  const layer = document.createElement('i')
  layer.style.cssText = `position:fixed;inset:${inset};z-index:10002`
  document.body.append(layer)
  setTimeout(() => layer.remove(), duration)
}
