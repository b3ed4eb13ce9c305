import type { Plugin, Rolldown } from 'vite'
import { START } from './chunks.ts'
import { earlyRoutes, fileOf } from './early-pages.ts'

type Bundle = Rolldown.OutputBundle

/** The files that a chunk needs, without those that the start has loaded already. */
function filesOf(bundle: Bundle, chunk: Rolldown.OutputChunk, found = new Set<string>()) {
  if (chunk.name === START || found.has(chunk.fileName)) return found
  found.add(chunk.fileName)
  for (const name of chunk.imports) {
    const file = bundle[name]
    if (file?.type === 'chunk') filesOf(bundle, file, found)
  }
  chunk.viteMetadata?.importedCss.forEach((name) => found.add(name))
  return found
}

/** The files that a source module needs; none when it has no chunk of its own. */
function filesFor(bundle: Bundle, source: string) {
  const chunk = Object.values(bundle).find(
    (file): file is Rolldown.OutputChunk =>
      file.type === 'chunk' && Boolean(file.facadeModuleId?.endsWith(source)),
  )
  return chunk ? [...filesOf(bundle, chunk)] : []
}

/** Written into index.html, where it runs before the app's own files have come. */
const script = (table: string[], pages: Record<string, number[]>, files: string[]) => `(() => {
  const route = location.hash.slice(2).split('?')[0]
  const files = ${JSON.stringify(files)}
  const needed = (${JSON.stringify(pages)}[route] || []).map((index) => files[index])
  if (/^pages/.test(route) && route !== 'pages/home/index' && !needed.length) needed.push(...${JSON.stringify(table)})
  for (const file of needed) {
    const isStyle = /css$/.test(file)
    document.head.append(
      Object.assign(document.createElement('link'), {
        rel: isStyle ? 'preload' : 'modulepreload',
        as: isStyle ? 'style' : 'script',
        href: '/' + file,
        crossOrigin: '',
      }),
    )
  }
})()`

/**
 * Makes a page that is opened by a link load faster by two round trips: the start's file, the table of pages and the
 * page's own files load at the same time, not one after the other.
 */
export const linkPreload: Plugin = {
  name: 'link-preload',
  transformIndexHtml: {
    order: 'post',
    handler(html, { bundle }) {
      if (!bundle) return html
      const files: string[] = []
      const pages = Object.fromEntries(
        earlyRoutes.map((route) => [
          route.slice(1),
          filesFor(bundle, fileOf(route)).map((file) => {
            if (!files.includes(file)) files.push(file)
            return files.indexOf(file)
          }),
        ]),
      )
      const table = filesFor(bundle, '/src/page-files.ts').slice(0, 1)
      // This script goes before the style sheets, because scripts behind them wait until they have loaded.
      return html.replace('<link rel="stylesheet"', `<script>${script(table, pages, files)}</script>\n    $&`)
    },
  },
}
