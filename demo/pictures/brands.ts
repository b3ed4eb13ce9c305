import { BOUTIQUE, brandOfShop, type Brand } from '../brands'
import type { Pictures } from '.'
import { art } from './art'
import { box, gradient, picture, text } from './shapes'

const WHITE = { colour: '#fff', bold: true }
const FAINT = { colour: 'rgb(255 255 255 / 80%)' }

const onBackground = ({ look }: Brand, width: number, height: number, ...parts: string[]) =>
  picture(
    width,
    height,
    gradient('ground', ...look.colours),
    box(0, 0, width, height, 'url(#ground)'),
    `<circle cx="${width * 0.84}" cy="${height * 0.7}" r="${width * 0.24}" fill="#fff" opacity=".1"/>`,
    ...parts,
  )

const banner = (brand: Brand, title: string, line: string, action?: string) =>
  onBackground(
    brand,
    702,
    222,
    text(title, 36, action ? 74 : 104, { size: 36, ...WHITE, spacing: 1 }),
    text(line, 36, action ? 116 : 148, { size: 23, ...FAINT }),
    action ? box(36, 142, 148, 48, '#f7e3bd', 24) : '',
    action
      ? text(action, 110, 174, { size: 23, colour: brand.look.colours[0], bold: true, anchor: 'middle' })
      : '',
    art(brand.look.art[1], 590, 104, 92, 10),
    art(brand.look.art[0], 470, 40, 146, -6),
  )

const RIGHTS = [
  ['wrapped-gift', '入会礼', '入会即得 20 元专柜券'],
  ['coin', '消费积分', '每消费 1 元得 1 分，可兑好礼'],
  ['birthday-cake', '生日礼遇', '生日当月双倍积分'],
  ['sparkles', '新品先享', '新品提前三天试用'],
]

const rights = () =>
  picture(
    750,
    760,
    box(0, 0, 750, 760, '#f5f5f7'),
    ...RIGHTS.flatMap(([drawing, title, line], index) => [
      box(24, 24 + index * 180, 702, 160, '#fff', 24),
      art(drawing, 56, 60 + index * 180, 88),
      text(title, 176, 94 + index * 180, { size: 32, bold: true }),
      text(line, 176, 138 + index * 180, { size: 24, colour: '#5d5d66' }),
    ]),
  )

/** The pictures that every brand has, by their folder. */
const KINDS: Record<string, (brand: Brand) => string> = {
  logo: (brand) => onBackground(brand, 400, 400, art(brand.look.art[0], 60, 60, 280)),
  head: (brand) =>
    onBackground(
      brand,
      750,
      400,
      art(brand.look.art[2], 300, 60, 200, -12),
      art(brand.look.art[0], 470, 90, 300, 8),
    ),
  join: (brand) => banner(brand, '加入品牌会员', '入会礼 · 积分兑好物 · 生日礼遇', '立即入会'),
  member: (brand) => banner(brand, '欢迎回来，尊贵的会员', '您的积分与专柜券都在这里', '会员中心'),
  welcome: (brand) => banner(brand, brand.name, brand.look.line),
  card: (brand) =>
    onBackground(
      brand,
      702,
      224,
      text('MEMBER', 28, 202, { size: 20, colour: 'rgb(255 255 255 / 60%)', bold: true, spacing: 6 }),
      art(brand.look.art[0], 560, 96, 116, -6),
    ),
  'rights-title': (brand) =>
    onBackground(
      brand,
      750,
      120,
      text(`${brand.name} 会员权益`, 375, 72, { size: 34, ...WHITE, anchor: 'middle', spacing: 2 }),
    ),
  rights,
}

const story = (title: string, lines: string[], drawing: string) =>
  onBackground(
    brandOfShop(BOUTIQUE)!,
    750,
    820,
    text(title, 64, 150, { size: 60, ...WHITE, spacing: 8 }),
    ...lines.map((line, index) => text(line, 66, 226 + index * 50, { size: 28, ...FAINT, spacing: 2 })),
    art(drawing, 340, 400, 340),
  )

/** Outlines on a grid of 24, by the tab's number. */
const TAB_ICONS: Record<string, string> = {
  1: 'M4 10v10h16V10M3 9l2-5h14l2 5a3 3 0 0 1-6 0 3 3 0 0 1-6 0 3 3 0 0 1-6 0ZM10 20v-5h4v5',
  2: 'M5 8h14l1 12H4ZM9 11V7a3 3 0 0 1 6 0v4',
  3: 'M4 4h6v6H4ZM14 4h6v6h-6ZM4 14h6v6H4ZM14 14h6v6h-6Z',
  4: 'M12 3l2.4 6.6L21 12l-6.6 2.4L12 21l-2.4-6.6L3 12l6.6-2.4Z',
  6: 'M3 7l5 4 4-7 4 7 5-4-2 12H5Z',
}

const outline = (path: string, colour: string, fill = 'none') =>
  `<path d="${path}" transform="scale(4)" fill="${fill}" stroke="${colour}" stroke-width="1.6" stroke-linecap="round" stroke-linejoin="round"/>`

function tabIcon(name: string) {
  const [tab, state] = name.split('-')
  if (!(tab in TAB_ICONS)) return undefined
  return picture(
    96,
    96,
    state === '002' ? outline(TAB_ICONS[tab], '#dd2a33', '#fdeeee') : outline(TAB_ICONS[tab], '#5d5d66'),
  )
}

const icon = (name: string) => picture(96, 96, art(name, 0, 0, 96))
const disc = (name: string, background = '#f7f0e8') =>
  picture(120, 120, box(0, 0, 120, 120, background, 60), art(name, 26, 26, 68))
const floating = (name: string) =>
  picture(
    120,
    120,
    box(0, 0, 120, 120, '#e4e4ea', 60),
    box(3, 3, 114, 114, '#fff', 57),
    art(name, 26, 26, 68),
  )
const tile = (name: string, background: string) =>
  picture(360, 180, box(0, 0, 360, 180, background), art(name, 125, 35, 110))

export default {
  ...Object.fromEntries(
    Object.entries(KINDS).map(([kind, draw]) => [
      `brands/${kind}/*`,
      (shopId: string) => {
        const brand = brandOfShop(shopId)
        return brand && draw(brand)
      },
    ]),
  ),
  'brands/icons/*': icon,
  'brands/season': () => floating('red-envelope'),
  'brands/service': () => floating('headphone'),
  'live/shop/thememobile/*': tabIcon,
  'live/shop/empty-shelf': () => picture(200, 150, `<g opacity=".55">${art('package', 45, 20, 110)}</g>`),
  'live/lanshanju/story-1': () =>
    story('山居有茶', ['一九八六年，兰山脚下的一间茶舍。', '只采清明前的一芽一叶。'], 'mountain'),
  'live/lanshanju/story-2': () =>
    story('器物有心', ['每一把壶，都由一位匠人从头做到尾。', '用得越久，越是温润。'], 'teapot'),

  'live/shop/enter/tc01': () =>
    onBackground(
      brandOfShop('301')!,
      750,
      325,
      text('欢迎光临', 48, 150, { size: 56, ...WHITE, spacing: 6 }),
      text('成为会员，线上线下同享礼遇', 50, 206, { size: 26, ...FAINT }),
      art('department-store', 480, 66, 220),
    ),
  'live/shop/enter/cfshop01': () => tile('sheaf-of-rice', '#fdf3dd'),
  'live/shop/enter/ppqj01': () => tile('shopping-bags', '#f7e9ea'),
  'live/shop/enter/downloadapp': () => tile('speech-balloon', '#eaf1f8'),

  'user-point/icon_point_page': () => icon('coin'),
  'user-point/point-item': () => disc('coin'),
} satisfies Pictures

export const bucket = {
  'live/checkout': () =>
    picture(96, 96, box(0, 0, 96, 96, '#dd2a33', 48), outline('M7 12.5l3.5 3.5 6.5-7', '#fff')),
  'live/joinfirst': () => disc('wrapped-gift'),
  'live/jointwo': () => disc('gem-stone'),
  'live/jointhress': () => disc('crown'),
  'live/mc': () =>
    picture(702, 110, gradient('ground', '#fffaf2', '#f7ecdb'), box(0, 0, 702, 110, 'url(#ground)')),
  'live/tcline': () => picture(4, 96, box(0, 0, 4, 96, '#dcc7a8')),
  'live/lovex': () => icon('red-heart'),
  '1/material/7a1fad01-7439-470b-a7e3-b0387c79b394': () => icon('crown'),
} satisfies Pictures
