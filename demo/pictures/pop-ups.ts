import { art } from './art'
import {
  closedPacket,
  confetti,
  CREAM,
  disc,
  GOLD,
  GOLDS,
  heading,
  line,
  openedPacket,
  pill,
  rays,
  RED,
  REDS,
  shaded,
  stroke,
} from './festive'
import type { Pictures } from './index'
import { box, moving, picture } from './shapes'

const floating = (name: string) =>
  picture(132, 132, disc(66, 68, 63, '#1c1c1f', 0.1), disc(66, 65, 60, '#fff'), art(name, 28, 27, 76))

const poster = (title: string, words: string, drawing: string, action: string) =>
  picture(
    600,
    800,
    shaded(0, 0, 600, 800, REDS, 40),
    rays(300, 440, 290),
    confetti(600, 640),
    heading(title, 300, 140, 72),
    line(words, 300, 204, 32),
    art(drawing, 150, 280, 300),
    shaded(130, 640, 340, 92, GOLDS, 46),
    heading(action, 300, 700, 36, '#a5161f'),
  )

/** A red panel with a heading in its top 200 points. */
const panel = (width: number, height: number, title: string, words: string, drawing: string) =>
  picture(
    width,
    height,
    shaded(8, 30, width - 16, height - 30, REDS, 40),
    confetti(width, 190, 14),
    art(drawing, width - 160, 0, 140, 12),
    heading(title, width / 2, 122, 60),
    line(words, width / 2, 170, 28),
  )

const scaled = (drawing: string, x: number, y: number, scale: number, turn = 0) =>
  `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${scale})">${drawing}</g>`

export default {
  '1/material/c6a0de8e-7360-4fb2-837e-b48dbd0787eb': () =>
    picture(90, 90, stroke('M45 3a42 42 0 1 0 .1 0M31 31l28 28M59 31L31 59', '#fff', 4)),
  'campaign/floating/*': floating,
  'live/home/message': () => floating('bell'),
  'campaign/advert': () => poster('限时特卖', '整点开抢，低至五折', 'alarm-clock', '马上去抢'),
  'distribution/distribution-dialog-content': () =>
    poster('分享赚佣金', '好物分享给朋友，成交有佣金', 'money-bag', '进入分销中心'),

  'live/birthday-dialog/birthday_top': () =>
    picture(
      620,
      420,
      shaded(0, 110, 620, 400, ['#ffd9d2', CREAM, CREAM], 40),
      confetti(620, 330),
      art('balloon', 50, 70, 150, -14),
      art('party-popper', 440, 140, 130),
      art('birthday-cake', 160, 10, 300),
    ),
  'live/birthday-dialog/birthday_bottom': () => picture(620, 260, box(0, -60, 620, 320, CREAM, 40)),
  'live/couponnum/couponnum-dialog': () =>
    picture(
      600,
      760,
      shaded(0, 100, 600, 660, ['#f7dfb2', '#fffaf0', '#fbeed3'], 40),
      confetti(600, 210, 14),
      art('admission-tickets', 195, 0, 210, -10),
    ),
  'live/customer-dialog/bg': () => panel(720, 720, '新客专享价', '第一单，我们请你尝鲜', 'wrapped-gift'),
  'live/customer-dialog/go': () => pill(500, 100, '查看更多新客好物'),
  'live/seckill/dia-bg': () => panel(620, 900, '限时秒杀', '本场正在疯抢', 'alarm-clock'),
  'live/seckill/go': () => pill(500, 100, '马上去抢'),

  'live/home/red-packet-pop': () =>
    picture(
      736,
      1056,
      rays(368, 560, 368),
      confetti(736, 860, 34),
      art('red-paper-lantern', 20, 20, 130, -8),
      art('red-paper-lantern', 586, 20, 130, 8),
      heading('红包雨', 368, 166, 128, '#b81d27'),
      heading('红包雨', 368, 158, 128, GOLD),
      box(168, 216, 400, 72, CREAM, 36),
      heading('今日还可以玩', 316, 264, 32, '#7f5d3d'),
      heading('次', 524, 264, 32, '#7f5d3d'),
    ),
  'live/home/red-packet': () =>
    picture(
      504,
      433,
      moving(
        'translateY(-16px)',
        1.2,
        scaled(closedPacket(), 10, 150, 1.3, -18),
        scaled(closedPacket(), 326, 96, 1.3, 18),
        scaled(closedPacket(), 109, 14, 2.1),
      ),
    ),
  'live/home/goods': () =>
    picture(
      736,
      339,
      art('wrapped-gift', 60, 120, 180, -10),
      art('coin', 230, 210, 100),
      art('coin', 400, 220, 90),
      art('admission-tickets', 300, 190, 130, -14),
      art('shopping-bags', 500, 120, 180, 8),
    ),
  'live/home/btn': () =>
    picture(
      521,
      233,
      box(30, 66, 461, 124, '#c9761a', 62),
      shaded(30, 54, 461, 124, GOLDS, 62),
      heading('立即开抢', 260, 134, 52, '#a5161f'),
    ),
  'live/home/Backlight': () => picture(623, 623, rays(311, 311, 311), disc(311, 311, 190, RED, 0.85)),
  'live/home/red-packet-top': () =>
    picture(
      750,
      170,
      confetti(750, 150, 16),
      art('firecracker', 110, 36, 100),
      art('firecracker', 540, 36, 100),
      heading('快点红包', 375, 116, 72, GOLD),
    ),
  'paradise/redpackage/red-packet': () => picture(272, 360, scaled(closedPacket(), 0, 0, 2)),
  'paradise/redpackage/oprn-redpacket': () => picture(272, 360, scaled(openedPacket(), 0, 0, 2)),
  'live/home/result-top': () =>
    picture(
      670,
      260,
      shaded(0, 60, 670, 260, REDS, 36),
      confetti(670, 240, 16),
      art('money-bag', 20, 10, 190, -8),
      heading('红包雨战绩', 380, 150, 56, GOLD),
      box(488, 184, 166, 52, CREAM, 26),
      line('我的奖品 ›', 571, 219, 26, RED),
    ),
  'live/home/so sad@2x': () => picture(200, 200, art('pensive-face', 20, 20, 160)),
  'live/home/continue': () => pill(310, 100, '再抽一次', REDS, '#fff'),
  'live/home/order': () => pill(310, 100, '去下单'),
  'live/home/orderx': () => pill(520, 100, '去下单'),
} satisfies Pictures
