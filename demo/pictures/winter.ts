import { art } from './art'
import { disc, heading, line, shaded, stroke } from './festive'
import type { Pictures } from './index'
import { logo } from './play'
import { box, picture } from './shapes'

/* The winter event, and the lists of guesses. */

const snow = (width: number, height: number, count: number) =>
  Array.from({ length: count }, (_, index) =>
    disc(((index * 0.618) % 1) * width, ((index * 0.37) % 1) * height, 3 + (index % 3) * 2, '#fff', 0.7),
  ).join('')

const round = (colours: string[]) => picture(96, 96, shaded(0, 0, 96, 96, colours, 48))

export default {
  'iceWorld/bg': () =>
    picture(
      750,
      400,
      shaded(0, 0, 750, 400, ['#4340f8', '#6f8dff']),
      snow(750, 400, 50),
      art('castle', 440, 90, 220),
      art('snowflake', 390, 40, 90),
      art('evergreen-tree', 620, 180, 130),
    ),
  'iceWorld/success-icon': () =>
    picture(
      200,
      200,
      disc(100, 100, 92, '#4340f8', 0.14),
      disc(100, 100, 72, '#4340f8'),
      stroke('M68 102l22 22 42-46', '#fff', 13),
    ),
  'iceWorld/prize-bg': () =>
    picture(
      750,
      1282,
      shaded(0, 0, 750, 1282, ['#2b81b9', '#6fb0d8', '#a5c0d7']),
      snow(750, 1100, 90),
      logo('星湖游园好礼', 750, 200, 90, '#14557f'),
      line('四份冬日礼物，等你来园里揭晓', 375, 280, 32, '#fff'),
      art('snowman', 300, 300, 130),
      box(33, 410, 684, 684, '#ffffff', 40),
      shaded(43, 420, 664, 664, ['#cfe6f7', '#8fbfe0'], 32),
    ),

  'live/competition/competition-topbg': () =>
    picture(750, 180, shaded(0, 0, 750, 180, ['#0f5b8f', '#1784b8'])),
  'live/competition/competition-banner': () =>
    picture(
      750,
      230,
      shaded(0, 0, 750, 230, ['#1784b8', '#2f9a5f']),
      art('soccer-ball', 560, 30, 170, 12),
      heading('猜中比赛，转盘抽好礼', 290, 130, 46),
    ),
  'live/competition/no-result': () => picture(96, 96, art('hourglass-not-done', 8, 8, 80)),
  'live/competition/win-result': () => picture(96, 96, art('trophy', 8, 8, 80)),
  'live/competition/lose-result': () => picture(96, 96, art('pensive-face', 8, 8, 80)),
  'live/competition/join-btn': () => round(['#ff6a60', '#d62d36']),
  'live/competition/select-btn': () => round(['#ffb347', '#e0700f']),
} satisfies Pictures
