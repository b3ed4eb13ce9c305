import { art } from './art'
import { box, gradient, picture, text, type Rectangle, type Size } from './shapes'

/* Pictures that hot zones are laid over, with the rectangles of their parts. */

type Zoned<Part extends string> = { size: Size } & Record<Part, Rectangle>

export const DEALS: Zoned<'seckillHeading' | 'seckill' | 'bargainHeading' | 'bargain'> = {
  size: [750, 312],
  seckillHeading: [24, 8, 343, 84],
  seckill: [42, 92, 307, 204],
  bargainHeading: [383, 8, 343, 84],
  bargain: [401, 92, 307, 204],
}

const deal = (x: number, title: string, tag: string, colour: string, soft: string) => [
  `<defs><linearGradient id="deal${x}" x2="0" y2=".4"><stop stop-color="${soft}"/><stop offset="1" stop-color="#fff"/></linearGradient></defs>`,
  box(x, 8, 343, 296, `url(#deal${x})`, 24),
  text(title, x + 18, 58, { size: 31, bold: true }),
  box(x + 154, 31, 112, 32, colour, 16),
  text(tag, x + 210, 54, { size: 20, colour: '#fff', anchor: 'middle' }),
]

export const TILES: Zoned<'large' | 'upper' | 'lower'> = {
  size: [750, 372],
  large: [24, 8, 343, 356],
  upper: [383, 8, 343, 170],
  lower: [383, 194, 343, 170],
}

const tile = (
  [x, y, width, height]: Rectangle,
  title: string,
  line: string,
  ink: string,
  ...background: string[]
) => [
  gradient(`tile${x}-${y}`, ...background),
  box(x, y, width, height, `url(#tile${x}-${y})`, 24),
  text(title, x + 22, y + 56, { size: 31, bold: true }),
  text(line, x + 22, y + 92, { size: 22, colour: ink }),
]

export const BAR: Zoned<'season' | 'guide'> = {
  size: [750, 90],
  season: [424, 0, 150, 90],
  guide: [580, 0, 150, 90],
}

const chip = ([x, , width]: Rectangle, label: string) =>
  box(x + 4, 21, width - 8, 48, 'rgb(255 255 255 / 14%)', 24) +
  text(label, x + width / 2, 54, { size: 23, colour: '#fff', anchor: 'middle' })

const drawings: Partial<Record<string, () => string>> = {
  deals: () =>
    picture(
      ...DEALS.size,
      ...deal(24, '限时秒杀', '整点开抢', '#dd2a33', '#fde4e2'),
      ...deal(383, '好友砍价', '一起更省', '#f27a1a', '#feecd9'),
    ),
  tiles: () =>
    picture(
      ...TILES.size,
      ...tile(TILES.large, '冬日润泽', '专柜老师的护肤清单', '#b4616f', '#fbe6e6', '#f3c6c2'),
      art('rose', 252, 120, 100, 16),
      art('lotion-bottle', 56, 140, 200, -8),
      art('lipstick', 200, 196, 150, 12),
      ...tile(TILES.upper, '当季新装', '羊毛大衣到店', '#a07a56', '#f7f0e4', '#ecdcc2'),
      art('coat', 578, 26, 134, 6),
      ...tile(TILES.lower, '青禾好物', '买手一件件挑的', '#56765f', '#edf3e9', '#d3e2c9'),
      art('teapot', 582, 216, 128, -4),
    ),
  bar: () =>
    picture(
      ...BAR.size,
      text('青禾好物', 28, 58, { size: 36, colour: '#fff', bold: true, spacing: 2 }),
      text('日常里的好东西', 194, 56, { size: 21, colour: 'rgb(255 255 255 / 65%)' }),
      chip(BAR.season, '新年礼遇'),
      chip(BAR.guide, '楼层导览'),
    ),
}

export const drawZoned = (name: string) => drawings[name]?.()

/** A tab of the tabbed layouts: its label, "-on" for the chosen one, "-inset" where its block has no margin. */
export function drawTab(name: string) {
  const [label, ...kinds] = name.split('-')
  const isOn = kinds.includes('on')
  const [x, width] = kinds.includes('inset') ? [48, 312] : [0, 332]
  return picture(
    360,
    160,
    box(x, 20, width, 120, isOn ? '#1c1c1f' : '#fff', 60),
    text(label, x + width / 2, 99, {
      size: 52,
      colour: isOn ? '#fff' : '#5d5d66',
      bold: isOn,
      anchor: 'middle',
    }),
  )
}
