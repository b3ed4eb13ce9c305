import { shops, type ShopKey } from '../shops'
import { art } from './art'
import { confetti, CREAM, disc, GOLD, rays, shaded } from './festive'
import type { Pictures } from './index'
import { lookOf } from './looks'
import { box, gradient, onGradient, picture, text } from './shapes'

/* The halls of flash sales, bargains and the group relay. */

const SAND = ['#dcc6ad', '#ba9c80']
const LEAF = ['#d5dfb9', '#a3bb7d']

const flashHead = (colours: string[], ink: string, title: string, drawings: [string, string]) =>
  picture(
    750,
    330,
    shaded(0, 0, 750, 330, colours),
    disc(600, 150, 130, '#fff', 0.25),
    text(title, 44, 116, { size: 64, colour: ink, bold: true, spacing: 2 }),
    text('整点开抢 · 数量有限 · 售完即止', 46, 170, { size: 26, colour: ink }),
    art(drawings[0], 500, 44, 170, 8),
    art(drawings[1], 430, 120, 96, -12),
  )

/** Two tabs, the selected one raised in front. */
const categoryTabs = (selected: 0 | 1) => {
  const raised = selected
    ? 'M318 84C350 84 350 0 390 0H678Q702 0 702 24V84Z'
    : 'M384 84C352 84 352 0 312 0H24Q0 0 0 24V84Z'
  return picture(
    702,
    84,
    `<path d="M0 84V36Q0 12 24 12H678Q702 12 702 36V84Z" fill="#fff" fill-opacity=".55"/><path d="${raised}" fill="#fff"/>`,
  )
}

function shopBanner(shop: string) {
  const look = lookOf(shop)
  return (
    look &&
    onGradient(
      702,
      150,
      look.colours.slice(0, 2),
      24,
      text(shops[shop as ShopKey].name, 36, 70, { size: 38, colour: '#fff', bold: true }),
      text(`${look.line} ›`, 36, 112, { size: 24, colour: 'rgb(255 255 255 / 88%)' }),
      ...look.art.map((name, index) => art(name, 420 + index * 90, 34, 82, index * 6 - 6)),
    )
  )
}

function shopBackground(shop: string) {
  const look = lookOf(shop)
  return (
    look &&
    picture(
      702,
      260,
      gradient('ground', look.colours[1], look.colours[2]),
      box(0, 0, 702, 260, 'url(#ground)'),
      ...look.art.map((name, index) => art(name, 380 + index * 100, 24, 90, index * 8 - 8)),
      text(look.title, 36, 78, { size: 36, colour: '#fff', bold: true }),
    )
  )
}

const bargainHall = () =>
  picture(
    750,
    420,
    shaded(0, 0, 750, 420, ['#f30d0c', '#f4513f', '#f30d0c']),
    rays(560, 250, 230),
    confetti(750, 330, 18),
    text('喊好友，砍一刀', 44, 190, { size: 60, colour: '#fff', bold: true, spacing: 2 }),
    text('砍到底价，好物直接带走', 46, 244, { size: 28, colour: GOLD }),
    art('axe', 506, 182, 140, -8),
    art('money-with-wings', 622, 216, 104, 8),
  )

const helpBackground = () =>
  picture(
    750,
    1300,
    shaded(30, 60, 690, 1240, ['#ff7a5c', '#d92b35'], 48),
    confetti(750, 420, 24),
    box(64, 232, 622, 1010, '#fff', 36),
  )

const helpWords = () =>
  picture(
    560,
    110,
    shaded(0, 0, 560, 90, ['#ffe9ae', '#ffcf5c'], 45),
    '<path d="M260 86h40l-20 22Z" fill="#ffcf5c"/>',
  )

const goodsFrame = () =>
  picture(
    500,
    500,
    box(0, 0, 500, 500, CREAM, 36),
    '<rect x="10" y="10" width="480" height="480" rx="28" fill="none" stroke="#ffcf5c" stroke-width="4" stroke-dasharray="14 10"/>',
  )

const relayBanner = (title: string) =>
  picture(
    750,
    400,
    shaded(0, 0, 750, 400, ['#f0a03c', '#e3742f']),
    disc(580, 230, 150, '#fff', 0.2),
    text(title, 44, 216, { size: 66, colour: '#fff', bold: true, spacing: 2 }),
    text('店长挑好货，邻居一起买', 46, 270, { size: 28, colour: '#fff' }),
    art('houses', 470, 110, 200),
    art('tangerine', 440, 250, 90, -10),
    art('honey-pot', 600, 250, 96, 8),
  )

const CLOTH = ['#e3742f', '#fff4e6']

/** A striped cloth whose scallops hang down from a beam: the stall of which the hall's goods are the wares. */
const awning = (height: number) =>
  Array.from({ length: 9 }, (_, index) => {
    const x = index * 78
    return `<path d="M${x} 12h78V${height - 40}a39 36 0 0 1-78 0Z" fill="${CLOTH[index % 2]}"/>`
  }).join('') + shaded(0, 0, 702, 18, ['#f0a03c', '#b84f06'], 9)

const stallCounter = () =>
  picture(
    702,
    72,
    shaded(0, 0, 702, 20, ['#f0a03c', '#b84f06'], 10),
    ...Array.from({ length: 9 }, (_, index) => box(16 + index * 75, 20, 70, 44, CLOTH[index % 2], 6)),
  )

const STEPS = [
  ['shopping-cart', '下单接龙'],
  ['package', '统一配货'],
  ['delivery-truck', '送到提货点'],
  ['shopping-bags', '凭订单提货'],
]

const relaySteps = () =>
  picture(
    702,
    190,
    ...STEPS.map(([drawing, label], index) => {
      const x = 88 + index * 175
      return (
        disc(x, 74, 52, '#fef1e6') +
        art(drawing, x - 34, 40, 68) +
        text(label, x, 162, { size: 24, colour: '#4a4a52', anchor: 'middle' }) +
        (index ? `<path d="M${x - 106} 62l12 12-12 12" fill="none" stroke="#b84f06" stroke-width="4"/>` : '')
      )
    }),
  )

const collageBanner = () =>
  picture(
    684,
    120,
    shaded(0, 0, 684, 120, ['#f0a03c', '#e3742f'], 12),
    text('邻里接龙 · 一起买更划算', 36, 76, { size: 40, colour: '#fff', bold: true }),
    art('houses', 560, 10, 100),
  )

export default {
  'flash-sale/brands-bar': () => picture(750, 200, box(0, 0, 750, 200, SAND[0])),
  'flash-sale/brands-head': () => flashHead(SAND, '#3f2a17', '品牌秒杀', ['alarm-clock', 'lipstick']),
  'flash-sale/fresh-bar': () => picture(750, 200, box(0, 0, 750, 200, LEAF[0])),
  'flash-sale/fresh-head': () => flashHead(LEAF, '#2c3a14', '鲜选秒杀', ['tangerine', 'honey-pot']),
  'flash-sale/shops/*': shopBanner,
  'flash-sale/backgrounds/*': shopBackground,
  'live/category-one': () => categoryTabs(0),
  'live/category-two': () => categoryTabs(1),
  'live/shop/schedule': () => picture(56, 56, art('fire', 0, 0, 56)),
  'live/seckillprice_bg': () =>
    picture(
      460,
      104,
      box(0, 0, 460, 104, '#fdeeee', 16),
      gradient('ground', '#f0705a', '#d92b35'),
      '<path d="M250 0H444Q460 0 460 16V88Q460 104 444 104H214Z" fill="url(#ground)"/>',
    ),

  'bargain/hall': bargainHall,
  'live/bargain/help-bargain-bg': helpBackground,
  'live/bargain/help-txt-bg': helpWords,
  'live/bargain/bargain-goods-bg': goodsFrame,
  'live/bargain/more-pro-bg': () =>
    picture(230, 330, box(0, 0, 230, 330, CREAM, 20), box(6, 6, 218, 318, '#fff', 16)),

  'relay/banner': () => relayBanner('邻里接龙'),
  'relay/share': () => relayBanner('邻里接龙'),
  'live/jielong/banner': () => relayBanner('青禾接龙'),
  'live/jielong/top': () => picture(702, 92, awning(92)),
  'live/jielong/bottom': stallCounter,
  'live/jielong/flow-path': relaySteps,
} satisfies Pictures

export const fileHost = {
  'vipmine/ljcy': collageBanner,
} satisfies Pictures
