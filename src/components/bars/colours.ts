/** "#abc" and "#AABBCC" are one colour. */
function normal(colour: string) {
  const text = colour.toLowerCase()
  return text.length === 4 ? text.replace(/[^#]/g, '$&$&') : text
}

export const DARK = '#333333'

/** The colour, or a contrasting one when it equals the background. */
export function unlike(background: string, colour: string) {
  if (normal(colour) !== normal(background)) return colour
  return normal(background) === DARK ? '#ffffff' : DARK
}
