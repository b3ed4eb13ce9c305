import { art } from './art'
import { box, picture, text } from './shapes'

/* What the pictures of pop-ups and games are made of. */

export const GOLD = '#ffe3a3'
export const CREAM = '#fff6e6'
export const RED = '#dd2a33'
export const REDS = ['#ff6a55', '#d92b35']
export const GOLDS = ['#ffe9ae', '#ffb938']

/** A rounded box whose colours run from top to bottom. */
export function shaded(x: number, y: number, width: number, height: number, colours: string[], round = 0) {
  const id = `shade${colours.join('').replaceAll('#', '')}`
  const stops = colours.map(
    (colour, index) => `<stop offset="${index / (colours.length - 1)}" stop-color="${colour}"/>`,
  )
  return `<defs><linearGradient id="${id}" x2="0" y2="1">${stops.join('')}</linearGradient></defs>${box(x, y, width, height, `url(#${id})`, round)}`
}

export const disc = (x: number, y: number, radius: number, fill: string, opacity = 1) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${fill}" opacity="${opacity}"/>`

export const stroke = (path: string, colour: string, width: number) =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round"/>`

export const heading = (words: string, x: number, y: number, size: number, colour = '#fff') =>
  text(words, x, y, { size, colour, bold: true, anchor: 'middle', spacing: size / 20 })

export const line = (words: string, x: number, y: number, size: number, colour = GOLD) =>
  text(words, x, y, { size, colour, anchor: 'middle' })

/** Rays of light that fade out at the radius. */
export function rays(x: number, y: number, radius: number, colour = '#ffd76a') {
  const beams = Array.from(
    { length: 16 },
    (_, index) =>
      `<path d="M0 0L${radius} ${-radius / 11}V${radius / 11}Z" transform="rotate(${index * 22.5})"/>`,
  )
  return `<g transform="translate(${x} ${y})"><defs><radialGradient id="rays" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="${radius}"><stop stop-color="${colour}" stop-opacity=".8"/><stop offset="1" stop-color="${colour}" stop-opacity="0"/></radialGradient></defs><g fill="url(#rays)">${beams.join('')}<circle r="${radius}" opacity=".4"/></g></g>`
}

const CONFETTI = ['#ffd76a', '#ff8a7a', '#ffffff', '#ffb938']

/** Bits of paper along both sides, scattered the same way every time. */
export const confetti = (width: number, height: number, count = 22) =>
  Array.from({ length: count }, (_, index) => {
    const inset = ((index * 0.755) % 1) * width * 0.16 + 30
    const [x, y] = [index % 2 ? inset : width - inset, ((index * 0.57 + 0.2) % 1) * (height - 60) + 45]
    return `<rect x="-7" y="-4" width="14" height="8" rx="2" fill="${CONFETTI[index % 4]}" opacity=".6" transform="translate(${x} ${y}) rotate(${index * 47})"/>`
  }).join('')

/** A button with its label. */
export const pill = (width: number, height: number, label: string, colours = GOLDS, ink = '#a5161f') =>
  picture(
    width,
    height,
    shaded(0, 0, width, height, colours, height / 2),
    heading(label, width / 2, height * 0.64, height * 0.38, ink),
  )

/** An icon alone, on nothing. */
export const icon = (name: string, size = 96) => picture(size, size, art(name, 0, 0, size))

/** A red packet of 136 × 180. */
export const closedPacket = () =>
  `${shaded(4, 4, 128, 172, REDS, 16)}<path d="M4 20q0-16 16-16h96q16 0 16 16v34q-64 48-128 0Z" fill="#ff8468"/>${disc(68, 80, 27, '#ffcf5c')}${heading('開', 68, 90, 28, '#b81d27')}`

export const openedPacket = () =>
  `<path d="M4 70L68 8l64 62v20H4Z" fill="#b81d27"/>${box(20, 24, 96, 70, CREAM, 8)}${art('sparkles', 48, 28, 40)}${shaded(4, 70, 128, 106, REDS, 16)}${heading('喜', 68, 142, 48, GOLD)}`
