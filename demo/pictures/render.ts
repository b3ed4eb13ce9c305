import { createHash } from 'node:crypto'
import { existsSync, readFileSync } from 'node:fs'
import { keep } from './keep'

interface Picture {
  type: string
  data: Buffer
}

/** Missing on a machine that it was not made for. */
const converter = await import('sharp').catch(() => undefined)

const FOLDER = 'node_modules/.cache/shop-pictures'

/**
 * Turns a drawing into what an image host sends: a phone decodes that beside its work, while it would have to lay
 * a drawing out. Pictures made once are kept. A machine without the converter gets the drawing itself.
 */
export async function render(drawing: string, width?: number, quality = 85): Promise<Picture> {
  const mark = createHash('md5').update(`${drawing} ${width} ${quality}`).digest('hex')
  const file = `${FOLDER}/${mark}.webp`
  if (existsSync(file)) return { type: 'image/webp', data: readFileSync(file) }

  if (!converter) return { type: 'image/svg+xml', data: Buffer.from(drawing) }
  const data = await converter.default(Buffer.from(drawing)).resize(width).webp({ quality }).toBuffer()
  keep(file, data)
  return { type: 'image/webp', data }
}
