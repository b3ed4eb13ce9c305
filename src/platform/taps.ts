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
