/** "#abc" and "#AABBCC" are one colour. */
function normal(colour: string) {
  const text = colour.toLowerCase()
  return text.length === 4 ? text.replace(/[^#]/g, '$&$&') : text
}

export const DARK = '#333333'

/** The colour, unless it is the ground's own: then one that shows on it. */
export function unlike(ground: string, colour: string) {
  if (normal(colour) !== normal(ground)) return colour
  return normal(ground) === DARK ? '#ffffff' : DARK
}
