import { encode } from 'uqr'

export const FONT = `font-family="'PingFang SC','Noto Sans SC','Noto Sans CJK SC',sans-serif"`

export type Size = [width: number, height: number]
export type Rectangle = [x: number, y: number, width: number, height: number]

const escape = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;')

export const picture = (width: number, height: number, ...parts: string[]) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${parts.join('')}</svg>`

/** Parts that move by themselves, to and fro, as those of a GIF do. */
export const moving = (to: string, seconds: number, ...parts: string[]) =>
  `<style>@keyframes move{to{transform:${to}}}@media(prefers-reduced-motion){g{animation:none!important}}</style><g style="transform-box:view-box;transform-origin:center;animation:move ${seconds}s ease-in-out infinite alternate">${parts.join('')}</g>`

interface Type {
  size: number
  colour?: string
  bold?: boolean
  anchor?: 'start' | 'middle' | 'end'
  spacing?: number
}

export const text = (
  words: string,
  x: number,
  y: number,
  { size, colour = '#1c1c1f', bold = false, anchor = 'start', spacing = 0 }: Type,
) =>
  `<text x="${x}" y="${y}" ${FONT} font-size="${size}" font-weight="${bold ? 700 : 400}" fill="${colour}" text-anchor="${anchor}" letter-spacing="${spacing}">${escape(words)}</text>`

export const box = (x: number, y: number, width: number, height: number, fill: string, round = 0) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${round}" fill="${fill}"/>`

const runsTo =
  (end: string) =>
  (id: string, ...colours: string[]) => {
    const stops = colours.map(
      (colour, index) => `<stop offset="${index / (colours.length - 1)}" stop-color="${colour}"/>`,
    )
    return `<defs><linearGradient id="${id}" ${end}>${stops.join('')}</linearGradient></defs>`
  }

/** A background that runs through colours from the top left. */
export const gradient = runsTo('x2="1" y2="0.6"')

/** As `gradient`, from the left, for a picture that the app stretches in parts: a slanted one would show where they meet. */
export const levelGradient = runsTo('x2="1"')

/** The longest start of a text that is no wider than so many full characters. */
export function cut(words: string, width: number) {
  let used = 0
  for (const [index, letter] of [...words].entries()) {
    used += letter.charCodeAt(0) > 255 ? 1 : 0.55
    if (used > width) return `${[...words].slice(0, index).join('')}…`
  }
  return words
}

export const onGradient = (
  width: number,
  height: number,
  colours: string[],
  round: number,
  ...parts: string[]
) =>
  picture(
    width,
    height,
    gradient('ground', ...colours),
    box(0, 0, width, height, 'url(#ground)', round),
    ...parts,
  )

/** Its border is so many modules wide. */
export function qrCode(words: string, x: number, y: number, width: number, border = 0) {
  const { size, data } = encode(words, { border })
  const dots = data
    .flat()
    .map((isDark, index) => (isDark ? `M${index % size} ${Math.floor(index / size)}h1v1h-1Z` : ''))
  return `<path transform="translate(${x} ${y}) scale(${width / size})" d="${dots.join('')}"/>`
}

export const centred = (words: string, x: number, y: number, size: number, colour = '#fff') =>
  text(words, x, y, { size, colour, bold: true, anchor: 'middle' })
