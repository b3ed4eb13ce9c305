import { art } from './art'
import { closedPacket, disc, icon, rays, shaded } from './festive'
import { BACKGROUNDS } from './growth/backgrounds'
import { beast, blastedBeast, crackers, rocket } from './growth/beast'
import { drawSkin } from './growth/skins'
import type { Pictures } from './index'
import { candy, land, logo, sprout } from './play'
import { box, picture } from './shapes'

/* The growth game. */

const button = (width: number, height: number, label = '', colour?: 'gold' | 'red') =>
  picture(width, height, candy(width, height, label, colour))

const mark = (isOn: boolean) =>
  picture(
    48,
    48,
    disc(24, 24, 22, isOn ? '#43b04a' : '#d5d5dc'),
    isOn
      ? '<path d="M13 25l8 8 14-16" fill="none" stroke="#fff" stroke-width="5" stroke-linecap="round" stroke-linejoin="round"/>'
      : disc(24, 24, 18, '#fff'),
  )

const packet = (drawing: string) =>
  picture(272, 360, `<svg width="272" height="360" viewBox="0 0 136 180">${drawing}</svg>`)

const TASKS = {
  mrqd: 'calendar',
  llsp: 'shopping-bags',
  yqhy: 'love-letter',
  gwxd: 'shopping-cart',
  ppzl: 'department-store',
  xxsm: 'camera',
  hby: 'red-envelope',
}

const help = (drawing: string, width: number, height: number, size = Math.min(width, height)) => {
  const [x, y] = [width / 2, height / 2]
  return picture(
    width,
    height,
    rays(x, y, Math.min(width, height) / 2, '#ffe98a'),
    art(drawing, x - size * 0.42, y - size * 0.36, size * 0.6),
    sprout(x + size * 0.08, y - size * 0.08, size * 0.4, size * 0.47),
  )
}

export default {
  'paradise/tree/*': (name) => drawSkin('tree', name),
  'paradise/snowman/*': (name) => drawSkin('snowman', name),
  'paradise/beast/*': (name) => drawSkin('beast', name),
  'paradise/prize/*': (name) => icon(name, 192),
  'paradise/advert/*': (name) =>
    picture(
      230,
      230,
      disc(115, 121, 100, '#0b3c66', 0.2),
      disc(115, 115, 100, '#fff'),
      art(name, 45, 45, 140),
    ),
  'paradise/share': () => picture(500, 400, land(0, -300, 500, 1082), sprout(180, 170, 150, 178)),
  'paradise/guide': () =>
    picture(
      750,
      360,
      BACKGROUNDS.tree(-375, -560, 1500, 1623),
      logo('青禾乐园', 750, 120, 80, '#0f6b3a'),
      sprout(310, 170, 130, 154),
    ),
  'paradise/invitation': () =>
    picture(
      480,
      480,
      land(0, -250, 480, 1039),
      logo('快来帮我', 480, 110, 64, '#0f6b3a'),
      sprout(140, 190, 200, 236),
    ),
  'paradise/codes': () =>
    picture(
      640,
      300,
      box(0, 0, 640, 300, '#e8f6ef', 24),
      art('department-store', 60, 70, 160),
      art('mobile-phone-with-arrow', 250, 80, 140),
      art('droplet', 440, 80, 140),
    ),

  'paradise/highlight': () =>
    picture(224, 12, '<rect x="4" y="2" width="216" height="7" rx="3.5" fill="#fff" opacity=".55"/>'),
  'paradise/nian-beast': () => picture(458, 371, beast(0, 0, 458, 371)),
  'paradise/nian-beast-explode': () => picture(458, 371, blastedBeast(0, 0, 458, 371)),
  'paradise/nian-beast-fly': () => picture(211, 517, rocket(0, 0, 211, 517)),
  'paradise/redpackage/firecrackers': () => picture(200, 320, crackers(0, 0, 200, 320)),

  'paradise/gbbtn': () => button(300, 90),
  'paradise/nian-gbbtn': () => button(300, 90, '去使用'),
  'paradise/my-prize': () => button(300, 90, '我的奖品'),
  'paradise/close': () => button(300, 90, '关闭'),
  'paradise/btn-bg': () =>
    picture(
      680,
      160,
      '<defs><linearGradient id="fade" x2="0" y2="1"><stop stop-color="#fff" stop-opacity="0"/><stop offset=".5" stop-color="#fff" stop-opacity=".4"/></linearGradient></defs>',
      box(0, 0, 680, 160, 'url(#fade)', 40),
    ),
  'paradise/home/xuan': () => mark(true),
  'paradise/home/buxuan': () => mark(false),
  'paradise/home/packet': () => packet(closedPacket()),
  'paradise/home/snowman-choujiang': () => icon('ferris-wheel', 192),

  'paradise/task/*': (name) => (name in TASKS ? icon(TASKS[name as keyof typeof TASKS]) : undefined),
  'paradise/task/guan': () =>
    picture(
      80,
      80,
      disc(40, 40, 34, '#fff', 0.9),
      '<path d="M28 28l24 24M52 28L28 52" stroke="#7a3a1a" stroke-width="6" stroke-linecap="round"/>',
    ),
  'paradise/task/huang': () => button(336, 110),
  'paradise/task/huang2': () => button(420, 110),
  'paradise/task/huang3': () => button(300, 100),
  'paradise/task/hui': () => picture(336, 110, box(0, 0, 336, 110, '#6c6c76', 55)),
  'paradise/task/guxdbtn': () => button(420, 110),
  'paradise/task/duigou': () => icon('check-mark-button', 96),
  'paradise/task/zlsb': () => help('sad-but-relieved-face', 454, 369),
  'paradise/task/snowman-yjlwl': () => help('hourglass-done', 401, 266),
  'paradise/task/nian-ygqthyzl': () => help('handshake', 391, 225),
  'paradise/task/zlcg': () => help('party-popper', 618, 707, 380),
  'paradise/task/nian-ywczl': () => help('thumbs-up', 391, 261),

  'paradise/redpackage/red-packet-bg': () =>
    picture(
      640,
      900,
      shaded(0, 0, 640, 900, ['#ff6d62', '#e53c43', '#a81a2a'], 48),
      '<path d="M0 130q320 160 640 0V48q0-48-48-48H48Q0 0 0 48z" fill="#ff8a78"/>',
      rays(320, 420, 300, '#ffd76a'),
    ),
  'paradise/redpackage/red-packet-btn': () => picture(520, 130, logo('红包雨来啦', 520, 90, 66, '#8f1022')),
  'paradise/redpackage/prize-title': () => picture(520, 130, logo('收获满满', 520, 90, 66, '#8f1022')),
  'paradise/redpackage/red-packet-rules-btn': () => button(240, 90, '玩法规则'),
  'paradise/redpackage/red-packet-Involved-btn': () => button(420, 120, '立即参与'),
  'paradise/redpackage/red-packet-goback-btn': () => button(300, 90, '返回'),
  'paradise/redpackage/red-packet-close-btn': () =>
    picture(
      80,
      80,
      disc(40, 40, 34, '#7d0d1c', 0.55),
      '<path d="M28 28l24 24M52 28L28 52" stroke="#fff" stroke-width="6" stroke-linecap="round"/>',
    ),
} satisfies Pictures
