import type { Pictures } from '.'
import { art } from './art'
import { disc } from './festive'
import { box, gradient, onGradient, picture, text } from './shapes'

const WHITE = '#fff'
const GREEN = ['#47761f', '#8fbf55']
const BROWN = ['#3b2d22', '#a07a56']

const round = (name: string, background: string) => () =>
  picture(164, 164, disc(82, 82, 82, background), art(name, 36, 36, 92))

/** A field of soft rings, as on the bank's cards. */
const rings = (x: number, y: number, ...radii: number[]) =>
  radii.map((radius) => disc(x, y, radius, WHITE, 0.08)).join('')

const advert = (title: string, line: string, drawing: string, colours: string[]) => () =>
  onGradient(
    710,
    219,
    colours,
    0,
    rings(600, 110, 130, 90),
    text(title, 40, 104, { size: 42, colour: WHITE, bold: true, spacing: 2 }),
    text(line, 40, 152, { size: 25, colour: 'rgb(255 255 255 / 85%)' }),
    art(drawing, 525, 35, 150, 6),
  )

const BANKS: Partial<Record<string, [name: string, colour: string, mark: string]>> = {
  lancheng: ['岚城银行', '#c8232c', '岚'],
  minsheng: ['民生银行', '#0d7a5f', '民'],
  jiangbin: ['江滨银行', '#1e55c4', '江'],
}

function logo(bank: string) {
  const found = BANKS[bank]
  if (!found) return undefined
  const [name, colour, mark] = found
  return picture(
    504,
    140,
    box(0, 0, 504, 140, '#f5f5f7', 24),
    disc(72, 70, 42, colour),
    text(mark, 72, 85, { size: 42, colour: WHITE, bold: true, anchor: 'middle' }),
    text(name, 134, 88, { size: 48, colour: '#1c1c1f', bold: true }),
  )
}

/** One side of an ID card, without anybody on it. */
const idCard = (...parts: string[]) =>
  picture(
    550,
    333,
    gradient('ground', '#e9f1fb', '#f7f0e8'),
    box(0, 0, 550, 333, 'url(#ground)', 24),
    `<rect x="2" y="2" width="546" height="329" rx="22" fill="none" stroke="#c9d6e8" stroke-width="4"/>`,
    ...parts,
  )

const line = (y: number, width: number) => box(48, y, width, 16, '#c9d6e8', 8)

const TICK = 'M34 66l20 20 40-42'
const BANG = 'M64 32v40M64 92v2'

const sign = (colour: string, path: string) => () =>
  picture(
    128,
    128,
    disc(64, 64, 60, colour),
    `<path d="${path}" fill="none" stroke="#fff" stroke-width="12" stroke-linecap="round" stroke-linejoin="round"/>`,
  )

export default {
  'live/ok': sign('#2f6fed', TICK),
  'live/pos/ic_success': sign('#1f9d63', TICK),
  'live/pos/ic_warning': sign('#e53c43', BANG),
  'live/pos/ic_warning2': sign('#f2a53a', BANG),
  'live/login-fail': () =>
    picture(
      240,
      240,
      disc(120, 120, 112, '#fdeeee'),
      art('mobile-phone', 62, 50, 120, -8),
      art('warning', 132, 130, 70),
    ),
  'rank/wechat': () =>
    picture(
      128,
      128,
      disc(64, 64, 64, '#28b561'),
      '<path d="M64 34c-21 0-38 13-38 30 0 9 5 17 13 22l-4 12 15-7c4 2 9 2 14 2 21 0 38-12 38-29S85 34 64 34z" fill="#fff"/>',
      disc(51, 61, 5, '#28b561'),
      disc(77, 61, 5, '#28b561'),
    ),
  'rank/pay-success': sign('#1f9d63', TICK),
  'rank/pay-demand-ban': () =>
    onGradient(
      500,
      400,
      ['#e54a86', '#f2a53a'],
      0,
      rings(250, 190, 180, 130),
      art('folded-hands', 160, 90, 180),
      text('帮我付一笔', 250, 344, { size: 46, colour: WHITE, bold: true, anchor: 'middle', spacing: 4 }),
    ),

  'wallet/adverts/season': advert('新年礼遇季', '会员满 599 减 120', 'red-envelope', ['#8f1a22', '#e0605a']),
  'wallet/adverts/credit-card': advert('民生联名信用卡', '核卡即享 300 元现金券', 'credit-card', [
    '#0b6b8a',
    '#12a37f',
  ]),
  'wallet/banks/*': logo,

  'wallet/head-img': () => onGradient(750, 180, BROWN, 0, rings(640, 40, 150, 100)),
  'wallet/bimg': () => onGradient(750, 435, BROWN, 0, rings(640, -120, 330, 260, 190)),
  'wallet/balance': round('purse', '#f7e7d4'),
  'wallet/coupon': round('admission-tickets', '#fbe0dd'),
  'wallet/integral': round('coin', '#fdf0cc'),
  'wallet/bill': round('receipt', '#e4eefb'),
  'wallet/bank': round('credit-card', '#e3f3ea'),

  'wallet/wallet-open': () =>
    onGradient(
      750,
      890,
      GREEN,
      0,
      rings(375, 420, 330, 250, 170),
      art('purse', 215, 260, 320),
      art('coin', 120, 300, 96, -14),
      art('coin', 545, 250, 76, 12),
      art('sparkles', 560, 430, 90),
      art('herb', 110, 470, 100, -10),
    ),
  'wallet/wallet': () =>
    picture(
      560,
      170,
      text('青禾钱包', 280, 92, { size: 84, colour: WHITE, bold: true, anchor: 'middle', spacing: 10 }),
      text('充值提现零费用，线上线下都能花', 280, 148, {
        size: 28,
        colour: 'rgb(255 255 255 / 88%)',
        anchor: 'middle',
      }),
    ),
  'wallet/exempt': round('money-with-wings', '#eaf4de'),
  'wallet/click': round('mobile-phone-with-arrow', '#eaf4de'),
  'wallet/wallet-open3': () =>
    onGradient(
      750,
      490,
      GREEN,
      0,
      rings(600, 190, 230, 160),
      text('开通青禾钱包', 52, 168, { size: 58, colour: WHITE, bold: true, spacing: 3 }),
      text('本人实名，三分钟完成', 54, 226, { size: 29, colour: 'rgb(255 255 255 / 88%)' }),
      art('purse', 480, 80, 220, 6),
      art('coin', 430, 220, 70, -10),
    ),
  'wallet/open-success': () =>
    picture(
      460,
      280,
      disc(230, 140, 130, '#f7f0e8'),
      art('purse', 140, 50, 180),
      art('coin', 70, 150, 72, -12),
      art('sparkles', 330, 30, 72),
    ),

  'wallet/cardbg': () =>
    onGradient(681, 195, ['#0b5f52', '#2a9d80'], 0, rings(600, 20, 190, 130), art('herb', 560, 80, 100, 10)),
  'wallet/Icon': () =>
    picture(
      128,
      128,
      disc(64, 64, 60, '#fdeeee'),
      '<path d="M64 38v52M38 64h52" stroke="#e53c43" stroke-width="9" stroke-linecap="round"/>',
    ),
  // The app names the two sides the other way round: "back" is the side with the portrait.
  'wallet/back': () =>
    idCard(
      line(60, 190),
      line(104, 130),
      line(148, 230),
      box(48, 250, 330, 22, '#b3c4dc', 10),
      box(388, 60, 116, 146, '#d7e2f1', 14),
      disc(446, 112, 27, '#9fb3d0'),
      '<path d="M400 206c4-50 88-50 92 0z" fill="#9fb3d0"/>',
    ),
  'wallet/head': () =>
    idCard(
      disc(98, 92, 46, '#e0605a'),
      text('★', 98, 110, { size: 50, colour: '#ffd75e', anchor: 'middle' }),
      text('居民身份证', 180, 108, { size: 46, colour: '#5d6f8a', bold: true, spacing: 8 }),
      line(216, 300),
      line(258, 380),
    ),
  'wallet/success': () => picture(220, 220, disc(110, 110, 104, '#e6f8e4'), art('shield', 50, 46, 120)),
  'wallet/fail': () => picture(220, 220, disc(110, 110, 104, '#f0f0f3'), art('warning', 54, 48, 112)),
} satisfies Pictures
