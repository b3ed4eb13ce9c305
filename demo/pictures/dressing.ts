import type { Pictures } from '.'
import { art } from './art'
import { box, gradient, picture, text } from './shapes'

/* What designed pages and their blocks are dressed with, by its path on the image host. */

/** A page's top, in a colour that fades into the page's own. */
const fading = (colour: string) =>
  picture(
    750,
    520,
    `<defs><linearGradient id="fade" x2="0" y2="1"><stop offset=".42" stop-color="${colour}"/><stop offset=".95" stop-color="#f5f5f7"/></linearGradient></defs>`,
    box(0, 0, 750, 520, 'url(#fade)'),
  )

const lines = (path: string, colour: string) =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="6" stroke-linecap="round" stroke-linejoin="round"/>`

const speaker = (sign: string) =>
  picture(
    80,
    80,
    box(0, 0, 80, 80, 'rgb(0 0 0 / 50%)', 40),
    lines(`M18 33h9l12-10v34L27 47h-9Z${sign}`, '#fff'),
  )

const ribbon = (colour: string, rank = '') =>
  picture(
    84,
    144,
    `<path d="M0 32Q0 0 32 0h52v124l-42-20-42 20Z" fill="${colour}"/>`,
    text(rank, 42, 78, { size: 54, colour: '#fff', bold: true, anchor: 'middle' }),
  )

const openScreen = () =>
  picture(
    750,
    1800,
    gradient('ground', '#3b2430', '#8d3a47', '#c9604f'),
    box(0, 0, 750, 1800, 'url(#ground)'),
    '<circle cx="375" cy="860" r="300" fill="#fff" opacity=".07"/><circle cx="375" cy="860" r="400" fill="#fff" opacity=".04"/>',
    art('red-paper-lantern', 40, -14, 170),
    art('red-paper-lantern', 590, -10, 120),
    text('青禾百货', 375, 290, { size: 30, colour: '#f1c983', anchor: 'middle', spacing: 12 }),
    text('新年礼遇季', 375, 400, { size: 88, colour: '#fff', bold: true, anchor: 'middle', spacing: 6 }),
    text('会员满 599 减 120', 375, 470, { size: 34, colour: 'rgb(255 255 255 / 85%)', anchor: 'middle' }),
    art('wrapped-gift', 205, 660, 340, -5),
    art('lipstick', 490, 860, 190, 14),
    art('tangerine', 100, 900, 150, -10),
    art('sparkles', 540, 610, 100),
    box(225, 1210, 300, 84, '#f1c983', 42),
    text('去挑礼物', 375, 1264, { size: 32, colour: '#5b2733', bold: true, anchor: 'middle', spacing: 4 }),
  )

const store = () =>
  picture(
    750,
    340,
    gradient('ground', '#2c2a3f', '#4b4470', '#a58fb8'),
    box(0, 0, 750, 340, 'url(#ground)'),
    art('crescent-moon', 400, 34, 64),
    art('deciduous-tree', 392, 236, 108),
    art('department-store', 470, 98, 250),
    text('青禾百货总店', 40, 140, { size: 46, colour: '#fff', bold: true, spacing: 2 }),
    text('青禾路 268 号 · 地下一层至五层', 40, 192, { size: 24, colour: 'rgb(255 255 255 / 85%)' }),
  )

export default {
  'dressing/sky': () => fading('#dd2a33'),
  'dressing/forest': () => fading('#26382d'),
  'dressing/night': () => fading('#3b2430'),
  'dressing/open-screen': openScreen,
  'dressing/store': store,
  'dressing/floors': () => picture(100, 100, lines('M28 32h46M28 50h46M28 68h46', '#fff')),
  'dressing/search': () =>
    picture(
      416,
      120,
      box(0, 0, 416, 120, '#f5f5f7', 60),
      `<circle cx="70" cy="56" r="20" fill="none" stroke="#9b9ba5" stroke-width="6"/>`,
      lines('m85 71 14 14', '#9b9ba5'),
    ),
  'dressing/saving': () =>
    picture(
      200,
      200,
      gradient('ground', '#dd2a33', '#f0705a'),
      box(0, 24, 200, 140, 'url(#ground)', 28),
      text('立省', 100, 76, { size: 40, colour: '#fff', anchor: 'middle', spacing: 6 }),
    ),

  'share/scan': () => picture(8, 96, box(2, 12, 4, 72, '#dcdce2', 2)),
} satisfies Pictures

export const fileHost = {
  'client/mp/jingyin': () => speaker('M50 33l13 14m0-14L50 47'),
  'client/mp/yinliang': () => speaker('M50 32q6 8 0 16m8-23q12 15 0 30'),
} satisfies Pictures

export const bucket = {
  'live/goods/pop1': () => ribbon('#e5a00d', '1'),
  'live/goods/pop2': () => ribbon('#8f9bb3', '2'),
  'live/goods/pop3': () => ribbon('#c47a3d', '3'),
  'live/goods/popmore': () => ribbon('#ededf1'),
  'live/goods/pop_price_bg': () => picture(400, 80, box(0, 0, 400, 80, '#fdeeee', 40)),
} satisfies Pictures

/** A shortcut's icon: the drawing of that name on a white tile. */
export const drawIcon = (name: string) =>
  picture(148, 148, box(0, 0, 148, 148, '#fff', 44), art(name, 22, 22, 104))
