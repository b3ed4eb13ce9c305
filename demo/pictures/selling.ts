import type { Pictures } from '.'
import { art } from './art'
import { box, centred, levelGradient, onGradient, picture } from './shapes'

/* What the goods cards, coupons and the ways to pay are dressed with, by its path on the image host. */

/** Behind the prices on a goods picture. The app rounds the corners where it needs them. */
const strip = (...colours: string[]) =>
  picture(360, 100, levelGradient('ground', ...colours), box(0, 0, 360, 100, 'url(#ground)'))

const way = (colour: string, sign: string) =>
  picture(96, 96, box(0, 0, 96, 96, colour, 24), centred(sign, 48, 68, 56))

const crown = (colour: string, words = '') =>
  picture(
    220,
    130,
    `<path d="M0 12Q0 0 12 0h196q12 0 12 12v74q0 12-12 14l-98 30-98-30Q0 98 0 86Z" fill="${colour}"/>`,
    centred(words, 110, 76, 56),
  )

const MEDALS = ['#e5a00d', '#8f9bb3', '#c47a3d']

const medal = (rank: number) => {
  const colour = MEDALS[rank - 1] ?? '#e0796a'
  return picture(
    134,
    140,
    `<path d="M10 0h114v118L67 140 10 118Z" fill="${colour}"/>`,
    centred('TOP', 67, 44, 30),
    centred(String(rank), 67, 104, 56),
  )
}

const WARM = ['#e8655c', '#c8232c']
const FADED = ['#a9a9b3', '#85858f']

/** The app writes a coupon's value over it, in white. */
const coupon = (colours: string[]) =>
  onGradient(300, 300, colours, 0, `<g opacity=".2">${centred('券', 215, 275, 170)}</g>`)

const LEVELS: Record<string, string[]> = {
  103: ['#34569a', '#4a6db3'],
  108: ['#1c1c1f', '#5d5d66'],
}

/** The app writes the first half in white and the second in gold. */
const goldLevel = () =>
  picture(264, 72, box(0, 0, 264, 72, '#8a5f2b'), '<path d="M138 0h126v72H126Z" fill="#fdf5e2"/>')

export default {
  'live/pay/weixinzhifu': () => way('#1aad19', '微'),
  'live/pay/zhifubao': () => way('#1677ff', '支'),
  'live/pay/duigongzhuanzhang': () => way('#e58a1a', '企'),
  'rank/pay-demand-icon': () => way('#e54a86', '友'),

  'live/no-data': () => picture(400, 300, `<g opacity=".5">${art('shopping-bags', 110, 50, 180)}</g>`),

  'live/NewYear-RedPacket/a-lucky-draw': () =>
    onGradient(536, 94, ['#f6c453', '#f9e2a2'], 47, centred('新年抽奖 下单有礼', 268, 62, 40, '#8a4b00')),
  'live/NewYear-RedPacket/spike': () =>
    onGradient(300, 76, ['#304093', '#5b6fd0'], 20, centred('限时直降', 150, 52, 40)),

  'signrecordInfo/bg-102': goldLevel,
  'signrecordInfo/bg-*': (level) => LEVELS[level] && onGradient(264, 72, LEVELS[level], 0),

  'rank/top-first': () => crown('#e5a00d'),
  'rank/top-second': () => crown('#8f9bb3', 'TOP 2'),
  'rank/top-third': () => crown('#c47a3d', 'TOP 3'),
  'rank/top-bg': () => picture(106, 118, box(0, 0, 106, 118, '#e6eaf3', 20)),
  'live/goods/down-pic': () => strip('#c2202a', '#dc3a36'),
  'waterfall/TOP/TOP*': (rank) => medal(Number(rank)),
  'waterfall/label/temai_logo': () =>
    onGradient(112, 56, ['#ff2a71', '#ff6a5a'], 12, centred('特卖', 56, 40, 34)),

  'coupon/discount': () => coupon(WARM),
  'coupon/discount2': () => coupon(FADED),
  'coupon/discount-offline': () => coupon(WARM),
  'coupon/discount-offline2': () => coupon(FADED),

  'marks/price': () => strip('#fff0ee', '#ffebe8'),
  'marks/new': () => picture(80, 80, `<path d="M0 0h80v80Z" fill="#1f9d63"/>`, centred('新', 56, 34, 28)),

  // A picture that the shop's own staff upload, so its path has no name.
  '1/material/8fe2787f-939e-4f08-be2a-5725d8a19894': () =>
    picture(
      48,
      48,
      '<path d="m18 10 14 14-14 14" fill="none" stroke="#5d5d66" stroke-width="5" stroke-linecap="round" stroke-linejoin="round"/>',
    ),
} satisfies Pictures

export const fileHost = {
  'live/goods/list_price_bg': () => strip('#cf2630', '#dc3a36'),
  'live/goods/list_price_bg2': () => strip('#c2202a', '#dc3a36'),
} satisfies Pictures
