import { art } from './art'
import { disc, heading, icon, line, shaded, stroke } from './festive'
import type { Pictures } from './index'
import { candy, logo, paperRain, sprout } from './play'
import { box, moving, picture } from './shapes'

/* The dialect quiz: a snowy evening in the north-east, with corn, a heated room and a fur hat. */

const INK = '#0b5f66'
const YELLOW = ['#fff29a', '#ffe100', '#ffc400']

const flakes = (width: number, height: number, count: number) =>
  Array.from({ length: count }, (_, index) =>
    disc(
      ((index * 0.618 + 0.2) % 1) * width,
      ((index * 0.377 + 0.1) % 1) * height,
      3 + (index % 4) * 1.6,
      '#fff',
      0.35 + (index % 3) * 0.2,
    ),
  ).join('')

const village = (lights: boolean) =>
  picture(
    780,
    1688,
    shaded(0, 0, 780, 1688, ['#075e6b', '#12a0a0', '#7fd8c8', '#e9fbf4']),
    flakes(780, 1300, 90),
    '<path fill="#d3f3ea" d="M0 1250q190-150 400-50t380-60v560H0z"/>',
    ...(lights
      ? [
          art('house-with-garden', 60, 1010, 230),
          art('evergreen-tree', 580, 980, 200),
          art('evergreen-tree', 500, 1060, 130),
          art('snowman', 330, 1120, 150),
        ]
      : []),
    '<path fill="#fff" d="M0 1390q230-120 430-30t350-50v380H0z"/>',
  )

const frame = (width: number, height: number, title = '') =>
  picture(
    width,
    height,
    box(0, 12, width, height - 12, '#0a6a70', 48),
    shaded(0, 0, width, height - 12, YELLOW, 48),
    box(14, 14, width - 28, height - 40, '#f4fffb', 38),
    title && heading(title, width / 2, 70, 36, INK),
  )

const status = (words: string, more: string, drawing: string) =>
  picture(
    600,
    700,
    shaded(20, 120, 560, 560, ['#ffffff', '#e4faf3'], 56),
    art(drawing, 190, 40, 220),
    sprout(210, 270, 180, 212),
    heading(words, 300, 560, 46, INK),
    line(more, 300, 616, 28, '#3f7f83'),
  )

const face = (mood: string) => picture(300, 300, sprout(40, 20, 230, 272), art(mood, 196, 6, 96))

const letter = (name: string) =>
  picture(60, 60, disc(30, 30, 30, INK), heading(name.toUpperCase(), 30, 43, 36, '#ffe100'))

/** The bars of a voice. */
const voice = (bars: string) =>
  picture(360, 72, box(0, 0, 360, 72, '#d6f5ec', 36), art('speaker-high-volume', 16, 14, 44), bars)
const bars = (heights: number[], colour: string) =>
  heights.map((height, index) => box(78 + index * 17, 36 - height / 2, 8, height, colour, 4)).join('')
const BARS = [14, 26, 40, 22, 50, 34, 18, 44, 28, 52, 24, 38, 16, 30, 20]

const tick = stroke('M11 25l9 9 18-19', '#fff', 7)
const cross = stroke('M14 14l20 20M34 14L14 34', '#fff', 7)

export default {
  'live/dbh/dbh-main-bg': () => village(true),
  'live/dbh/quiz_bg': () => village(false),
  'live/dbh/audio-game-bg': () => village(true),
  'live/dbh/share': () =>
    picture(
      500,
      400,
      shaded(0, 0, 500, 400, ['#075e6b', '#12a0a0']),
      flakes(500, 400, 40),
      logo('听声答题', 500, 150, 84, INK),
      sprout(180, 190, 160, 190),
    ),
  'live/dbh/sprout': () => picture(200, 200, moving('translateY(12px)', 1.4, sprout(22, 0, 156, 184))),
  'live/dbh/listening': () =>
    picture(
      640,
      300,
      logo('听声答题', 640, 130, 116, INK),
      shaded(150, 196, 340, 64, YELLOW, 32),
      heading('东北话小课堂', 320, 241, 36, INK),
    ),
  'live/dbh/pencil': () =>
    picture(
      420,
      420,
      disc(210, 210, 190, '#fff', 0.22),
      art('headphone', 70, 40, 280),
      moving('rotate(6deg)', 1, art('pencil', 230, 220, 150)),
    ),
  'live/dbh/start-btn': () => picture(440, 128, moving('scale(0.95)', 0.9, candy(440, 128, '开始答题'))),
  'live/dbh/prize_my_entry': () =>
    picture(
      300,
      84,
      box(0, 0, 300, 84, '#0b5f66', 42),
      art('wrapped-gift', 40, 16, 50),
      heading('我的奖品', 182, 55, 34),
    ),
  'live/dbh/dbh-cosle': () =>
    picture(64, 64, disc(32, 32, 30, '#0b5f66', 0.7), stroke('M22 22l20 20M42 22L22 42', '#fff', 5)),
  'live/dbh/option_list_border': () => frame(690, 860),
  'live/dbh/prize_list_border': () => frame(690, 930),
  'live/dbh/prize_list_bg': () => frame(690, 780),
  'live/dbh/border_continue_quiz': () => frame(620, 460),
  'live/dbh/play_btn_icon': () => icon('counterclockwise-arrows-button', 44),
  'live/dbh/pay-icon': () => voice(moving('scaleY(0.5)', 0.4, bars(BARS, '#0b8f8f'))),
  'live/dbh/pay-icon-stop': () =>
    voice(
      bars(
        BARS.map(() => 10),
        '#8fcdc4',
      ),
    ),
  'live/dbh/quiz-item-border': () =>
    picture(
      594,
      104,
      '<rect x="3" y="3" width="588" height="98" rx="49" fill="none" stroke="#0b5f66" stroke-width="5"/>',
    ),
  'live/dbh/option-a': () => letter('a'),
  'live/dbh/option-b': () => letter('b'),
  'live/dbh/option-c': () => letter('c'),
  'live/dbh/quiz_character_waiting': () => face('ear'),
  'live/dbh/quiz_character_correct': () => face('party-popper'),
  'live/dbh/quiz_character_wrong': () => face('sweat-droplets'),
  'live/dbh/icon_correct': () => picture(48, 48, disc(24, 24, 23, '#fff', 0.3), tick),
  'live/dbh/icon_wrong': () => picture(48, 48, disc(24, 24, 23, '#fff', 0.3), cross),
  'live/dbh/continue-quiz': () => picture(360, 104, candy(360, 104, '继续答题')),

  'live/dbh/activity_no_current': () => status('暂无活动', '过几天再来看看吧', 'snowflake'),
  'live/dbh/activity_not_started': () => status('活动尚未开始', '好戏马上就来', 'hourglass-not-done'),
  'live/dbh/activity_today_ended': () => status('今日活动已结束', '明天再来一把', 'crescent-moon'),
  'live/dbh/activity_ended': () => status('活动已结束', '感谢您的参与', 'bell'),
  'live/dbh/activity_times_exhausted': () => status('游戏次数用完啦', '明天再来一把', 'alarm-clock'),

  'live/dbh/quiz_total_num': () =>
    picture(
      560,
      300,
      paperRain(560, 260, 26),
      art('sheaf-of-rice', 20, 80, 170),
      `<g transform="translate(560 0) scale(-1 1)">${art('sheaf-of-rice', 20, 80, 170)}</g>`,
      disc(280, 176, 112, '#fff'),
      heading('答对题数', 280, 52, 40),
    ),
  'live/dbh/prize_regret_tip': () =>
    picture(560, 300, art('pensive-face', 200, 10, 160), heading('一题没对，再来一把', 280, 240, 44)),
  'live/dbh/restul_title': () => picture(220, 64, heading('获得奖品', 110, 46, 44, INK)),
  'live/dbh/prize_my': () => picture(200, 64, box(0, 0, 200, 64, INK, 32), heading('我的奖品', 100, 43, 30)),
  'live/dbh/go-lottery-gray': () =>
    picture(160, 68, box(0, 0, 160, 68, '#6c6c76', 34), heading('已抽奖', 80, 45, 28)),
  'live/dbh/btn_go_use': () => picture(160, 68, candy(160, 68, '去使用')),
  'live/dbh/prize_no_icon': () =>
    picture(
      300,
      300,
      art('open-mailbox-with-lowered-flag', 60, 20, 180),
      line('没有获得奖品', 150, 250, 30, INK),
    ),
  'live/dbh/prize_exhausted_icon': () =>
    picture(300, 300, art('wrapped-gift', 60, 20, 180), line('奖品已经发完了', 150, 250, 30, INK)),
  'live/dbh/btn_continue': () =>
    picture(300, 100, shaded(0, 0, 300, 100, YELLOW, 50), heading('继续答题', 98, 62, 32, INK)),
  'live/dbh/btn_share': () => picture(300, 100, shaded(0, 0, 300, 100, ['#c9f5e6', '#8fe3c9'], 50)),
} satisfies Pictures
