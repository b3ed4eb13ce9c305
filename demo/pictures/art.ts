import { existsSync, readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { keep } from './keep'

const require = createRequire(import.meta.url)

interface IconSet {
  icons: Record<string, { body: string }>
}

/** The icon set is one file of 25 MB: what was once taken from it is kept beside it. */
const kept = (name: string) => `node_modules/.cache/shop-art/${name}.svg`

let icons: Record<string, { body: string } | undefined> | undefined

function takeFromSet(name: string): string {
  icons ??= (JSON.parse(readFileSync(require.resolve('@iconify-json/noto/icons.json'), 'utf8')) as IconSet)
    .icons
  const icon = icons[name]
  if (!icon) throw new Error(`no drawing called ${name}`)
  keep(kept(name), icon.body)
  return icon.body
}

/** A drawing as a square of the given size; ids inside it are its own, so that many fit into one picture. */
export function art(name: string, x: number, y: number, size: number, turn = 0): string {
  const body = existsSync(kept(name)) ? readFileSync(kept(name), 'utf8') : takeFromSet(name)
  const mark = `${name}-${x}-${y}-`
  const own = body
    .replace(/id="/g, `id="${mark}`)
    .replace(/url\(#/g, `url(#${mark}`)
    .replace(/href="#/g, `href="#${mark}`)
  const middle = `${x + size / 2} ${y + size / 2}`
  return `<g transform="rotate(${turn} ${middle})"><svg x="${x}" y="${y}" width="${size}" height="${size}" viewBox="0 0 128 128">${own}</svg></g>`
}
