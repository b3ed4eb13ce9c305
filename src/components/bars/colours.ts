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

/** How bright a colour is, from 0 to 255, which its green tells well enough; NaN for one of the style sheet's. */
function brightness(colour: string) {
  const [, hex, decimal] = /^#..(..)|^rgb\D+\d+\D+(\d+)/.exec(normal(colour)) ?? []
  return /^bg-(white|gr[ae]y)/.test(colour) ? 255 : hex ? parseInt(hex, 16) : Number(decimal)
}

/** The colour, or dark or white by the background's brightness where it would hardly be seen. */
export function visibleOn(background: string, colour: string) {
  const ground = brightness(background)
  if (Math.abs(ground - brightness(colour)) < 80) return ground > 128 ? DARK : '#ffffff'
  return unlike(background, colour)
}
