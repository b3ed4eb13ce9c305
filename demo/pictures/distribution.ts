import type { Pictures } from '.'
import { art } from './art'
import { disc } from './festive'
import { box, gradient, picture, text } from './shapes'

const BROWN = ['#32261f', '#8a6a50']
const GOLD = ['#80603f', '#c99f72']

const rings = (x: number, y: number, ...radii: number[]) =>
  radii.map((radius) => disc(x, y, radius, '#fff', 0.06)).join('')

const status = (drawing: string, background: string) => () =>
  picture(300, 300, disc(150, 150, 150, background), art(drawing, 62, 62, 176))

const BACKGROUNDS = ['#fdeeee', '#e8f5ee', '#eaf1fe', '#fdf3dd', '#f3ecfb']

/** An animal in place of a customer's photo. */
const face = (animal: string) =>
  picture(
    200,
    200,
    box(0, 0, 200, 200, BACKGROUNDS[animal.length % BACKGROUNDS.length]),
    art(animal, 34, 34, 132),
  )

/** A page's head, which begins in the colour of the theme's bar. */
const head = (height: number, ...parts: string[]) =>
  picture(
    750,
    height,
    '<linearGradient id="ground" x2="0" y2="1"><stop stop-color="#c8232c"/><stop offset="1" stop-color="#861822"/></linearGradient>',
    box(0, 0, 750, height, 'url(#ground)'),
    ...parts,
  )

/** A card that lies over the foot of a page's head. */
const card = (title: string, line: string, drawings: [string, string], colours: string[]) => () =>
  picture(
    710,
    190,
    gradient('ground', ...colours),
    box(0, 0, 710, 190, 'url(#ground)', 24),
    disc(590, 60, 150, '#fff', 0.1),
    text(title, 40, 92, { size: 40, colour: '#fff', bold: true, spacing: 2 }),
    text(line, 40, 138, { size: 24, colour: 'rgb(255 255 255 / 88%)' }),
    art(drawings[0], 500, 26, 136, 6),
    art(drawings[1], 618, 92, 66, 12),
  )

const medal = (place: string) => () => picture(100, 120, art(`${place}-place-medal`, 0, 8, 100))

export default {
  'distribution/faces/*': face,
  'distribution/banner': card('分享好物，赚取佣金', '好友下单，佣金自动入账', ['money-bag', 'coin'], BROWN),

  'distribution/examine': status('hourglass-not-done', '#fdf3dd'),
  'distribution/withdrawal': status('money-with-wings', '#fdf3dd'),
  'distribution/error': status('warning', '#fdeeee'),
  'distribution/warn': status('credit-card', '#fdf3dd'),

  'distribution/distribution-withdraw-bg': () =>
    head(420, rings(640, 20, 260, 190, 120), rings(60, 420, 180, 120)),
  'distribution/distribution-withdraw': card(
    '每一分都算数',
    '好友确认收货后，佣金自动结算',
    ['money-bag', 'coin'],
    GOLD,
  ),
  'distribution/distribution-promotion-statistical': card(
    '朋友越多，好物越香',
    '您带来的会员都在这里',
    ['handshake', 'sparkles'],
    GOLD,
  ),
  'distribution/distribution-promotion-ranking': card(
    '推广达人榜',
    '按累计佣金排序，每日更新',
    ['trophy', 'sparkles'],
    GOLD,
  ),
  'live/distribution-icon/one_icon': medal('1st'),
  'live/distribution-icon/two_icon': medal('2nd'),
  'live/distribution-icon/three_icon': medal('3rd'),
  'live/message/distribution-1': () =>
    picture(
      500,
      400,
      disc(250, 200, 176, '#fff', 0.16),
      art('handshake', 150, 110, 200),
      art('money-bag', 310, 40, 104, 12),
      art('sparkles', 90, 60, 72),
    ),
} satisfies Pictures

export const fileHost = {
  'fenxiao/1': medal('1st'),
  'fenxiao/2': medal('2nd'),
  'fenxiao/3': medal('3rd'),
  'fenxiao/tgorder': () =>
    head(
      360,
      rings(620, 60, 240, 170, 110),
      art('package', 540, 110, 150, 8),
      art('coin', 480, 220, 64, -10),
      `<path d="M0 360V320Q375 376 750 320V360Z" fill="#f5f5f7"/>`,
    ),
} satisfies Pictures
