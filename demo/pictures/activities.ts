import type { Pictures } from '.'
import { art } from './art'
import { disc, shaded, stroke } from './festive'
import { box, centred, picture, qrCode, text } from './shapes'

type Small = [name: string, x: number, y: number, size: number, turn?: number]

interface Scene {
  /** From the top to the foot. */
  background: string[]
  table: string
  /** What stands in the middle. */
  main: string | (() => string)
  around: Small[]
}

const GREENS = ['#2f7a54', '#4c9a6b', '#7fb58a', '#1f5c40']

/** A wreath of leaves and berries around a point. */
function wreath(x: number, y: number, radius: number) {
  const leaves = Array.from({ length: 54 }, (_, index) => {
    const turn = index * 20 + (index % 3) * 7
    const away = radius + ((index * 7) % 5) * 5 - 12
    return `<ellipse rx="${9 + (index % 3) * 3}" ry="32" fill="${GREENS[index % 4]}" transform="rotate(${turn}) translate(0 ${-away}) rotate(${58 + (index % 2) * 44})"/>`
  })
  const berries = Array.from({ length: 18 }, (_, index) => {
    const turn = index * 20 + 9
    const away = radius + (index % 3) * 13 - 13
    return `<circle r="${index % 3 ? 7 : 9}" fill="${index % 4 ? '#d9363e' : '#f6d88a'}" transform="rotate(${turn}) translate(0 ${-away})"/>`
  })
  return `<g transform="translate(${x} ${y})">${leaves.join('')}${berries.join('')}</g>${art('ribbon', x - 42, y + radius - 46, 84)}`
}

const SCENES: Record<string, Scene> = {
  wreath: {
    background: ['#f3e7d3', '#e6d3b4'],
    table: '#b98d5f',
    main: () => wreath(375, 172, 112),
    around: [
      ['candle', 112, 196, 130],
      ['scissors', 560, 220, 96, -24],
      ['bell', 592, 60, 74, 10],
    ],
  },
  gingerbread: {
    background: ['#fde8dc', '#f7cdb4'],
    table: '#d98d62',
    main: 'house-with-garden',
    around: [
      ['cookie', 120, 196, 120, -10],
      ['candy', 566, 210, 104, 12],
      ['snowflake', 90, 50, 70],
      ['snowflake', 610, 70, 56],
    ],
  },
  flowers: {
    background: ['#fdeaf0', '#f6cfdc'],
    table: '#d58aa4',
    main: 'bouquet',
    around: [
      ['tulip', 112, 168, 140, -8],
      ['sunflower', 556, 176, 126, 8],
    ],
  },
  coffee: {
    background: ['#f4e6d6', '#dfc3a2'],
    table: '#8a5a38',
    main: 'hot-beverage',
    around: [
      ['glass-of-milk', 124, 176, 126],
      ['croissant', 556, 204, 124],
      ['red-heart', 350, 24, 50],
    ],
  },
  run: {
    background: ['#1d2b56', '#5a4b8c', '#e08a6c'],
    table: '#2b2f4f',
    main: 'running-shoe',
    around: [
      ['crescent-moon', 590, 34, 84],
      ['stopwatch', 116, 176, 116],
      ['teacup-without-handle', 570, 216, 104],
    ],
  },
  concert: {
    background: ['#3a1f2b', '#8c3a46'],
    table: '#5c2530',
    main: 'violin',
    around: [
      ['musical-score', 112, 160, 120, -8],
      ['christmas-tree', 556, 120, 184],
      ['sparkles', 250, 40, 60],
    ],
  },
  wine: {
    background: ['#1c1a22', '#5b3a4a'],
    table: '#2a2027',
    main: 'wine-glass',
    around: [
      ['grapes', 118, 188, 130],
      ['cheese-wedge', 556, 206, 116],
      ['candle', 250, 96, 90],
    ],
  },
  makeup: {
    background: ['#fde7ea', '#f5b9c3'],
    table: '#d86f82',
    main: 'lipstick',
    around: [
      ['mirror', 112, 170, 138],
      ['nail-polish', 566, 190, 120],
      ['sparkles', 500, 40, 64],
    ],
  },
  pottery: {
    background: ['#eee8dd', '#d9c9ae'],
    table: '#a88358',
    main: 'amphora',
    around: [
      ['potted-plant', 112, 164, 144],
      ['bowl-with-spoon', 556, 204, 120],
      ['child', 270, 40, 0],
    ],
  },
  yoga: {
    background: ['#e6f3ec', '#bfe0cd'],
    table: '#7fb394',
    main: 'woman-in-lotus-position',
    around: [
      ['potted-plant', 108, 164, 146],
      ['teacup-without-handle', 570, 222, 96],
      ['sun', 590, 34, 90],
    ],
  },
  lantern: {
    background: ['#a31c26', '#e0503f'],
    table: '#7d1219',
    main: 'red-paper-lantern',
    around: [
      ['firecracker', 112, 178, 132, 8],
      ['red-envelope', 566, 186, 116, 10],
      ['fireworks', 80, 34, 0],
    ],
  },
  yarn: {
    background: ['#ece9f6', '#cfc7ea'],
    table: '#9384c4',
    main: 'yarn',
    around: [
      ['scarf', 112, 168, 136],
      ['gloves', 556, 186, 126],
      ['hot-beverage', 480, 60, 0],
    ],
  },
  tea: {
    background: ['#f6efda', '#e5d19c'],
    table: '#a5813f',
    main: 'teapot',
    around: [
      ['teacup-without-handle', 124, 218, 104],
      ['maple-leaf', 566, 190, 112, 14],
      ['maple-leaf', 110, 44, 66, -20],
    ],
  },
  painting: {
    background: ['#e7f0fb', '#bcd4f2'],
    table: '#7da2d1',
    main: 'artist-palette',
    around: [
      ['crayon', 124, 186, 120],
      ['fallen-leaf', 560, 190, 124],
      ['paintbrush', 470, 40, 70],
    ],
  },
  reading: {
    background: ['#f5ece1', '#dcc3a5'],
    table: '#8f6a48',
    main: 'books',
    around: [
      ['hot-beverage', 118, 206, 116],
      ['glasses', 566, 226, 112],
      ['world-map', 70, 40, 0],
    ],
  },
}

/** Bright spots behind what stands on the table, and the table itself. */
function scene(name: string) {
  const found = SCENES[name]
  if (!found) return undefined
  const { background, table, main, around } = found
  return picture(
    750,
    420,
    shaded(0, 0, 750, 420, background),
    disc(375, 170, 210, '#fff', 0.16),
    disc(375, 170, 150, '#fff', 0.18),
    disc(60, 60, 90, '#fff', 0.1),
    disc(700, 250, 120, '#fff', 0.1),
    box(0, 318, 750, 102, table),
    box(0, 318, 750, 8, '#ffffff33'),
    ...around
      .filter(([, , , size]) => size)
      .map(([drawing, x, y, size, turn]) => art(drawing, x, y, size, turn)),
    `<ellipse cx="375" cy="326" rx="130" ry="14" opacity=".16"/>`,
    typeof main === 'string' ? art(main, 245, 66, 260) : main(),
  )
}

/** The same, for a carousel. */
const slide = (name: string) => {
  const whole = scene(name)
  return whole && picture(750, 344, `<g transform="translate(0 -38)">${whole}</g>`)
}

const FACES = [
  'woman',
  'man',
  'girl',
  'boy',
  'old-woman',
  'woman-curly-hair',
  'man-beard',
  'person-blond-hair',
  'older-person',
]
const BACKGROUNDS = [
  '#fdeeee',
  '#eaf1fe',
  '#fef6dc',
  '#e8f6ef',
  '#f3ecfb',
  '#fdecf3',
  '#fef1e6',
  '#e6f3f5',
  '#f7f0e8',
]

const face = (place: string) => {
  const drawing = FACES[Number(place)]
  return (
    drawing && picture(120, 120, box(0, 0, 120, 120, BACKGROUNDS[Number(place)]), art(drawing, 12, 14, 96))
  )
}

/** A ribbon over the corner of a card's picture. */
const corner = (label: string, colours: string[]) => () =>
  picture(
    130,
    127,
    `<g transform="translate(130 0) rotate(45)">${shaded(-92, 44, 184, 40, colours)}${centred(label, 0, 73, 25)}</g>`,
  )

const badge =
  (...colours: string[]) =>
  () =>
    picture(160, 48, shaded(0, 0, 160, 48, colours, 24))

/** What is stamped on a ticket that is no longer good. */
const stamp = (label: string, colour: string) => () =>
  picture(
    320,
    320,
    `<g transform="rotate(-14 160 160)" fill="none" stroke="${colour}">`,
    '<circle cx="160" cy="160" r="132" stroke-width="8"/><circle cx="160" cy="160" r="112" stroke-width="3" stroke-dasharray="10 8"/>',
    '</g>',
    `<g transform="rotate(-14 160 160)">${box(22, 122, 276, 76, '#fff')}${centred(label, 160, 180, 60, colour)}${text('青禾会员活动', 160, 246, { size: 20, colour, anchor: 'middle' })}${text('★ ★ ★', 160, 96, { size: 22, colour, anchor: 'middle' })}</g>`,
  )

const banner = () =>
  picture(
    702,
    200,
    shaded(0, 0, 702, 200, ['#1c4a36', '#2f7a54']),
    disc(580, 100, 150, '#f6d88a', 0.16),
    `<g transform="translate(214 -66) scale(.98)">${wreath(375, 172, 92)}</g>`,
    text('冬日花环手作课', 40, 92, { size: 42, colour: '#fff', bold: true }),
    text('带一圈冬天回家 · 每人 49 元起', 40, 142, { size: 25, colour: '#dcefe4' }),
  )

/** The code of the members' chat group. */
const group = () =>
  picture(
    278,
    276,
    box(0, 0, 278, 276, '#fff'),
    qrCode('https://qinghe.example/group/handmade', 0, 0, 276, 2),
  )

const celebration = () =>
  picture(
    750,
    460,
    shaded(0, 0, 750, 460, ['#7d1219', '#c23a34', '#f0a06c']),
    disc(375, 250, 230, '#ffd76a', 0.16),
    art('party-popper', 60, 190, 130),
    `<g transform="translate(750 0) scale(-1 1)">${art('party-popper', 60, 190, 130)}</g>`,
    art('love-letter', 265, 176, 220),
    text('青禾周年庆', 375, 92, { size: 60, colour: '#ffe9ae', bold: true, anchor: 'middle', spacing: 8 }),
    text('一封寄到家的邀请函', 375, 146, { size: 28, colour: '#fff3df', anchor: 'middle', spacing: 4 }),
    art('sparkles', 200, 180, 60),
    art('sparkles', 500, 330, 56),
  )

export default {
  'activities/faces/*': face,
  'activities/banner': banner,
  'activities/group': group,
  'activities/slides/*': slide,
  'activities/*': scene,
  'live/method1': corner('免费', ['#23a56c', '#157a4b']),
  'live/method2': corner('积分', ['#f7a53c', '#b84f06']),
  'live/method3': corner('付费', ['#f0555b', '#c8232c']),
  'live/bg-red': badge('#e53c43', '#c8232c'),
  'live/bg-orange': badge('#cb5c0c', '#a94804'),
  'live/bg-green': badge('#1a8757', '#12683f'),
  'live/bg-grey': badge('#7b7b86', '#63636d'),
  'live/icon_2': stamp('已参加', '#1a8757'),
  'live/icon_3': stamp('已结束', '#b84f06'),
  'live/icon_4': stamp('已取消', '#85858f'),
  'live/vip': () => picture(96, 96, art('crown', 6, 6, 84)),
  'live/u1743': () =>
    picture(
      140,
      152,
      disc(70, 76, 62, '#fdeeee'),
      '<path d="M68 44 104 76 68 108V90c-19 0-29 8-36 18 0-28 14-44 36-46Z" fill="#c8232c"/>',
    ),
  'live/vermicelli': () =>
    picture(735, 65, shaded(0, 0, 735, 65, ['#fff3ef', '#ffe3dc'], 14), stroke('M20 58h695', '#ffc9bd', 2)),
  'live/invite/bar': () => picture(750, 180, shaded(0, 0, 750, 180, ['#640d13', '#7d1219'])),
  'live/invite/banner': celebration,
} satisfies Pictures
