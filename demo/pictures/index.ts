import { drawArticle } from './articles'
import { drawBanner } from './banners'
import { drawIcon } from './dressing'
import { drawFace, drawGoods } from './goods'
import { render } from './render'
import { drawShelf } from './shelves'
import { drawDoor, drawFront, drawPoster } from './shops'
import { drawTab, drawZoned } from './zones'

type Draw = (name: string) => string | undefined

/** Drawings by their path on a host, without the extension. "folder/*" draws every name in that folder. */
export type Pictures = Record<string, Draw>

/**
 * The files in this folder export the drawings of the image host by default. What the app keeps on the file host and in
 * the bucket they export as `fileHost` and `bucket`.
 */
type Tables = Partial<Record<'default' | 'fileHost' | 'bucket', Pictures>>

const tables = Object.values(
  import.meta.glob<Tables>(['./*.ts', '!./index.ts', '!./*.test.ts'], { eager: true }),
)
const allOf = (host: keyof Tables): Pictures => Object.assign({}, ...tables.map((table) => table[host]))

/** The hosts by their folders, as .env.demo names them: each serves only what lies there. */
const hosts: Record<string, Pictures> = {
  pictures: {
    ...allOf('default'),
    'goods/*': drawGoods,
    'banners/*': drawBanner,
    'articles/*': drawArticle,
    'shelves/*': drawShelf,
    'posters/*': drawPoster,
    'doors/*': drawDoor,
    'fronts/*': drawFront,
    'zones/*': drawZoned,
    'tabs/*': drawTab,
    'icons/*': drawIcon,
    'faces/*': drawFace,
  },
  files: allOf('fileHost'),
  bucket: allOf('bucket'),
}

export const isHost = (folder: string) => Object.hasOwn(hosts, folder)

function draw(pictures: Pictures, path: string) {
  if (Object.hasOwn(pictures, path)) return pictures[path](path)
  for (const [key, drawing] of Object.entries(pictures)) {
    const drawn =
      key.endsWith('*') && path.startsWith(key.slice(0, -1)) && drawing(path.slice(key.length - 1))
    if (drawn) return drawn
  }
  return undefined
}

/** The size that a URL asks for behind the picture's own path: "-jpg_w750_q70". */
const SIZED = /-(?:jpg|gif)_(?:w(\d+))?_?q(\d+)\w*$/

export const withoutSize = (path: string) => path.replace(SIZED, '')

/** The picture at a path of a host, or nothing. */
export async function findPicture(host: string, path: string) {
  const [, width, quality] = SIZED.exec(path) ?? []
  const drawing = draw(hosts[host], withoutSize(path).replace(/\.\w+$/, ''))
  return drawing && render(drawing, Number(width) || undefined, Number(quality) || undefined)
}
