import { createHash } from 'node:crypto'
import { existsSync, readFileSync } from 'node:fs'
import { keep } from './keep'

interface Picture {
  type: string
  data: Buffer
}

/** The picture converter; undefined on machines for which it has no build. */
const converter = await import('sharp').catch(() => undefined)

const FOLDER = 'node_modules/.cache/shop-pictures'

/**
 * Turns a drawing into a picture file, as an image host sends it. A phone decodes that on another thread, while an SVG
 * would hold up the page. Rendered pictures are cached. What moves is sent as the SVG itself, as is everything on a machine
 * without the converter.
 */
export async function render(drawing: string, width?: number, quality = 85): Promise<Picture> {
  const itself = { type: 'image/svg+xml', data: Buffer.from(drawing) }
  if (drawing.includes('@keyframes')) return itself
  const mark = createHash('md5').update(`${drawing} ${width} ${quality}`).digest('hex')
  const file = `${FOLDER}/${mark}.webp`
  if (existsSync(file)) return { type: 'image/webp', data: readFileSync(file) }

  if (!converter) return itself
  const data = await converter.default(Buffer.from(drawing)).resize(width).webp({ quality }).toBuffer()
  keep(file, data)
  return { type: 'image/webp', data }
}
