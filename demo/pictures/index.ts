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

/** Drawings by their path on the image host, without the extension. "folder/*" draws every name in that folder. */
export type Pictures = Record<string, Draw>

/** The default exports of the files in this folder. */
const added: Pictures = Object.assign(
  {},
  ...Object.values(import.meta.glob<{ default?: Pictures }>(['./*.ts', '!./*.test.ts'], { eager: true })).map(
    (module) => module.default,
  ),
)

function drawAdded(path: string) {
  if (Object.hasOwn(added, path)) return added[path](path)
  for (const [key, draw] of Object.entries(added)) {
    const drawing = key.endsWith('*') && path.startsWith(key.slice(0, -1)) && draw(path.slice(key.length - 1))
    if (drawing) return drawing
  }
  return undefined
}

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

/** The size that a URL asks for behind the picture's own path: "-jpg_w750_q70". */
const SIZED = /-(?:jpg|gif)_(?:w(\d+))?_?q(\d+)\w*$/

export const withoutSize = (path: string) => path.replace(SIZED, '')

/** The picture at a path of the image host, or nothing. */
export async function findPicture(path: string) {
  const [, width, quality] = SIZED.exec(path) ?? []
  const place = withoutSize(path).replace(/\.\w+$/, '')
  const [room, ...rest] = place.split('/')
  const drawing =
    drawAdded(place) ?? drawSelling(place) ?? drawDressing(place) ?? rooms[room]?.(rest.join('/'))
  return drawing && render(drawing, Number(width) || undefined, Number(quality) || undefined)
}
