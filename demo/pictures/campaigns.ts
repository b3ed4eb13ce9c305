import { art } from './art'
import {
  confetti,
  CREAM,
  disc,
  GOLD,
  heading,
  icon,
  line,
  pill,
  rays,
  RED,
  REDS,
  shaded,
  stroke,
} from './festive'
import type { Pictures } from './index'
import { lookOf } from './looks'
import { box, picture, qrCode, text } from './shapes'

const prizeBackground = (title: string, colour: string) =>
  picture(
    702,
    310,
    box(0, 0, 702, 310, '#fff', 24),
    art('trophy', 230, 20, 48),
    heading(title, 376, 58, 34, colour),
  )

const plainCard = () => picture(702, 600, box(0, 0, 702, 600, '#fff', 24))

const gameBackground = (colours: string[], title: string, words: string, drawing: string) =>
  picture(
    750,
    1400,
    shaded(0, 0, 750, 1400, [...colours, '#f5f5f7']),
    rays(590, 280, 260, '#ffffff'),
    confetti(750, 420),
    text(title, 48, 268, { size: 84, colour: '#fff', bold: true }),
    text(words, 52, 326, { size: 30, colour: GOLD }),
    art(drawing, 500, 186, 180, 8),
  )

/** "beauty-1": a host of the beauty shop with its second drawing. */
function roomCover(name: string) {
  const [shop, turn] = name.split('-')
  const look = lookOf(shop)
  const host = ['woman', 'man', 'woman-curly-hair'][(Number(turn) + shop.length) % 3]
  return (
    look &&
    picture(
      360,
      560,
      shaded(0, 0, 360, 560, look.colours),
      disc(180, 290, 150, '#fff', 0.16),
      art(host, 40, 150, 220),
      art(look.art[Number(turn)], 200, 280, 140, 8),
    )
  )
}

function calendarDay(name: string) {
  const [month, day] = name.split('-')
  return picture(
    192,
    192,
    box(0, 0, 192, 192, '#fdeeee', 36),
    line(`${month}月`, 96, 62, 42, RED),
    heading(day, 96, 156, 88, '#1c1c1f'),
  )
}

const bars = () =>
  picture(48, 48, box(6, 20, 8, 22, '#fff', 4), box(20, 6, 8, 36, '#fff', 4), box(34, 14, 8, 28, '#fff', 4))
const play = (colour: string) => picture(48, 48, `<path d="M14 8l26 16-26 16Z" fill="${colour}"/>`)

export default {
  'campaign/prize/*': (name) => picture(300, 300, box(0, 0, 300, 300, '#fbf1e6'), art(name, 50, 50, 200)),
  'campaign/nine': () =>
    picture(750, 1150, art('wrapped-gift', 545, 850, 150), heading('好物不断', 620, 1060, 32, RED)),

  'campaign/gift/head': () => picture(702, 80, shaded(0, 0, 702, 80, REDS)),
  'campaign/gift/ticket': () => picture(200, 160, shaded(0, 0, 200, 160, [CREAM, '#ffe6c2'], 16)),
  'campaign/gift/taken': () =>
    picture(
      200,
      160,
      '<rect width="200" height="160" rx="16" fill="#f5f5f7" opacity=".7"/>',
      '<path d="M136 0h28l36 36v28Z" fill="#73737e"/>',
      `<g transform="rotate(45 175 25)">${line('已领取', 175, 31, 17, '#fff')}</g>`,
    ),
  'campaign/gift/next': () => picture(48, 48, stroke('M16 8l16 16-16 16', '#f3b3ab', 7)),
  'campaign/gift/mark': () => picture(64, 64, disc(32, 32, 30, RED), disc(32, 32, 20, '#fff')),
  'campaign/gift/marked': () =>
    picture(64, 64, disc(32, 32, 30, RED), stroke('M18 33l10 10 18-20', '#fff', 7)),

  'campaign/pitch': () =>
    gameBackground(['#12452f', '#2f9a5f', '#8fd0a0'], '足球竞猜', '猜中比赛，赢决赛门票', 'soccer-ball'),
  'campaign/podium': () =>
    gameBackground(
      ['#a5161f', '#e8553f', '#ffc58a'],
      '金牌竞猜',
      '每天猜金牌，天天赢好礼',
      '1st-place-medal',
    ),
  'live/bgImageTop': () => prizeBackground('猜中赢好礼', '#157a4b'),
  'live/gold-medal-rize': () => prizeBackground('猜中赢好礼', '#c8232c'),
  'live/bgImageBottom': plainCard,
  'live/gold-medal': plainCard,

  'campaign/red-pack': () =>
    picture(702, 240, shaded(0, 0, 702, 240, [CREAM, '#ffe0c2'], 24), art('red-envelope', 10, 40, 160, -10)),
  'campaign/day/*': calendarDay,
  'campaign/live-code': () =>
    picture(
      710,
      232,
      shaded(0, 0, 710, 232, ['#2c2a3f', '#5b4b8a'], 24),
      text('关注青禾百货直播间', 40, 104, { size: 40, colour: '#fff', bold: true }),
      text('长按保存图片，开播不错过', 40, 158, { size: 26, colour: GOLD }),
      box(494, 26, 180, 180, '#fff', 12),
      qrCode('https://live.qinghe.example/', 509, 41, 150),
    ),
  'campaign/room/*': roomCover,
  '1/material/e6ce5cc2-5230-4989-bf20-ab306925b5f0': () => pill(320, 80, '', REDS),
  '1/material/99307817-c125-43a2-af9f-85613227dd8e': bars,
  '1/material/1ba0fa9e-2b1c-4a72-9023-86ef9c90898e': () => icon('alarm-clock'),
  '1/material/f7f866b8-4393-48e3-8649-601518c7371c': () => play('#fff'),
  'live/waterfall/zhibozhong-shutiao': bars,
  'live/waterfall/play': () => play(RED),
  'live/waterfall/play-white': () => play('#fff'),
  'live/waterfall/zan': () => icon('red-heart'),
  'live/waterfall/rat': () => icon('light-bulb'),
  'live/waterfall/class-default': () => icon('shopping-bags'),

  'campaign/welcome-back': () =>
    picture(
      700,
      190,
      confetti(700, 190, 16),
      art('wrapped-gift', 10, 50, 110, -10),
      art('party-popper', 580, 50, 110),
      heading('好久不见', 350, 96, 80),
      line('这些礼物，一直为你留着', 350, 156, 30),
    ),
} satisfies Pictures

export const bucket = {
  'upload/2023/logo (1)': () => picture(300, 60, heading('青禾百货', 150, 42, 32, GOLD)),
  'upload/2023/圆角矩形 12 (1)': () =>
    picture(702, 420, shaded(0, 0, 702, 420, ['#fbe9c8', '#fff8ec']), art('coin', 610, 14, 64)),
  'upload/2023/查看更多兑换商品': () => pill(400, 72, '查看更多兑换商品'),
} satisfies Pictures
