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
  picture(
    112,
    112,
    `<circle cx="56" cy="56" r="52" fill="${GREEN}"/><path transform="translate(0 -8)" d="${BOLT}" fill="#fff"/>`,
  )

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

const bank = () =>
  picture(
    160,
    160,
    box(44, 14, 72, 132, '#e8f6ef', 18),
    `<rect x="44" y="14" width="72" height="132" rx="18" fill="none" stroke="${GREEN}" stroke-width="6"/>`,
    `<path transform="translate(43 38) scale(.62)" d="${BOLT}" fill="${GREEN}"/>`,
  )

/** The background of a dialog. Its middle stays white, for the words. */
const pop = () =>
  picture(
    580,
    480,
    box(0, 0, 580, 480, '#fff'),
    '<path fill="#e3f5ee" d="M0 0h580v110q-290 70-580 0z"/>',
    `<path transform="translate(24 8) scale(.6) rotate(12)" d="${BOLT}" fill="#bfe6d2"/>`,
    `<path transform="translate(490 8) scale(.6)" d="${BOLT}" fill="#bfe6d2"/>`,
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
  'power-bank/cabinet': cabinet,
  'live/power-bank/scan/charge': cabinet,
  'live/power-bank/unpaid': bank,
  'live/power-bank/pop': pop,
  'live/power-bank/integral': badge('coin', '#fef6dc'),
  'live/power-bank/coupon': badge('ticket', '#fdeeee'),
  'live/power-bank/redpacket': badge('red-envelope', '#fdeeee'),
  'live/power-bank/charge': badge('credit-card'),
  'live/power-bank/vip': badge('crown', '#fef6dc'),
  'power-bank/adverts/*': advert,
} satisfies Pictures
