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
import { box, moving, picture } from './shapes'

/** What the coupon is worth at each stage, in yuan. */
export const INFLATION_AMOUNTS = [10, 20, 35, 58, 88]

const sectionTitle = (words: string) =>
  picture(
    400,
    60,
    art('sparkles', 50, 12, 36),
    art('sparkles', 314, 12, 36),
    heading(words, 200, 44, 36, '#c8232c'),
  )

/** "3" is the ladder at its third stage, "3-taken" the same once the coupon is taken. */
function stages(name: string) {
  const current = parseInt(name) - 1
  const steps = INFLATION_AMOUNTS.map((amount, index) => {
    const [x, height] = [84 + index * 133, 84 + index * 16]
    const isCurrent = index === current
    const label = isCurrent ? (name.endsWith('taken') ? '已领取' : '当前') : `第${index + 1}级`
    return [
      shaded(
        x - 58,
        160 - height,
        116,
        height,
        isCurrent ? REDS : index < current ? ['#f3f3f5', '#e9e9ee'] : [CREAM, '#ffe6c2'],
        16,
      ),
      heading(`¥${amount}`, x, 174 - height / 2, 38, isCurrent ? '#fff' : index < current ? '#b5b5be' : RED),
      disc(x, 178, 8, index <= current ? RED : '#f6cfcf'),
      line(label, x, 212, 21, isCurrent ? RED : '#9b9ba5'),
    ].join('')
  })
  return picture(700, 220, box(84, 175, 532, 6, '#fdeeee'), box(84, 175, current * 133, 6, RED), ...steps)
}

export default {
  'campaign/inflation-head': () =>
    picture(
      750,
      570,
      shaded(0, 0, 750, 570, ['#d92b35', '#ff7a55', '#f5f5f7']),
      rays(375, 360, 360),
      confetti(750, 460, 30),
      heading('新年券膨胀', 345, 128, 80),
      line('做任务，10 元券最高胀到 88 元', 345, 186, 30),
      art('balloon', 130, 240, 170, -16),
      art('balloon', 470, 250, 140, 18),
      art('admission-tickets', 255, 226, 240, -10),
    ),
  'campaign/stages/*': stages,
  'swell/hbbsq': () => sectionTitle('红包变身器'),
  'swell/rwlb': () => sectionTitle('任务列表'),
  'swell/yqjl': () => sectionTitle('邀请记录'),
  'swell/ljpz': () => pill(316, 88, '', REDS),
  'swell/yjlq': () => pill(316, 88, '', ['#ffb347', '#f27a1a']),
  'swell/jinzhi': () => pill(316, 88, '', ['#b5b5be', '#9b9ba5']),
  'swell/dian': () => picture(72, 16, ...[8, 36, 64].map((x) => disc(x, 8, 7, '#fff'))),
  'swell/sz': () => icon('backhand-index-pointing-up'),
  'swell/djs': () => picture(52, 52, stroke('M10 28l11 11 21-24', '#9b9ba5', 6)),
  'swell/zlcg': () =>
    picture(
      120,
      120,
      stroke('M60 6a54 54 0 1 0 .1 0', RED, 4),
      `<g transform="rotate(-16 60 60)">${heading('助力成功', 60, 68, 23, RED)}</g>`,
    ),
  'swell/effect': () =>
    picture(
      750,
      1500,
      rays(375, 750, 375),
      confetti(750, 1500, 60),
      moving(
        'scale(1.5)',
        1.2,
        `<g transform="translate(375 750) scale(.8)">`,
        art('balloon', -200, -270, 400),
        art('admission-tickets', -85, 70, 170, -12),
        '</g>',
      ),
    ),
  'swell/qsybg': () =>
    picture(
      750,
      1030,
      rays(375, 520, 375),
      confetti(750, 900, 30),
      heading('膨胀成功', 375, 220, 84, GOLD),
      box(105, 480, 540, 420, '#b81d27', 36),
      box(150, 300, 450, 460, CREAM, 28),
      '<path d="M105 640q270 130 540 0v290q0 40-40 40H145q-40 0-40-40Z" fill="#ee4540"/>',
      art('coin', 320, 660, 110),
      heading('优惠券升级啦', 375, 870, 44, GOLD),
    ),
  'paradise/task/navbg': () => picture(750, 90, box(0, 0, 750, 90, RED)),
  'swell/browse/headbg': () =>
    picture(750, 260, shaded(0, 0, 750, 260, [RED, '#ff7a55']), confetti(750, 260)),
  'swell/browse/llspbg': () =>
    picture(
      640,
      200,
      shaded(0, 0, 640, 200, [CREAM, '#ffe6c2'], 24),
      art('balloon', 8, 50, 100, -12),
      art('admission-tickets', 540, 64, 84, 12),
    ),
} satisfies Pictures
