import { art } from './art'
import type { Pictures } from './index'
import { onGradient, picture, text } from './shapes'

const icon = (name: string) => () => picture(200, 200, art(name, 10, 10, 180))

export default {
  'gift/secure': icon('locked-with-key'),
  'live/shopping-cart': icon('shopping-cart'),
  'live/bonus-points': icon('coin'),
  'coupon/give-coupon': () => onGradient(300, 160, ['#f0705a', '#dd2a33'], 20),
  '1/material/cd7b3e12-c17b-4645-89bd-50d0d4860af2': () =>
    picture(
      200,
      200,
      '<circle cx="100" cy="100" r="98" fill="#e8f6ef"/><circle cx="100" cy="100" r="72" fill="#1f9d63"/>',
      '<path d="m68 102 22 22 44-46" fill="none" stroke="#fff" stroke-width="13" stroke-linecap="round" stroke-linejoin="round"/>',
    ),

  'pay-result/advert': () =>
    onGradient(
      750,
      200,
      ['#5b2c39', '#b5696a'],
      0,
      text('新年礼遇 还在继续', 48, 92, { size: 44, colour: '#fff', bold: true }),
      text('会员满 599 减 120', 48, 146, { size: 28, colour: '#f7e2b8' }),
      art('wrapped-gift', 550, 25, 150),
    ),
  'pay-result/rules': () =>
    onGradient(
      560,
      88,
      ['#f9e2a2', '#f6c453'],
      44,
      text('查看活动规则', 280, 56, { size: 32, colour: '#8a4b00', bold: true, anchor: 'middle' }),
    ),

  'newPeople/indexone/bg': () => onGradient(600, 800, ['#f0705a', '#c8232c'], 0),
  'newPeople/indexone/tou': () =>
    picture(
      600,
      200,
      art('party-popper', 110, 70, 110, -10),
      art('wrapped-gift', 215, 20, 170),
      art('sparkles', 390, 70, 100),
    ),
  'newPeople/indexone/kuai': () => onGradient(200, 220, ['#fffaf0', '#fdeccb'], 20),
  'newPeople/indextwo/bg2': () => onGradient(600, 800, ['#b5696a', '#5b2c39'], 0),
  'newPeople/indextwo/tiao': () => onGradient(540, 120, ['#fffaf0', '#fdeccb'], 16),
  'newPeople/indextwo/jifen': icon('coin'),
} satisfies Pictures
