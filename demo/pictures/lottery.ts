import { art } from './art'
import { CREAM, disc, GOLD, heading, icon, line, rays, RED, shaded, stroke } from './festive'
import type { Pictures } from './index'
import { candy, coin, logo, nightScene, paperRain, partyFront, partyScene, sprout } from './play'
import { box, moving, picture } from './shapes'

/** The wheel's frame with its lamps; the app draws the sectors over its middle. */
function dial() {
  const lamps = Array.from({ length: 24 }, (_, index) => {
    const turn = (index * Math.PI) / 12
    const [x, y] = [340 + 300 * Math.sin(turn), 340 - 300 * Math.cos(turn)]
    return disc(x, y, 15, '#ffe27a', 0.35) + disc(x, y, 9, index % 2 ? '#ffc02e' : '#fffbe6')
  })
  return picture(
    680,
    680,
    disc(340, 348, 330, '#7d0d1c', 0.45),
    shaded(12, 8, 656, 656, ['#fff3a8', '#ffcd45', '#f59a17'], 328),
    shaded(22, 18, 636, 636, ['#ff8f80', '#e53c43', '#b31824'], 318),
    disc(340, 340, 282, '#f6a92b'),
    ...lamps,
  )
}

const hub = () =>
  picture(
    212,
    212,
    disc(106, 126, 80, '#7d0d1c', 0.28),
    '<defs><linearGradient id="hub" x2="0" y2="1"><stop stop-color="#fff3a8"/><stop offset=".5" stop-color="#ffcd45"/><stop offset="1" stop-color="#f59a17"/></linearGradient></defs>',
    '<path transform="translate(106 118) scale(1.9)" fill="url(#hub)" d="M0-61q5 14 16 25a39.5 39.5 0 1 1-32 0Q-5-47 0-61z"/>',
    disc(106, 118, 61, RED),
    disc(106, 118, 48, '#fffaf0'),
    art('seedling', 74, 84, 64),
  )

const base = () =>
  picture(
    750,
    400,
    '<svg x="86" y="40" width="578" height="308" viewBox="0 0 300 160"><defs><linearGradient id="foot"><stop stop-color="#e2343c"/><stop offset=".3" stop-color="#ff7b6b"/><stop offset="1" stop-color="#b81a28"/></linearGradient><linearGradient id="rim" x2="0" y2="1"><stop stop-color="#fff3a8"/><stop offset=".5" stop-color="#ffcd45"/><stop offset="1" stop-color="#f59a17"/></linearGradient></defs><path fill="#7d0d1c" opacity=".4" d="M2 134q148 36 296 0v10q-148 34-296 0z"/><path fill="url(#foot)" d="M32 16q118 30 236 0l30 116q-148 34-296 0z"/><path fill="none" stroke="#ffd97a" stroke-width="4" d="M4 129q146 34 292 0"/><ellipse cx="150" cy="18" rx="120" ry="17" fill="#c9760a"/><ellipse cx="150" cy="14" rx="120" ry="17" fill="url(#rim)"/><ellipse cx="150" cy="12" rx="104" ry="11" fill="#e8871a" opacity=".55"/></svg>',
    sprout(8, 190, 170, 200),
    art('wrapped-gift', 600, 250, 134),
    coin(556, 336, 58, 58),
    coin(176, 350, 46, 46),
  )

/** The frame of the nine-grid with its cells, as a background of the whole lottery. */
function board() {
  const cells = Array.from({ length: 9 }, (_, index) => {
    const [x, y] = [79 + (index % 3) * 202, 287 + Math.floor(index / 3) * 200]
    return box(x, y + 8, 187, 185, '#f3c3a0', 28)
  })
  const lamps = Array.from({ length: 76 }, (_, index) => {
    const side = Math.floor(index / 19)
    const along = (index % 19) / 19
    const [left, top, width, height] = [50, 258, 650, 644]
    const [x, y] = [
      [left + along * width, top],
      [left + width, top + along * height],
      [left + width - along * width, top + height],
      [left, top + height - along * height],
    ][side]
    return disc(x, y, 6, index % 2 ? '#fff3c4' : '#ffc845')
  })
  return picture(
    750,
    1460,
    shaded(33, 241, 684, 678, ['#ffe27a', '#ffb938'], 56),
    shaded(41, 249, 668, 662, ['#ff6d62', '#c8232c'], 50),
    box(62, 270, 626, 618, '#a81a2a', 36),
    ...lamps,
    ...cells,
  )
}

const result = (words: string, drawing: string) =>
  picture(
    240,
    240,
    disc(120, 120, 104, '#fff3d6'),
    art(drawing, 60, 34, 120),
    heading(words, 120, 200, 30, '#953c22'),
  )

/** A red envelope that leaves room for the prize's name above. */
const envelope = (drawing: string, colours = ['#ff7b6b', '#d92b35']) =>
  picture(
    307,
    298,
    shaded(18, 12, 271, 200, ['#fffdf6', '#ffe9c8'], 22),
    shaded(6, 150, 295, 142, colours, 26),
    `<path d="M6 176q147 84 295 0v-20q0-12-12-12H18q-12 0-12 12Z" fill="#fff" opacity=".16"/>`,
    art(drawing, 113, 196, 82),
  )

const ribbons = () => picture(700, 1000, moving('translateY(100px)', 3, paperRain(700, 900, 54)))

export default {
  'lottery/prize/*': (name) => icon(name, 192),
  'lottery/party': () =>
    picture(
      780,
      1688,
      partyScene(0, 0, 780, 1688),
      partyFront(0, 1388, 780, 300),
      box(0, 1680, 780, 8, '#b01530'),
    ),
  'lottery/night': () => picture(780, 1688, nightScene(0, 0, 780, 1688)),

  'live/activity/lottery/top': () => picture(750, 116, logo('幸运大转盘', 750, 84, 72, '#8f1022')),
  'live/activity/lottery/lottery_bg': dial,
  'live/activity/lottery/lottery_action': hub,
  'live/activity/lottery/lottery_base': base,
  'live/activity/lottery/lottery_btn': () => picture(424, 116, candy(424, 116, '立即抽奖')),
  'live/activity/lottery/light_bg': () => picture(750, 750, rays(375, 375, 375, '#ffd98a')),
  'live/activity/lottery/no-start': () => result('活动未开始', 'hourglass-not-done'),
  'live/activity/lottery/end': () => result('活动已结束', 'bell'),
  'live/activity/lottery/go-home': () => picture(318, 90, candy(318, 90, '返回首页', 'red')),
  'live/activity/lottery/button_receive': () => picture(540, 100, candy(540, 100, '立即领取', 'red')),
  'live/activity/lottery/button_use2': () => picture(560, 100, candy(560, 100, '去使用')),

  'lottery/nine-grid': () => picture(600, 116, logo('幸运九宫格', 600, 84, 72, '#3a1d86')),
  'live/activity/nineGrid/red-dialImg': board,
  'live/activity/nineGrid/drawImg': () => picture(424, 116, candy(424, 116, '立即抽奖')),
  'live/activity/nineGrid/click-start2': () => picture(424, 116, candy(424, 116, '准备中')),
  'live/activity/nineGrid/selected2': () =>
    picture(
      187,
      185,
      box(0, 0, 187, 185, '#fff', 30),
      box(6, 6, 175, 173, '#ee9410', 26),
      shaded(6, 6, 175, 165, ['#fff6b8', '#ffc93c'], 26),
    ),
  'live/activity/nineGrid/c': () =>
    picture(187, 185, shaded(0, 0, 187, 177, ['#ffe27a', '#ffb625'], 28), sprout(28, 8, 131, 155)),
  'live/activity/nineGrid/trumpet': () => icon('megaphone', 72),
  'live/activity/nineGrid/default-avatar': () =>
    picture(98, 98, disc(49, 49, 49, '#e6f7d8'), art('seedling', 21, 20, 56)),
  'live/activity/nineGrid/default-share': () =>
    picture(
      750,
      600,
      shaded(0, 0, 750, 600, ['#ff7b5c', '#d92b35']),
      rays(375, 300, 420, '#ffd98a'),
      paperRain(750, 300, 26),
      logo('青禾幸运大抽奖', 750, 170, 84, '#8f1022'),
      line('好友助力，红包翻倍', 375, 246, 34),
    ),

  'live/activity/nineGrid/prize-bg2': () =>
    picture(
      600,
      520,
      shaded(0, 0, 600, 520, ['#ffd98a', '#fff1cf', '#fffdf8'], 44),
      rays(300, 240, 270, '#ffd24a'),
      coin(26, 150, 62, 62),
      coin(514, 120, 50, 50),
      coin(520, 300, 62, 62),
    ),
  'live/activity/nineGrid/pop-assistancelistbg': () =>
    picture(
      675,
      960,
      shaded(0, 0, 675, 960, ['#ffd98a', '#fff1cf', '#fffaf0'], 56),
      art('red-envelope', 30, 26, 100, -14),
      art('red-envelope', 545, 26, 100, 14),
    ),
  'live/activity/nineGrid/pop-assiatancebg': () =>
    picture(
      726,
      1000,
      shaded(23, 40, 680, 950, ['#ffe3a8', '#fffdf8', '#fffaf0'], 56),
      logo('好友助力', 726, 108, 84, '#c8232c'),
      art('red-envelope', 40, 20, 110, -14),
      art('red-envelope', 576, 20, 110, 14),
    ),
  'live/activity/nineGrid/assistant-btn': () => picture(284, 110, candy(284, 110, '为TA助力', 'red')),
  'live/activity/nineGrid/assistant-done': () =>
    picture(284, 110, box(0, 0, 284, 104, '#6c6c76', 52), heading('已助力', 142, 66, 40)),
  'live/activity/nineGrid/gotodraw': () => picture(284, 110, candy(284, 110, '去抽奖')),
  'live/activity/nineGrid/goto-draw_orange': () => picture(480, 126, candy(480, 126, '我也要抽奖')),
  'live/activity/nineGrid/assiatance-success': () =>
    picture(
      726,
      851,
      rays(363, 360, 363),
      shaded(63, 90, 600, 560, ['#ffe3a8', '#fffdf8'], 56),
      paperRain(726, 700, 30),
      logo('助力成功', 726, 140, 96, '#c8232c'),
      sprout(240, 200, 246, 290),
      heading('谢谢你，好友得到一个红包', 363, 570, 36, '#953c22'),
    ),

  'lottery/light_bg': () => picture(650, 650, rays(325, 325, 325)),
  'lottery/redpackage': () =>
    picture(
      500,
      500,
      moving(
        'rotate(8deg)',
        0.15,
        shaded(110, 40, 280, 400, ['#ff8468', '#d92b35'], 32),
        `<path d="M110 72q0-32 32-32h216q32 0 32 32v90q-140 110-280 0Z" fill="#ff9a80"/>`,
        coin(190, 150, 120, 120),
        heading('福', 250, 380, 84, GOLD),
      ),
    ),
  'lottery/colored-ribbon': ribbons,
  'lottery/yellow-light_bg': () =>
    picture(
      750,
      300,
      '<defs><linearGradient id="band"><stop stop-color="#ffb625" stop-opacity="0"/><stop offset=".5" stop-color="#ffcb3d"/><stop offset="1" stop-color="#ffb625" stop-opacity="0"/></linearGradient></defs>',
      box(0, 70, 750, 160, 'url(#band)'),
      box(0, 78, 750, 4, '#fff6b8'),
      box(0, 218, 750, 4, '#fff6b8'),
    ),
  'lottery/congratulations': () => picture(400, 72, logo('恭喜您中奖啦', 400, 52, 50, '#c8232c')),
  'lottery/fireworksTitle2': () =>
    picture(
      750,
      240,
      art('party-popper', 20, 70, 110),
      `<g transform="translate(750 0) scale(-1 1)">${art('party-popper', 20, 70, 110)}</g>`,
      logo('恭喜您中奖啦！', 750, 160, 76, '#c8232c'),
    ),
  'lottery/icon': () =>
    picture(180, 90, shaded(0, 0, 180, 76, ['#4b8bf5', '#2f6fed'], 38), heading('超值补贴', 90, 50, 32)),
  'lottery/plus': () => picture(77, 77, stroke('M38 16v45M16 38h45', GOLD, 14)),
  'lottery/points': () => envelope('money-bag', ['#5aa0ff', '#2f6fed']),
  'lottery/btn2': () => picture(462, 120, moving('scale(0.95)', 0.9, candy(462, 120, '立即领用'))),
  'lottery/1gift': () => envelope('wrapped-gift'),
  'lottery/3coupons': () => envelope('admission-tickets'),
  'lottery/4points': () => envelope('coin'),
  'lottery/6offline-coupons': () => envelope('department-store'),
  'lottery/7points-red': () => envelope('red-envelope', ['#ffcb3d', '#f59a17']),
  'lottery/title/*': (name) =>
    picture(
      750,
      420,
      shaded(0, 0, 750, 420, ['#d92b35', '#ff7b5c', CREAM]),
      paperRain(750, 220, 24),
      logo(name, 750, 180, 84, '#8f1022'),
      line('好礼天天有，积分随心用', 375, 256, 32),
    ),
} satisfies Pictures
