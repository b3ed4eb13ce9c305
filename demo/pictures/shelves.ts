import { goods } from '../goods'
import { shops, type ShopKey } from '../shops'
import type { DemoGoods } from '../state/goods'
import { art } from './art'
import { backgrounds } from './goods'
import { box, cut, FONT, picture, text, type Rectangle, type Size } from './shapes'

const WIDTH = 750
const EDGE = 24
const BRAND = '#dd2a33'
const GREY = '#9b9ba5'

/** The price, and behind it what it was before, when that was more. */
function price(item: DemoGoods, x: number, y: number, size: number, withBefore = false) {
  const [whole, cents] = item.priceDown.split('.')
  const rest = cents ? `.${cents}` : ''
  const before =
    withBefore && item.priceOriginal !== item.priceDown
      ? `<tspan dx="14" font-size="${size / 2}" font-weight="400" fill="${GREY}" text-decoration="line-through">¥${item.priceOriginal}</tspan>`
      : ''
  return `<text x="${x}" y="${y}" ${FONT} font-weight="700" fill="${BRAND}"><tspan font-size="${size * 0.6}">¥</tspan><tspan font-size="${size}">${whole}</tspan><tspan font-size="${size * 0.6}">${rest}</tspan>${before}</text>`
}

const headline: Record<ShopKey, string> = {
  beauty: '美妆护肤',
  sport: '运动户外',
  women: '当季新装',
  kids: '母婴童趣',
  home: '家居生活',
  food: '风味食集',
  tech: '数码潮品',
}

const PHOTO = 214

/** A shelf's picture, and where its heading and its goods stand in it. */
export const SHELF = {
  size: [WIDTH, 408] as Size,
  heading: [EDGE, 8, WIDTH - 2 * EDGE, 84] as Rectangle,
  places: [0, 1, 2].map((index): Rectangle => [48 + index * (PHOTO + 6), 92, PHOTO, 296]),
}

/** Three of a shop's goods in a row, under its headline. */
function drawRow(shop: ShopKey) {
  const shown = goods.filter((item) => item.shop === shop).slice(0, 3)
  return picture(
    ...SHELF.size,
    box(EDGE, 8, WIDTH - 2 * EDGE, 388, '#fff', 24),
    text(headline[shop], 48, 66, { size: 32, bold: true }),
    text(`${shops[shop].name} · ${shops[shop].floor}`, WIDTH - 74, 64, {
      size: 22,
      colour: GREY,
      anchor: 'end',
    }),
    text('›', WIDTH - 66, 66, { size: 30, colour: GREY }),
    ...shown.flatMap((item, index) => {
      const [x, , width] = SHELF.places[index]
      return [
        box(x, 92, width, width, backgrounds[shop], 18),
        art(item.art, x + 42, 92 + 42, width - 84),
        text(cut(item.name, 8), x + 4, 340, { size: 22, colour: '#5d5d66' }),
        price(item, x + 4, 376, 30),
      ]
    }),
  )
}

/** One goods item across the page, with its name and prices: what a page of pictures has for a card. */
function drawCard(id: string) {
  const item = goods.find((each) => each.id === id)
  if (!item) return undefined
  return picture(
    WIDTH,
    268,
    box(0, 0, WIDTH, 268, '#f5f5f7'),
    box(EDGE, 8, WIDTH - 2 * EDGE, 252, '#fff', 24),
    box(44, 28, 212, 212, backgrounds[item.shop], 18),
    art(item.art, 80, 64, 140),
    text(cut(item.name, 14), 284, 74, { size: 29 }),
    text(`${item.skus.length} 种可选 · 已售 ${item.saleNum}`, 284, 116, { size: 22, colour: GREY }),
    price(item, 284, 218, 44, true),
  )
}

export const drawShelf = (name: string) =>
  name in shops ? drawRow(name as ShopKey) : drawCard(name.replace('card-', ''))
