import {
  BACKGROUNDS,
  GIFTS,
  LETTERING,
  STICKERS,
  THEMES,
  type Background,
  type Lettering,
} from '../card-designs'
import { art } from './art'
import { disc } from './festive'
import type { Pictures } from './index'
import { box, gradient, picture, text } from './shapes'

const WIDTH = 1006
const HEIGHT = 640
const ACCENT = '#bc8468'
const WHITE = '#fff'

const falling = (id: string, ...colours: string[]) =>
  `<defs><linearGradient id="${id}" x2="0" y2="1">${colours
    .map((colour, index) => `<stop offset="${index / (colours.length - 1)}" stop-color="${colour}"/>`)
    .join('')}</linearGradient></defs>`

const line = (path: string, colour: string, width: number) =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`

/** A range of hills that begins at a height, ends at the lower edge and never repeats. */
function hills(top: number, swing: number, phase: number, fill: string, foot = HEIGHT) {
  const points = Array.from({ length: 64 }, (_, step) => {
    const x = (step / 63) * WIDTH
    const y = top + swing * (Math.sin(x / 97 + phase) * 0.5 + Math.sin(x / 41 + phase * 2.3) * 0.2)
    return `${x.toFixed(0)} ${(y + swing * 0.6 * Math.sin(x / 260 + phase)).toFixed(1)}`
  })
  return `<path fill="${fill}" d="M0 ${foot}L${points.join('L')}L${WIDTH} ${foot}Z"/>`
}

/** The same scattered places at every start. */
function scattered<Drawn>(count: number, seed: number, draw: (x: number, y: number, index: number) => Drawn) {
  return Array.from({ length: count }, (_, index) => {
    const part = (by: number) => (((index + 1) * by + seed * 0.37) * 0.61803398875) % 1
    return draw(part(1) * WIDTH, part(7.31) * HEIGHT, index)
  })
}

const scene: Record<Background, () => string[]> = {
  sunset: () => [
    falling('sky', '#f6e6d6', '#fbd9b6', '#f3b08c'),
    falling('far', '#dfa08d', '#efb596'),
    falling('near', '#b87b7c', '#dd9f8b'),
    falling('water', '#f0b491', '#c98d85', '#5f4257'),
    box(0, 0, WIDTH, HEIGHT, 'url(#sky)'),
    disc(190, 300, 190, '#fff3dc', 0.35),
    disc(190, 300, 110, '#fff3dc', 0.5),
    disc(190, 300, 46, '#fffdf4'),
    hills(335, 46, 0.4, 'url(#far)'),
    hills(395, 30, 2.1, 'url(#near)'),
    box(0, 436, WIDTH, 204, 'url(#water)'),
    ...scattered(26, 3, (x, y) => box(x, 448 + (y % 170), 30 + (y % 60), 3, 'rgb(255 236 214 / 35%)', 2)),
    art('sailboat', 560, 398, 86),
    `<path fill="#573347" d="M0 640V560C160 528 300 590 470 606S840 570 1006 596V640Z"/>`,
  ],
  lanterns: () => [
    gradient('red', '#8e1420', '#c9302c', '#e76a42'),
    box(0, 0, WIDTH, HEIGHT, 'url(#red)'),
    ...[90, 170, 250].map((radius) => disc(WIDTH, HEIGHT, radius * 1.5, '#ffd9a0', 0.08)),
    ...scattered(34, 9, (x, y, index) => disc(x, y, 2 + (index % 3) * 1.5, '#ffe2a8', 0.5)),
    line('M690 0V40M832 0V96M930 0V20', '#ffd28a', 3),
    art('red-paper-lantern', 610, 18, 170),
    art('red-paper-lantern', 752, 76, 170),
    art('red-paper-lantern', 870, -8, 130),
    art('tangerine', 820, 500, 110, -8),
    art('red-envelope', 700, 470, 130, 10),
  ],
  blossom: () => [
    gradient('pink', '#fdeef0', '#fbd3da', '#f2a9b8'),
    box(0, 0, WIDTH, HEIGHT, 'url(#pink)'),
    hills(560, 26, 1.4, 'rgb(255 255 255 / 45%)'),
    hills(594, 20, 3.4, 'rgb(255 255 255 / 55%)'),
    line(
      'M1010 60C900 90 820 70 700 150M880 84C850 130 790 170 770 230M790 92C740 80 700 60 660 66',
      '#8a5a55',
      10,
    ),
    ...(
      [
        [640, 20, 92],
        [680, 112, 104],
        [736, 196, 84],
        [790, 40, 110],
        [846, 116, 84],
        [900, 20, 120],
        [930, 120, 76],
      ] as const
    ).map(([x, y, size], index) => art('cherry-blossom', x, y, size, index * 31)),
    ...scattered(12, 5, (x, y, index) =>
      art('cherry-blossom', x, 220 + (y % 380), 20 + (index % 3) * 7, index * 47),
    ),
  ],
  garden: () => [
    gradient('green', '#e9f3dd', '#bfdcb4', '#7fb28d'),
    box(0, 0, WIDTH, HEIGHT, 'url(#green)'),
    disc(830, 130, 150, '#fffbe2', 0.5),
    art('sun', 760, 60, 140),
    hills(430, 50, 0.9, '#9dc79a'),
    hills(500, 36, 2.7, '#6fa77c'),
    hills(566, 22, 4.4, '#4a8463'),
    ...['tulip', 'sunflower', 'tulip', 'hibiscus', 'tulip', 'sunflower'].map((flower, index) =>
      art(flower, 500 + index * 82, 484 + (index % 2) * 26, 110, (index % 3) * 8 - 8),
    ),
    art('butterfly', 560, 300, 84, 14),
  ],
  night: () => [
    falling('deep', '#141a3e', '#2d3370', '#6c5a9c'),
    box(0, 0, WIDTH, HEIGHT, 'url(#deep)'),
    ...scattered(60, 2, (x, y, index) => disc(x, y * 0.8, 1 + (index % 4) * 0.8, WHITE, 0.7)),
    disc(800, 150, 150, '#fff2c4', 0.14),
    art('full-moon', 720, 70, 160),
    hills(500, 40, 5.1, '#1e2350'),
    hills(560, 30, 1.1, '#11153a'),
    art('evergreen-tree', 90, 440, 130),
    art('evergreen-tree', 190, 470, 110),
    art('evergreen-tree', 870, 460, 120),
  ],
  paper: () => [
    gradient('cream', '#fdf8f0', '#f6e8d5'),
    box(0, 0, WIDTH, HEIGHT, 'url(#cream)'),
    box(26, 26, WIDTH - 52, HEIGHT - 52, 'none" stroke="#d8b998" stroke-width="3', 22),
    ...scattered(46, 7, (x, y, index) =>
      disc(
        x,
        y,
        5 + (index % 3) * 3,
        ['#f3b08c', '#e7c46c', '#9cc9a6', '#a9cbe6', '#f2a1b4'][index % 5],
        0.5,
      ),
    ),
    art('ribbon', 850, 470, 130, -12),
  ],
}

const isBackground = (name: string): name is Background =>
  BACKGROUNDS.some((background) => background === name)

function themed(id: string) {
  const theme = THEMES.find((each) => each.id === id)
  if (!theme) return undefined
  return picture(
    WIDTH,
    HEIGHT,
    gradient('ground', ...theme.background),
    box(0, 0, WIDTH, HEIGHT, 'url(#ground)'),
    disc(760, 360, 250, WHITE, 0.1),
    disc(760, 360, 180, WHITE, 0.12),
    ...scattered(18, Number(id), (x, y, index) => disc(x, y, 3 + (index % 3) * 2, WHITE, 0.25)),
    art(theme.art, 590, 190, 340, -6),
    text(theme.title, 70, 330, {
      size: theme.title.length > 4 ? 84 : 104,
      colour: WHITE,
      bold: true,
      spacing: 6,
    }),
    box(74, 366, 90, 7, 'rgb(255 255 255 / 75%)', 4),
    text(theme.line, 72, 440, { size: 40, colour: 'rgb(255 255 255 / 88%)', spacing: 6 }),
  )
}

/** A white edge and a soft shadow, as of something cut out and stuck on. */
const cutOut = (edge: number) =>
  `<filter id="cut" x="-15%" y="-15%" width="130%" height="135%">
    <feMorphology in="SourceAlpha" operator="dilate" radius="${edge}" result="wide"/>
    <feFlood flood-color="#fff"/><feComposite in2="wide" operator="in" result="edge"/>
    <feGaussianBlur in="wide" stdDeviation="${edge * 0.8}"/><feOffset dy="${edge * 0.8}" result="soft"/>
    <feFlood flood-color="#3a2016" flood-opacity=".28"/><feComposite in2="soft" operator="in" result="shade"/>
    <feMerge><feMergeNode in="shade"/><feMergeNode in="edge"/><feMergeNode in="SourceGraphic"/></feMerge>
  </filter>`

const stickerNames = Object.values(STICKERS).join(' ').split(' ')
const sticker = (name: string) =>
  stickerNames.includes(name)
    ? picture(480, 480, cutOut(9), `<g filter="url(#cut)">${art(name, 45, 40, 390)}</g>`)
    : undefined

const lettered = ({ words, colour }: Lettering, size = 480) => {
  const longest = Math.max(...words.map((word) => word.length))
  const height = Math.min(190, 420 / longest)
  const top = 240 - (words.length * height * 1.12) / 2
  return picture(
    size,
    size,
    cutOut(8),
    `<g filter="url(#cut)" transform="rotate(-5 240 240) scale(${size / 480})">`,
    ...words.map((word, index) =>
      text(word, 240, top + height * (0.92 + index * 1.12), {
        size: height,
        colour,
        bold: true,
        anchor: 'middle',
      }),
    ),
    '</g>',
  )
}

const letteringOf = (name: string) => {
  const found = Object.values(LETTERING).find((group) => Object.hasOwn(group, name))
  return found && lettered(found[name])
}

function gift(name: string) {
  const found = GIFTS.find(([, drawing]) => drawing === name)
  if (!found) return undefined
  return picture(
    280,
    176,
    gradient('ground', '#f9efe3', '#eed7bd'),
    box(0, 0, 280, 176, 'url(#ground)'),
    disc(206, 92, 78, WHITE, 0.4),
    art(name, 138, 28, 122),
    text('GIFT', 22, 46, { size: 20, colour: '#9a6649', bold: true, spacing: 3 }),
  )
}

const controlIcon = (path: string) => () =>
  picture(
    90,
    90,
    `<defs><filter id="lift" x="-20%" y="-20%" width="140%" height="150%"><feDropShadow dy="3" stdDeviation="3" flood-color="#4a2b23" flood-opacity=".3"/></filter></defs>`,
    `<circle cx="45" cy="43" r="39" fill="#fff" filter="url(#lift)"/>`,
    line(path, '#8f573c', 5),
  )

const pile = () =>
  picture(
    300,
    198,
    cutOut(4),
    '<g filter="url(#cut)">',
    ...['ribbon', 'balloon', 'tulip', 'tangerine', 'red-heart', 'red-envelope'].map((name, index) =>
      art(name, 8 + (index % 3) * 98, 6 + Math.floor(index / 3) * 98, 86),
    ),
    '</g>',
  )

const SERIF = `font-family="'Noto Serif CJK SC','Noto Serif SC',serif" font-weight="700"`

const words = () =>
  picture(
    300,
    198,
    cutOut(4),
    `<g transform="translate(84 99) rotate(45)"><rect x="-48" y="-48" width="96" height="96" rx="10" fill="#c8232c"/></g>`,
    `<text x="84" y="121" ${SERIF} font-size="60" fill="#ffe2a8" text-anchor="middle">福</text>`,
    `<g filter="url(#cut)" transform="rotate(-6 222 100)" ${SERIF} font-size="54" fill="#d4567c" text-anchor="middle"><text x="222" y="88">生日</text><text x="222" y="152">快乐</text></g>`,
  )

const wish = () =>
  picture(
    300,
    198,
    `<text x="138" y="126" ${SERIF} font-size="78" fill="#cc0000" text-anchor="middle">祝你</text>`,
    box(226, 56, 6, 88, '#1c1c1f', 3),
  )

const soft = (height: number) => () =>
  picture(
    750,
    height,
    falling('ground', '#f7f0e8', '#f0e2d2'),
    box(0, 0, 750, height, 'url(#ground)'),
    disc(690, height * 0.28, 210, WHITE, 0.35),
    disc(60, height * 0.86, 150, WHITE, 0.3),
    line(
      `M-20 ${height * 0.4}C200 ${height * 0.2} 380 ${height * 0.7} 780 ${height * 0.3}`,
      'rgb(255 255 255 / 55%)',
      16,
    ),
  )

const customTile = (drawing: string, colours: string[]) => () =>
  picture(
    680,
    422,
    gradient('ground', ...colours),
    box(0, 0, 680, 422, 'url(#ground)'),
    disc(340, 180, 250, WHITE, 0.16),
    art(drawing, 60, 60, 150, -14),
    art('artist-palette', 255, 40, 170, 8),
    art('ribbon', 480, 70, 130, 10),
  )

/** The open box, whose card lies over its middle: 680 by 534. */
const giftBox = () =>
  picture(
    680,
    534,
    gradient('lid', '#d3564a', '#a8232c'),
    gradient('side', '#b52f33', '#8a1a26'),
    `<ellipse cx="340" cy="512" rx="300" ry="22" fill="#4a2b23" opacity=".14"/>`,
    box(36, 102, 608, 416, 'url(#side)', 30),
    box(52, 118, 576, 384, '#f9efe3', 22),
    box(36, 102, 608, 46, 'url(#lid)', 22),
    box(318, 102, 44, 46, '#f3c777'),
    art('ribbon', 262, 6, 156),
  )

const headline = (title: string, left: string, right: string) =>
  picture(
    580,
    130,
    text(title, 290, 82, { size: 44, colour: '#8f573c', bold: true, anchor: 'middle', spacing: 4 }),
    art(left, 18, 32, 66, -12),
    art(right, 496, 32, 66, 12),
  )

/** The invitation with its button near the foot: 660 by 800. The fold takes 31 at its left. */
const invitation = () =>
  picture(
    660,
    800,
    gradient('card', '#fffaf2', '#f8e4cb'),
    gradient('flap', '#d9564a', '#a8232c'),
    box(0, 0, 660, 800, 'url(#card)', 40),
    disc(345, 400, 210, WHITE, 0.7),
    art('wrapped-gift', 205, 240, 280),
    art('sparkles', 485, 210, 90),
    art('confetti-ball', 115, 430, 96, -16),
    `<path fill="url(#flap)" d="M0 600Q345 500 660 600V760Q660 800 620 800H40Q0 800 0 760Z"/>`,
    '<path fill="#9c1f2a" d="M31 1V799A40 40 0 0 1 0 760V40A40 40 0 0 1 31 1Z"/>',
    box(163, 650, 365, 90, '#ffe2a8', 45),
    text('拆开礼物', 345, 709, { size: 38, colour: '#8e1420', bold: true, anchor: 'middle', spacing: 4 }),
  )

export default {
  'gift/diy/backgrounds/*': (name) =>
    isBackground(name) ? picture(WIDTH, HEIGHT, ...scene[name]()) : undefined,
  'gift/diy/themes/*': themed,
  'gift/diy/stickers/*': sticker,
  'gift/diy/lettering/*': letteringOf,
  'gift/diy/gifts/*': gift,

  'gift/diy/covers/*': (kind) =>
    picture(
      800,
      800,
      box(0, 0, 800, 800, kind === 'card' ? '#f7f0e8' : '#eef0f6'),
      `<ellipse cx="400" cy="640" rx="260" ry="20" fill="#1c1c1f" opacity=".06"/>`,
      `<clipPath id="card"><rect width="${WIDTH}" height="${HEIGHT}" rx="60"/></clipPath>`,
      `<g transform="translate(90 200) rotate(-5 310 200) scale(.62)" clip-path="url(#card)">`,
      ...scene[kind === 'card' ? 'sunset' : 'blossom'](),
      '</g>',
      art(kind === 'card' ? 'artist-palette' : 'love-letter', 560, 470, 190, 10),
      art('paintbrush', 90, 110, 140),
    ),

  'gift/diy/logo': () =>
    picture(
      640,
      124,
      `<defs><filter id="halo"><feDropShadow dx="0" dy="0" stdDeviation="5" flood-color="#fff" flood-opacity=".9"/></filter></defs>`,
      `<g filter="url(#halo)">${text('青禾百货', 14, 92, { size: 84, colour: '#5d3325', bold: true, spacing: 10 })}</g>`,
    ),
  'gift/diy/delete_icon': controlIcon('M32 30l26 26M58 30L32 56'),
  'gift/diy/rote_icon': controlIcon('M61 43a16 16 0 1 1-5-11.6l5 4.6M61 24v12H49'),
  'gift/diy/resize_icon': controlIcon('M50 28h12v12M62 28L28 59M28 47v12h12'),
  'gift/diy/brush_icon': pile,
  'gift/diy/text_icon': words,
  'gift/diy/blessing_icon': wish,

  'gift/diy/bg': soft(600),
  'gift/diy/entity': customTile('credit-card', ['#c98f62', '#f2d3ae']),
  'gift/diy/customized': customTile('mobile-phone-with-arrow', ['#c2627a', '#f6c3b4']),
  'gift/diy/giftbox': giftBox,
  'gift/diy/giftbg': invitation,
  'gift/diy/goods': () => gift('shopping-bags')!,
  'gift/diy/title': () => headline('心意，一张刚刚好', 'sparkles', 'two-hearts'),
  'gift/diy/congrats': () => headline('恭喜你收到礼物', 'party-popper', 'confetti-ball'),
  'gift/diy/tip': () =>
    picture(
      340,
      300,
      disc(170, 150, 136, '#f1e4d6'),
      `<g transform="rotate(-8 170 150)">${box(66, 88, 208, 132, ACCENT, 16)}${box(66, 116, 208, 20, '#a06b4f')}</g>`,
      art('red-heart', 196, 150, 88, 10),
    ),
} satisfies Pictures
