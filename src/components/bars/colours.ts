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

/** Red, green, blue and, where it is given, alpha. Nothing for other notations, such as the style sheet's variables. */
function partsOf(colour: string) {
  const text = normal(colour)
  if (text.startsWith('#')) return (text.match(/\w\w/g) ?? []).map((part) => parseInt(part, 16))
  return text.startsWith('rgb') && !text.includes('%') ? (text.match(/[\d.]+/g) ?? []).map(Number) : []
}

/** Whether nothing of the colour is seen. */
export const isClear = (colour: string) =>
  colour === '' || colour === 'transparent' || partsOf(colour)[3] === 0

/** How bright a colour is, from 0 to 255. NaN if that isn't known, as for most of the style sheet's. */
function brightness(colour: string) {
  if (/^bg-(white|gr[ae]y)/.test(colour)) return 255
  const [red, green, blue] = isClear(colour) ? [] : partsOf(colour)
  return 0.3 * red + 0.59 * green + 0.11 * blue
}

/** The colour, or dark or white by the background's brightness where it would hardly be seen. */
export function visibleOn(background: string, colour: string) {
  const ground = brightness(background)
  if (Math.abs(ground - brightness(colour)) < 60) return ground > 128 ? DARK : '#ffffff'
  return unlike(background, colour)
}
