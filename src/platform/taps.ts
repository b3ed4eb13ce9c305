const blockers = new Set<symbol>()

function apply() {
  const pages = document.getElementById('pages')
  if (pages) pages.inert = blockers.size > 0
}

/** Makes all pages ignore the user until the returned function is called. Dialogs and the back key still work. */
export function blockTaps() {
  const mine = Symbol()
  blockers.add(mine)
  apply()
  return () => {
    blockers.delete(mine)
    apply()
  }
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
  window.addEventListener('keydown', end, options)
}
