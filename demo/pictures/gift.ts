import { FACES, type Face } from '../gift-faces'
import { art } from './art'
import { disc } from './festive'
import type { Pictures } from './index'
import { box, gradient, picture, text } from './shapes'

const GIFT = '#bc8468'
const SOFT = '#f7f0e8'
const WHITE = '#fff'

const stroke = (path: string, colour: string, width: number) =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`

const isFace = (name: string): name is Face => name in FACES

/** A card of 640 by 400. */
function card(face: Face, round = 0) {
  const { name, art: drawing, background } = FACES[face]
  return [
    gradient('face', ...background),
    box(0, 0, 640, 400, 'url(#face)', round),
    disc(470, 230, 150, WHITE, 0.12),
    disc(470, 230, 110, WHITE, 0.12),
    art(drawing, 360, 115, 220, -6),
    text('QINGHE GIFT CARD', 48, 76, { size: 22, colour: 'rgb(255 255 255 / 75%)', spacing: 4 }),
    text(name.slice(0, -1), 48, 200, { size: 64, colour: WHITE, bold: true, spacing: 4 }),
    box(50, 232, 64, 5, 'rgb(255 255 255 / 70%)', 2),
  ].join('')
}

function cardOnSale(name: string) {
  const [face, kind] = name.split('-')
  if (!isFace(face)) return undefined
  const isBoxed = kind === 'box'
  return picture(
    800,
    800,
    box(0, 0, 800, 800, isBoxed ? SOFT : '#eef0f6'),
    `<ellipse cx="400" cy="640" rx="260" ry="20" fill="#1c1c1f" opacity=".06"/>`,
    `<g transform="translate(80 190) rotate(${isBoxed ? -6 : 0} 320 200)">${card(face, 32)}</g>`,
    art(isBoxed ? 'ribbon' : 'sparkles', 610, 100, 140, 12),
  )
}

/** A background that continues the bar's colour at its top edge. */
const background = (height: number, ...parts: string[]) =>
  picture(
    750,
    height,
    `<defs><linearGradient id="down" x2="0" y2="1"><stop stop-color="${GIFT}"/><stop offset="1" stop-color="#9a6a4c"/></linearGradient></defs>`,
    box(0, 0, 750, height, 'url(#down)'),
    stroke(
      `M300 ${height} C480 ${height} 560 ${height * 0.45} 760 ${height * 0.4}`,
      'rgb(255 255 255 / 9%)',
      40,
    ),
    stroke(
      `M470 ${height + 10} C600 ${height} 640 ${height * 0.75} 760 ${height * 0.7}`,
      'rgb(255 255 255 / 9%)',
      14,
    ),
    ...parts,
  )

const tile = (drawing: string) => () =>
  picture(160, 160, box(0, 0, 160, 160, SOFT, 52), art(drawing, 32, 32, 96))

const status = (drawing: string) => () =>
  picture(300, 300, disc(150, 150, 150, '#f1e4d6'), art(drawing, 62, 62, 176))

const sign = (colour: string, path: string) => () =>
  picture(300, 300, disc(150, 150, 150, colour, 0.14), disc(150, 150, 110, colour), stroke(path, WHITE, 20))

const TICK = 'M102 152l34 34 64-68'

const advert =
  (title: string, line: string, drawing: string, colours: string[], height = 180) =>
  () =>
    picture(
      702,
      height,
      gradient('ground', ...colours),
      box(0, 0, 702, height, 'url(#ground)'),
      disc(580, height / 2, 120, WHITE, 0.12),
      art(drawing, 515, height / 2 - 65, 130, 8),
      text(title, 40, height / 2 - 6, { size: 38, colour: WHITE, bold: true, spacing: 2 }),
      text(line, 40, height / 2 + 38, { size: 23, colour: 'rgb(255 255 255 / 85%)' }),
    )

export default {
  'gift/faces/*': (face) => (isFace(face) ? picture(640, 400, card(face)) : undefined),
  'gift/goods/*': cardOnSale,
  'gift/adverts/home': advert(
    '把心意装进一张卡',
    '门店线上通用，送给好友即刻到账',
    'love-letter',
    FACES.spring.background,
  ),
  'gift/adverts/paid': advert('新年礼遇季', '会员满 599 减 120', 'wrapped-gift', FACES.moon.background),
  'gift/adverts/packet': advert(
    '青禾红包',
    '参加会员活动，红包领不停',
    'red-envelope',
    FACES.packet.background,
    300,
  ),

  'gift/gift-card': () => background(240),
  'gift/give-bg-img': () => background(650, art('sparkles', 40, 470, 56), art('sparkles', 660, 20, 44)),
  'gift/bgimg': () => background(560),
  'gift/bottomImg': () => picture(750, 56, `<path d="M0 0Q375 100 750 0V56H0Z" fill="#f5f5f7"/>`),
  'gift/without': () =>
    picture(
      702,
      260,
      box(0, 0, 702, 260, 'rgb(255 255 255 / 45%)'),
      `<g transform="rotate(-18 620 130)" opacity=".8"><circle cx="620" cy="130" r="52" fill="none" stroke="#9b9ba5" stroke-width="3"/>`,
      text('不可用', 620, 139, { size: 26, colour: '#9b9ba5', bold: true, anchor: 'middle' }),
      '</g>',
    ),
  'gift/gift-modal': () =>
    picture(
      600,
      420,
      disc(300, 210, 200, '#f1e4d6'),
      art('wrapped-gift', 160, 60, 280),
      art('sparkles', 470, 40, 90),
      art('confetti-ball', 40, 270, 100, -14),
    ),

  'gift/tab1': tile('credit-card'),
  'gift/tab2': tile('wrapped-gift'),
  'gift/tab3': tile('mobile-phone-with-arrow'),
  'gift/tab4': tile('locked-with-key'),
  'gift/diy/my-cardface': tile('artist-palette'),
  'live/activity/lottery/red-pay': tile('red-envelope'),
  'gift/binding': tile('credit-card'),
  'gift/shopping': tile('shopping-bags'),
  'gift/settlement': tile('receipt'),
  'gift/right-drop': () => picture(96, 48, stroke('M18 10l14 14-14 14M44 10l14 14-14 14', '#d9c2a9', 6)),

  'gift/answer': sign('#1f9d63', TICK),
  'gift/wrong': sign('#e53c43', 'M112 112l76 76M188 112l-76 76'),
  'gift/ok': () =>
    picture(
      220,
      220,
      `<g transform="translate(-40 -40)">${disc(150, 150, 110, '#2f6fed')}${stroke(TICK, WHITE, 20)}</g>`,
    ),
  'gift/warn-icon': status('locked-with-key'),
  'gift/ban': status('shield'),
  'gift/unclaimed': status('open-mailbox-with-lowered-flag'),
  'gift/unclaimed-status': status('love-letter'),
  'gift/receive-status': status('party-popper'),
  'gift/refuse-img': status('incoming-envelope'),
  'gift/retract': status('envelope-with-arrow'),
  'gift/timeout': status('hourglass-done'),
} satisfies Pictures
