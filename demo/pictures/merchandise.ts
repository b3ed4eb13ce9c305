import { brandsOf } from '../merchandise/brands'
import type { ShopKey } from '../shops'
import type { Pictures } from '.'
import { art } from './art'
import { shaded } from './festive'
import { backgrounds } from './goods'
import { lookOf } from './looks'
import { box, centred, gradient, onGradient, picture, qrCode, text } from './shapes'

/* What the goods page, the categories, the rankings and the share card are dressed with. */

const RED = ['#c8232c', '#dd2a33', '#f0705a']
const GOLD = '#fee2bb'

const NEW_YEAR = {
  title: '新年礼遇季',
  line: '会员满 599 减 120',
  colours: ['#3b2430', '#8d3a47', '#e0796a'],
  art: ['wrapped-gift', 'red-envelope'],
}

/** A low banner, for a category's pane and a shop's header. */
function strip(name: string) {
  const look = name === 'new-year' ? NEW_YEAR : lookOf(name)
  return (
    look &&
    onGradient(
      750,
      280,
      look.colours,
      0,
      text(look.title, 48, 130, { size: 56, colour: '#fff', bold: true, spacing: 2 }),
      text(look.line, 48, 186, { size: 30, colour: 'rgb(255 255 255 / 85%)' }),
      art(look.art[0], 440, 50, 170, -8),
      art(look.art[1], 590, 110, 120, 8),
    )
  )
}

function brandLogo(id: string) {
  const shop = id.split('-')[0] as ShopKey
  const look = lookOf(shop)
  const brand = look && brandsOf(shop).find((each) => each.id === id)
  return (
    brand &&
    picture(
      200,
      200,
      box(0, 0, 200, 200, backgrounds[shop]),
      `<circle cx="100" cy="100" r="58" fill="none" stroke="${look.colours[1]}" stroke-width="4"/>`,
      centred(brand.name[0], 100, 122, 60, look.colours[0]),
    )
  )
}

const LEVELS: Record<string, [name: string, ...colours: string[]] | undefined> = {
  101: ['积分卡', '#9b9ba5', '#b9b9c2'],
  102: ['金卡', '#b98a45', '#dcb673'],
  103: ['钻石卡', '#5677b5', '#8fabdc'],
  108: ['黑钻卡', '#1c1c1f', '#5d5d66'],
}

function levelBadge(level: string) {
  const [name, ...colours] = LEVELS[level] ?? []
  return name && onGradient(132, 52, colours, 26, centred(name, 66, 38, 33))
}

const fansCode = () =>
  picture(
    600,
    640,
    box(0, 0, 600, 640, '#fff'),
    centred('扫码加入粉丝群', 300, 90, 40, '#1c1c1f'),
    qrCode('https://qinghe.example/p/2001', 100, 140, 400, 1),
  )

const BUYERS = ['woman-curly-hair', 'girl', 'person-red-hair']

export default {
  'strips/*': strip,
  'brands/*': brandLogo,
  'buyers/*': (number) =>
    picture(96, 96, box(0, 0, 96, 96, '#fdf3dd'), art(BUYERS[Number(number) - 1] ?? BUYERS[0], 12, 16, 72)),
  'live/appraises/level-*': levelBadge,

  'live/goods/reduce-bg': () => onGradient(120, 120, RED.slice(1), 60),
  '1/material/b1deb9ff-1687-44e9-a64d-616ad97e17aa': () =>
    picture(
      750,
      750,
      gradient('ground', ...RED),
      '<path fill="url(#ground)" fill-rule="evenodd" d="M0 0h750v750H0ZM10 10v580h730V10Z"/>',
    ),
  'marks/counter': () =>
    onGradient(216, 96, ['#3b2430', '#5b2733'], 20, centred('专柜同款', 108, 62, 40, GOLD)),
  'marks/fans-code': fansCode,
  'marks/authorisation': () =>
    picture(
      750,
      500,
      box(0, 0, 750, 500, '#f7f0e8', 16),
      '<rect x="28" y="28" width="694" height="444" rx="8" fill="none" stroke="#a07a56" stroke-width="3"/>',
      centred('品牌授权书', 375, 140, 56, '#7f5d3d'),
      text('兹授权青禾百货销售本品牌全线商品', 375, 230, { size: 30, colour: '#5d5d66', anchor: 'middle' }),
      art('sports-medal', 305, 280, 140),
    ),
  'marks/red-packet': () =>
    picture(
      750,
      280,
      gradient('ground', ...RED),
      box(20, 20, 710, 240, 'url(#ground)', 32),
      art('red-envelope', 50, 56, 170, -10),
      text('新年红包到啦', 240, 130, { size: 52, colour: GOLD, bold: true }),
      text('点击领取，最高可得 88 元', 240, 188, { size: 30, colour: '#fff' }),
    ),
  'live/power-bank/scan/search': () =>
    picture(300, 240, `<g opacity=".6">${art('magnifying-glass-tilted-left', 70, 40, 160)}</g>`),
  'rank/rank-banner-title': () => picture(750, 100, box(0, 0, 750, 100, RED[0])),
  'rank/rank-banner': () =>
    picture(
      750,
      327,
      box(0, 0, 750, 327, RED[0]),
      '<circle cx="640" cy="230" r="200" fill="#fff" opacity=".08"/>',
      art('trophy', 530, 60, 180, 8),
    ),
  'rank/hot-list': () =>
    picture(
      750,
      300,
      shaded(0, 0, 750, 300, ['#f30c0a', '#c8232c']),
      '<circle cx="640" cy="220" r="190" fill="#fff" opacity=".08"/>',
      art('crown', 530, 50, 180, 10),
    ),

  'live/logo/sharelogo1': () =>
    picture(
      550,
      110,
      text('青禾悦选 · 专柜好物', 520, 72, { size: 44, colour: RED[1], bold: true, anchor: 'end' }),
    ),
  'share/share-bg-img': () => onGradient(740, 700, RED, 0),
  'share/order': () => onGradient(240, 90, RED, 45, centred('立即下单', 120, 59, 38)),
  'share/biscount-2': () => picture(320, 124, centred('到手立省', 160, 92, 70, GOLD)),
  'share/popular-money-1': () => picture(520, 140, centred('专柜人气好物', 190, 104, 62, GOLD)),
  'share/estimateBgimg': () =>
    picture(260, 130, box(0, 0, 260, 130, '#fdeeee', 14), box(0, 0, 260, 54, RED[1], 14)),
} satisfies Pictures
