import { articles } from '../articles'
import { findGoods } from '../goods'
import { art } from './art'
import { backgrounds } from './goods'
import { box, gradient, picture } from './shapes'

/** Square for cards; lists and the article's own page show the strip across its middle. */
const SIZE = 750
const STRIP = 400

/** The places that an article's goods take on its cover, by how many there are. */
const PLACES: [x: number, y: number, size: number, turn: number][][] = [
  [[235, 50, 290, 0]],
  [
    [130, 60, 270, -8],
    [400, 110, 220, 10],
  ],
  [
    [240, 40, 280, 0],
    [60, 130, 190, -12],
    [500, 130, 190, 12],
  ],
]

/** An article's cover: its goods on their shop's background. */
export function drawArticle(id: string) {
  const article = articles.find((each) => each.id === id)
  if (!article) return undefined
  const shown = article.articleInfoItemList!.map(({ spuId }) => findGoods(String(spuId))!)
  const background = backgrounds[shown[0].shop]
  return picture(
    SIZE,
    SIZE,
    gradient('ground', '#ffffff', background, background),
    box(0, 0, SIZE, SIZE, background),
    `<g transform="translate(0 ${(SIZE - STRIP) / 2})">`,
    `<circle cx="600" cy="60" r="260" fill="url(#ground)" opacity=".7"/>`,
    `<ellipse cx="375" cy="345" rx="300" ry="22" fill="#1c1c1f" opacity=".06"/>`,
    ...shown.map((item, index) => art(item.art, ...PLACES[shown.length - 1][index])),
    '</g>',
  )
}
