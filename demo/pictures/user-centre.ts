import type { Pictures } from '.'
import { art } from './art'
import { box, gradient, levelGradient, onGradient, picture, text } from './shapes'

/** From dark to light, by member level. */
const LEVELS: Partial<Record<string, string[]>> = {
  101: ['#b4566c', '#e8a0a8'],
  102: ['#8a6238', '#d8b784'],
  103: ['#525c6e', '#aab4c4'],
  108: ['#141416', '#4a4a52'],
}
const CARDS: Record<string, string> = { pink: '101', gold: '102', gray: '103', black: '108' }

function card(level: string) {
  const colours = LEVELS[level]
  if (!colours) return undefined
  const rings = [120, 190, 260].map(
    (radius) => `<circle cx="70" cy="400" r="${radius}" fill="#fff" fill-opacity=".07"/>`,
  )
  return picture(
    619,
    384,
    gradient('ground', ...colours.toReversed()),
    box(0, 0, 619, 384, 'url(#ground)'),
    ...rings,
    text('青禾悦选', 40, 76, { size: 38, colour: '#fff', bold: true, spacing: 6 }),
    text('QINGHE MEMBER', 42, 110, { size: 17, colour: 'rgb(255 255 255 / 75%)', spacing: 3 }),
    art('sheaf-of-rice', 36, 216, 130),
  )
}

type Advert = [title: string, line: string, drawings: [string, string], ...background: string[]]

// prettier-ignore
const ADVERTS: Partial<Record<string, Advert>> = {
  profile: ['完善资料得好礼', '最高可得 600 积分', ['wrapped-gift', 'memo'], '#8d3a47', '#e0796a'],
  'points-mall': ['积分商城', '好物每月上新，200 积分起兑', ['teddy-bear', 'coin'], '#7a4a12', '#e3a64a'],
  exchange: ['积分当钱花', '到店自提，或随订单寄出', ['teapot', 'coin'], '#26382d', '#7f9f85'],
  season: ['新年礼遇季', '会员满 599 减 120', ['red-paper-lantern', 'lipstick'], '#3b2430', '#b4525a'],
  rights: ['青禾会员', '一张卡，线上线下同享', ['crown', 'sparkles'], '#3b2d22', '#a07a56'],
}

function advert(name: string, height: number) {
  const found = ADVERTS[name]
  if (!found) return undefined
  const [title, line, [large, small], ...background] = found
  const middle = height / 2
  return picture(
    702,
    height,
    gradient('ground', ...background),
    box(0, 0, 702, height, 'url(#ground)'),
    text(title, 40, middle - 4, { size: 40, colour: '#fff', bold: true, spacing: 2 }),
    text(line, 40, middle + 40, { size: 24, colour: 'rgb(255 255 255 / 85%)' }),
    art(large, 470, middle - 70, 140, -6),
    art(small, 600, middle - 10, 72, 10),
  )
}

/** The bar and the head of the sign-in page, which must meet without a seam. */
const signIn = (height: number) => () =>
  picture(750, height, levelGradient('ground', '#d7262f', '#b81f4a'), box(0, 0, 750, height, 'url(#ground)'))

const cutOut = (name: string) => () => picture(128, 128, art(name, 0, 0, 128))
const tile = (name: string, colour: string) => () =>
  picture(128, 128, box(0, 0, 128, 128, colour), art(name, 28, 28, 72))

const PERSON =
  '<circle cx="64" cy="50" r="22" fill="#fff"/><ellipse cx="64" cy="122" rx="44" ry="42" fill="#fff"/>'

export default {
  'user/adverts/*': (name) => advert(name, 196),
  'user/tall-adverts/*': (name) => advert(name, 280),
  'user/backgrounds/flash-sale': () => onGradient(702, 240, ['#c8232c', '#f2884a'], 0),
  'user/backgrounds/bargain': () => onGradient(702, 240, ['#65379f', '#e54a86'], 0),

  'usercard/*': (name) => card(CARDS[name.replace('-card1', '')]),
  'usercard/loading': () =>
    picture(320, 320, box(0, 0, 320, 320, '#f5f5f7', 16), art('hourglass-not-done', 120, 120, 80)),
  'usercard/lithodomous': () =>
    picture(
      132,
      36,
      box(0, 0, 132, 36, '#f7f0e8', 18),
      text('青禾会员', 66, 26, { size: 22, colour: '#7f5d3d', anchor: 'middle' }),
    ),
  'live/icon-unionpay': cutOut('credit-card'),
  'live/appraises/qr-101': cutOut('seedling'),
  'live/appraises/qr-102': cutOut('crown'),
  'live/appraises/qr-103': cutOut('gem-stone'),
  'live/appraises/qr-108': cutOut('glowing-star'),

  'live/user-center/default_pic': () => picture(128, 128, box(0, 0, 128, 128, '#d5d5dc'), PERSON),
  'live/user-center/tab_wallet': tile('purse', '#fdeeee'),
  'live/home/redPacketIcon': cutOut('red-envelope'),
  'rank/express-nodata': tile('package', '#f5f5f7'),
  'rank/collection-nodata': tile('star', '#f5f5f7'),
  'rank/footprints-nodata': tile('footprints', '#f5f5f7'),

  'live/shop/recommendation': tile('shopping-bags', '#fdeeee'),

  'live/point-sign/gold': cutOut('coin'),
  'live/point-sign/gray-gold': () =>
    picture(
      128,
      128,
      '<filter id="grey"><feColorMatrix type="saturate" values="0"/></filter>',
      `<g filter="url(#grey)" opacity=".45">${art('coin', 0, 0, 128)}</g>`,
    ),
  'live/point-sign/top': signIn(128),
  'live/point-sign/bg': signIn(260),
  'live/point-sign/sign-bg': () =>
    picture(
      750,
      260,
      '<g fill="#fff" opacity=".08"><circle cx="690" cy="40" r="210"/><circle cx="470" cy="280" r="120"/></g>',
    ),
  'live/popover': () =>
    picture(
      560,
      600,
      gradient('head', '#fde3c8', '#fff3e4'),
      box(0, 0, 560, 600, '#fff', 32),
      box(0, 0, 560, 292, 'url(#head)', 32),
      box(0, 260, 560, 32, '#fff'),
      art('party-popper', 70, 110, 100),
      art('coin', 195, 50, 170),
      art('sparkles', 400, 50, 90),
    ),

  'client/mp/signrecord-bg': () =>
    picture(
      702,
      92,
      box(0, 0, 702, 92, '#f7e3df', 24),
      '<path d="M24 0H338Q356 0 364 18L396 92H0V24Q0 0 24 0Z" fill="#fff"/>',
    ),
  // It ends in the page's own grey.
  'user-point/integral-bg': () =>
    picture(
      750,
      240,
      '<linearGradient id="ground" x2="0" y2="1"><stop stop-color="#f8dcd6"/><stop offset="1" stop-color="#f5f5f7"/></linearGradient>',
      box(0, 0, 750, 240, 'url(#ground)'),
    ),

  'perfect/bg': () =>
    onGradient(
      750,
      300,
      ['#8d3a47', '#e0796a'],
      0,
      text('完善信息', 48, 124, { size: 56, colour: '#fff', bold: true, spacing: 4 }),
      text('积分与好礼，填完就到账', 48, 180, { size: 28, colour: 'rgb(255 255 255 / 85%)' }),
      art('wrapped-gift', 470, 56, 190, -6),
      art('coin', 640, 160, 72, 10),
    ),
  'perfect/log': () =>
    picture(
      702,
      72,
      art('shield', 0, 8, 56),
      text('您的信息，只为更好的服务', 72, 47, { size: 30, bold: true }),
    ),
  'perfect/banner': () =>
    onGradient(
      702,
      88,
      ['#f7f0e8', '#fde3c8'],
      0,
      art('coin', 24, 20, 48),
      text('每完善一项都有积分，最高可得 600 分', 88, 54, { size: 27, colour: '#7f5d3d', bold: true }),
    ),
  'perfect/*': (name) =>
    name.startsWith('modal')
      ? onGradient(
          560,
          name === 'modal1' ? 480 : 640,
          ['#c8232c', '#f2884a'],
          0,
          art('wrapped-gift', 215, 24, 130),
          art('sparkles', 370, 40, 60),
          art('coin', 140, 90, 52),
        )
      : undefined,
} satisfies Pictures

export const bucket = {
  'car/jiPoitn': () => onGradient(342, 520, ['#fff', '#fff', '#fff1e2'], 0),
  'car/图层 99': cutOut('coin'),
} satisfies Pictures

export const fileHost = {
  'client/mp/messages/logistics': tile('delivery-truck', '#fef1e6'),
  'client/mp/messages/message': tile('party-popper', '#f3ecfb'),
  'client/mp/messages/account': tile('coin', '#fef6dc'),
  'client/mp/messages/notice': tile('bell', '#eaf1fe'),
} satisfies Pictures
