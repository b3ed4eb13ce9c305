import { art } from './art'
import type { Pictures } from './index'
import { box, gradient, picture, text } from './shapes'

const icon = (name: string) => () => picture(200, 200, art(name, 10, 10, 180))

const ground = (width: number, height: number, round: number, colours: string[], ...parts: string[]) =>
  picture(
    width,
    height,
    gradient('ground', ...colours),
    box(0, 0, width, height, 'url(#ground)', round),
    ...parts,
  )

export default {
  'gift/secure': icon('locked-with-key'),
  'live/shopping-cart': icon('shopping-cart'),
  'live/bonus-points': icon('coin'),
  'coupon/give-coupon': () => ground(300, 160, 20, ['#f0705a', '#e53c43']),
  '1/material/cd7b3e12-c17b-4645-89bd-50d0d4860af2': () =>
    picture(
      200,
      200,
      '<circle cx="100" cy="100" r="98" fill="#e8f6ef"/><circle cx="100" cy="100" r="72" fill="#1f9d63"/>',
      '<path d="m68 102 22 22 44-46" fill="none" stroke="#fff" stroke-width="13" stroke-linecap="round" stroke-linejoin="round"/>',
    ),

  'pay-result/advert': () =>
    ground(
      750,
      200,
      0,
      ['#5b2c39', '#b5696a'],
      text('新年礼遇 还在继续', 48, 92, { size: 44, colour: '#fff', bold: true }),
      text('会员满 599 减 120', 48, 146, { size: 28, colour: '#f7e2b8' }),
      art('wrapped-gift', 550, 25, 150),
    ),
  'pay-result/rules': () =>
    ground(
      560,
      88,
      44,
      ['#f9e2a2', '#f6c453'],
      text('查看活动规则', 280, 56, { size: 32, colour: '#8a4b00', bold: true, anchor: 'middle' }),
    ),

  'newPeople/indexone/bg': () => ground(600, 800, 0, ['#f0705a', '#c8232c']),
  'newPeople/indexone/tou': () =>
    picture(
      600,
      200,
      art('party-popper', 110, 70, 110, -10),
      art('wrapped-gift', 215, 20, 170),
      art('sparkles', 390, 70, 100),
    ),
  'newPeople/indexone/kuai': () => ground(200, 220, 20, ['#fffaf0', '#fdeccb']),
  'newPeople/indextwo/bg2': () => ground(600, 800, 0, ['#b5696a', '#5b2c39']),
  'newPeople/indextwo/tiao': () => ground(540, 120, 16, ['#fffaf0', '#fdeccb']),
  'newPeople/indextwo/jifen': icon('coin'),
} satisfies Pictures
