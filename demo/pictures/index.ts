import { drawArticle } from './articles'
import { drawBanner } from './banners'
import { drawDressing, drawIcon } from './dressing'
import { drawFace, drawGoods } from './goods'
import { drawMark, drawMaterial } from './marks'
import { render } from './render'
import { drawSelling } from './selling'
import { drawShelf } from './shelves'
import { drawDoor, drawFront, drawPoster } from './shops'
import { drawTab, drawZoned } from './zones'

type Draw = (name: string) => string | undefined

const rooms: Record<string, Draw> = {
  goods: drawGoods,
  banners: drawBanner,
  articles: drawArticle,
  shelves: drawShelf,
  posters: drawPoster,
  doors: drawDoor,
  fronts: drawFront,
  zones: drawZoned,
  tabs: drawTab,
  icons: drawIcon,
  faces: drawFace,
  live: drawMark,
  '-1': drawMaterial,
}

/** The size that an address asks for behind the picture's own path: "-jpg_w750_q70". */
const SIZED = /-(?:jpg|gif)_(?:w(\d+))?_?q(\d+)\w*$/

/** The picture at a path of the image host, or nothing. */
export async function findPicture(path: string) {
  const name = path.replace(SIZED, '')
  const [, width, quality] = SIZED.exec(path) ?? []
  const place = name.replace(/\.\w+$/, '')
  const [room, ...rest] = place.split('/')
  const drawing = drawSelling(place) ?? drawDressing(place) ?? rooms[room]?.(rest.join('/'))
  return drawing && render(drawing, Number(width) || undefined, Number(quality) || undefined)
}
