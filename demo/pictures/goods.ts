import { findGoods } from '../goods'
import type { ShopKey } from '../shops'
import { art } from './art'
import { box, picture, text } from './shapes'

const SIZE = 800

/** The soft background that a shop shows its goods on. */
export const backgrounds: Record<ShopKey, string> = {
  beauty: '#f7e9ea',
  sport: '#eaf1f8',
  women: '#f4efe6',
  kids: '#fdf3dd',
  home: '#ecf1ea',
  food: '#f3f0e8',
  tech: '#efedf8',
}

/** Standing goods are named by id and view, "5001-2"; any others by shop, drawing and view, "home/umbrella/2". */
export function drawGoods(name: string) {
  const [shop, drawing, view] = name.split('/')
  if (drawing)
    return shop in backgrounds ? drawView({ shop: shop as ShopKey, art: drawing }, view) : undefined
  const [id, number] = name.split('-')
  const item = findGoods(id)
  return item && drawView(item, number)
}

/** A goods item seen whole, from near, or with a companion. */
function drawView(item: { shop: ShopKey; art: string }, view: string) {
  const views: Record<string, string> = {
    1: art(item.art, 170, 150, 460),
    2: art(item.art, 90, 110, 720, -14),
    3: art(item.art, 90, 190, 380, -8) + art(item.art, 380, 260, 300, 12),
  }
  const background = backgrounds[item.shop]
  const shadow = `<ellipse cx="400" cy="640" rx="210" ry="22" fill="#1c1c1f" opacity=".06"/>`
  return views[view] && picture(SIZE, SIZE, box(0, 0, SIZE, SIZE, background), shadow, views[view])
}

export const drawFace = () =>
  picture(200, 200, box(0, 0, 200, 200, '#fdeeee'), art('smiling-face-with-smiling-eyes', 30, 30, 140))

/** What stands in for a picture that there is not. */
export const drawNothing = () =>
  picture(
    400,
    400,
    box(0, 0, 400, 400, '#f5f5f7'),
    `<g opacity=".35">${art('shopping-bags', 120, 90, 160)}</g>`,
    text('暂无图片', 200, 310, { size: 26, colour: '#9b9ba5', anchor: 'middle' }),
  )
