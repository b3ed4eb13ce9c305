import { articles } from '../articles'
import { findGoods } from '../goods'
import { art } from './art'
import { backgrounds } from './goods'
import { box, gradient, picture } from './shapes'

/** The banner shows it whole, the list the strip across its middle, and a designed page's cards the square there. */
const WIDTH = 750
const HEIGHT = 420

/** The places that an article's goods take on its cover, by how many there are. */
const PLACES: [x: number, y: number, size: number, turn: number][][] = [
  [[245, 70, 260, 0]],
  [
    [172, 85, 220, -8],
    [388, 130, 180, 10],
  ],
  [
    [265, 65, 220, 0],
    [176, 190, 140, -12],
    [434, 190, 140, 12],
  ],
]

/** An article's cover: its goods on their shop's background. */
export function drawArticle(id: string) {
  const article = articles.find((each) => each.id === id)
  if (!article) return undefined
  const shown = article.articleInfoItemList!.map(({ spuId }) => findGoods(String(spuId))!)
  const background = backgrounds[shown[0].shop]
  return picture(
    WIDTH,
    HEIGHT,
    gradient('ground', '#ffffff', background, background),
    box(0, 0, WIDTH, HEIGHT, background),
    `<circle cx="600" cy="60" r="260" fill="url(#ground)" opacity=".7"/>`,
    `<ellipse cx="375" cy="336" rx="180" ry="16" fill="#1c1c1f" opacity=".06"/>`,
    ...shown.map((item, index) => art(item.art, ...PLACES[shown.length - 1][index])),
  )
}
