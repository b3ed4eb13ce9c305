import type { Pictures } from '.'
import { art } from './art'
import { box, onGradient, picture, text } from './shapes'

const GREEN = '#1f9d63'

const badge =
  (name: string, background = '#e8f6ef') =>
  () =>
    picture(128, 128, `<circle cx="64" cy="64" r="62" fill="${background}"/>`, art(name, 26, 26, 76))

const BOLT = 'M62 14 30 68h22l-8 46 40-62H60Z'
const bolt = () =>
  picture(112, 128, `<circle cx="56" cy="64" r="52" fill="${GREEN}"/><path d="${BOLT}" fill="#fff"/>`)

/** A cabinet with its slots, some of them green. */
const cabinet = () =>
  picture(
    360,
    440,
    '<ellipse cx="180" cy="418" rx="130" ry="14" opacity=".12"/>',
    box(60, 20, 240, 390, '#2b3440', 28),
    box(84, 44, 192, 96, '#e8f6ef', 14),
    `<path transform="translate(142 46) scale(.72)" d="${BOLT}" fill="${GREEN}"/>`,
    ...Array.from({ length: 8 }, (_, index) => {
      const x = 84 + (index % 2) * 100
      const y = 160 + Math.floor(index / 2) * 58
      return (
        box(x, y, 92, 46, '#414c5a', 10) + box(x + 68, y + 18, 12, 10, index % 3 ? '#6ee7b0' : '#f0a06c', 5)
      )
    }),
  )

const bank = (mark: string) => () =>
  picture(
    160,
    160,
    box(44, 14, 72, 132, '#e8f6ef', 18),
    `<rect x="44" y="14" width="72" height="132" rx="18" fill="none" stroke="${GREEN}" stroke-width="6"/>`,
    `<path transform="translate(43 38) scale(.62)" d="${BOLT}" fill="${GREEN}"/>`,
    mark,
  )

const plug = (shape: string) => () =>
  picture(
    128,
    128,
    box(40, 56, 48, 62, '#f5f5f7', 10),
    `<rect x="40" y="56" width="48" height="62" rx="10" fill="none" stroke="#8a8a94" stroke-width="4"/>`,
    shape,
  )

const ADVERTS: Record<string, [string, string, string, ...string[]]> = {
  free: ['金卡会员 30 分钟免费', '先领券，再充电', 'ticket', '#12503a', '#2f9a6c', '#a9dcb8'],
  points: ['每日签到得积分', '积分可抵租借费用', 'coin', '#7a4a12', '#d99a3a', '#f6dca0'],
  score: ['550 分免押金', '微信支付分授权，扫码即借', 'high-voltage', '#0f6b3c', '#1aad19', '#b7e6b0'],
}
function advert(name: string) {
  const found = ADVERTS[name]
  if (!found) return undefined
  const [title, line, icon, ...background] = found
  return onGradient(
    702,
    196,
    background,
    0,
    art(icon, 530, 24, 148, -8),
    text(title, 36, 88, { size: 38, colour: '#fff', bold: true }),
    text(line, 36, 136, { size: 25, colour: '#ffffffdd' }),
  )
}

export default {
  'live/power-bank/home/lightning': bolt,
  'live/power-bank/cabinet': cabinet,
  'live/power-bank/scan/charge': cabinet,
  'live/power-bank/unpaid': bank(''),
  'live/power-bank/keep': bank(''),
  'live/power-bank/return': () =>
    picture(
      160,
      160,
      box(14, 74, 132, 66, '#2b3440', 14),
      ...[0, 1, 2].map((index) => box(26 + index * 38, 92, 32, 30, index === 1 ? '#6ee7b0' : '#414c5a', 6)),
      `<path d="M80 14v46m0 0-18-18m18 18 18-18" fill="none" stroke="${GREEN}" stroke-width="10" stroke-linecap="round" stroke-linejoin="round"/>`,
    ),
  'live/power-bank/marker': () =>
    picture(
      60,
      60,
      '<path d="M30 58C14 38 8 32 8 22a22 22 0 0 1 44 0c0 10-6 16-22 36Z" fill="#e53c43"/><circle cx="30" cy="22" r="13" fill="#fff"/>',
      `<path transform="translate(19 10) scale(.19)" d="${BOLT}" fill="#e53c43"/>`,
    ),
  'live/power-bank/score': () =>
    picture(
      64,
      64,
      '<circle cx="32" cy="32" r="30" fill="#157a4b"/>',
      '<path d="m19 33 9 9 18-19" fill="none" stroke="#fff" stroke-width="6" stroke-linecap="round" stroke-linejoin="round"/>',
    ),
  'live/power-bank/type-c': plug('<rect x="50" y="30" width="28" height="28" rx="12" fill="#8a8a94"/>'),
  'live/power-bank/lightning-plug': plug(
    '<rect x="55" y="26" width="18" height="32" rx="5" fill="#8a8a94"/>',
  ),
  'live/power-bank/integral': badge('coin', '#fef6dc'),
  'live/power-bank/coupon': badge('ticket', '#fdeeee'),
  'live/power-bank/redpacket': badge('red-envelope', '#fdeeee'),
  'live/power-bank/charge': badge('credit-card'),
  'live/power-bank/vip': badge('crown', '#fef6dc'),
  'live/power-bank/adverts/*': advert,
} satisfies Pictures
