import type { Pictures } from '.'
import { drawNothing } from './goods'
import { box, picture, text } from './shapes'

const RED = '#dd2a33'

/** The leaf of the shop's own icon, on a square of the given size. */
const leaf = (x: number, y: number, size: number, background: string) =>
  `<svg x="${x}" y="${y}" width="${size}" height="${size}" viewBox="0 0 96 96"><rect width="96" height="96" rx="22" fill="${background}"/><path d="M48 78V40m0 14c0-14 8-24 24-26 0 16-9 26-24 26Zm0 10c0-12-8-20-22-22 0 14 8 22 22 22Z" fill="none" stroke="#fff" stroke-width="6" stroke-linecap="round" stroke-linejoin="round"/></svg>`

const logo = (name: string, background: string, width: number, height: number) =>
  picture(
    width,
    height,
    leaf(width / 2 - height * 2, height * 0.05, height * 0.9, background),
    text(name, width / 2 - height, height * 0.74, { size: height * 0.68, bold: true, spacing: height / 20 }),
  )

const pin = (colour: string, width = 100) =>
  picture(
    width,
    132,
    `<g transform="translate(${(width - 100) / 2})"><path d="M50 128C30 92 8 76 8 46a42 42 0 0 1 84 0c0 30-22 46-42 82Z" fill="${colour}" stroke="#fff" stroke-width="6"/>`,
    `<circle cx="50" cy="46" r="16" fill="#fff"/></g>`,
  )

/** Line icons on a 24 grid, as the app draws its own. */
const icon = (path: string, colour = '#5d5d66') =>
  picture(
    96,
    96,
    `<g transform="scale(4)" fill="none" stroke="${colour}" stroke-width="1.8" stroke-linecap="round" stroke-linejoin="round">${path}</g>`,
  )

const PLACE =
  '<path d="M20 10c0 5-5.5 10.2-8 12-2.500-1.800-8-7-8-12a8 8 0 0 1 16 0Z"/><circle cx="12" cy="10" r="3"/>'

export default {
  'live/login-logo': () =>
    picture(
      400,
      200,
      leaf(150, 10, 100, RED),
      text('青禾悦选', 200, 168, { size: 42, bold: true, anchor: 'middle', spacing: 4 }),
    ),
  'live/charge-logo': () => logo('青禾充电', '#83d8d0', 330, 64),
  // The firm's name, above the logo of the app or of the rental.
  'live/logo': () =>
    picture(
      400,
      62,
      text('澄枫商业', 200, 44, { size: 32, colour: '#5d5d66', anchor: 'middle', spacing: 16 }),
    ),
  'live/location': () => icon(PLACE, RED),
  'live/location-map': () => pin(RED, 132),
  'live/icon_phone': () =>
    icon(
      '<rect x="4" y="3" width="16" height="18" rx="2"/><circle cx="12" cy="10" r="2.500"/><path d="M8 17c.8-2 2.200-3 4-3s3.200 1 4 3"/>',
      RED,
    ),
  'live/goods/ic-edit': () => icon('<path d="M4 20h4L19 9l-4-4L4 16v4ZM13 7l4 4"/>'),
  'live/img/no_pic': drawNothing,

  // A picture that the shop's own staff upload, so its path has no name.
  '-1/material/885bb696-70bf-44ca-9268-5404832fa1eb': () => pin('#2f6fed'),
  '-1/material/c7497d60-d062-4f17-b00a-9716bc9e46da': () => pin(RED),
  '-1/material/81bcd911-1555-4766-aef2-e199ec0f9791': () => icon(PLACE, '#2f6fed'),
  '-1/material/b99d25e3-3b88-43e7-ba3e-86ccc7da7246': () =>
    icon(
      '<circle cx="12" cy="12" r="7"/><circle cx="12" cy="12" r="2"/><path d="M12 2v3m0 14v3M2 12h3m14 0h3"/>',
    ),
  '-1/material/1e4ebb1e-75c8-48e7-bfee-fb894056c66b': () =>
    picture(
      96,
      96,
      box(0, 0, 96, 96, RED, 48),
      '<path d="m28 50 14 14 27-30" fill="none" stroke="#fff" stroke-width="9" stroke-linecap="round" stroke-linejoin="round"/>',
    ),
} satisfies Pictures
