import type { Plugin, Rolldown } from 'vite'
import { START } from './chunks.ts'

type Bundle = Rolldown.OutputBundle

/** The sources of the pages that shared links open most. */
let shared: readonly string[] = []

/** What a chunk needs, as far as the start has not loaded it already. */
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

function chunkOf(bundle: Bundle, source: string) {
  const chunk = Object.values(bundle).find(
    (file): file is Rolldown.OutputChunk =>
      file.type === 'chunk' && Boolean(file.facadeModuleId?.endsWith(source)),
  )
  if (!chunk) throw new Error(`${source} has no chunk of its own`)
  return chunk
}

/** Written into index.html, where it runs before the app's own files have come. */
const script = (table: string, pages: Record<string, number[]>, files: string[]) => `(() => {
  const route = location.hash.slice(2).split('?')[0]
  const files = ${JSON.stringify(files)}
  const needed = (${JSON.stringify(pages)}[route] || []).map((index) => files[index])
  if (/^pages/.test(route) && route !== 'pages/home/index' && !needed.length) needed.push(${JSON.stringify(table)})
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
 * Whoever follows a link to another page than the home tab waits for the start's file, then for the table of pages, then
 * for the page. This lets all of them load at once.
 */
export const linkPreload: Plugin = {
  name: 'link-preload',
  buildEnd() {
    const table = [...this.getModuleIds()].find((id) => id.endsWith('/src/shared-pages.ts'))
    shared = table ? this.getModuleInfo(table)!.dynamicallyImportedIds : []
  },
  transformIndexHtml: {
    order: 'post',
    handler(html, { bundle }) {
      if (!bundle) return html
      const files: string[] = []
      const pages = Object.fromEntries(
        shared.map((page) => [
          /\/src\/(.+)\.vue$/.exec(page)![1],
          [...filesOf(bundle, chunkOf(bundle, page))].map((file) => {
            if (!files.includes(file)) files.push(file)
            return files.indexOf(file)
          }),
        ]),
      )
      const table = chunkOf(bundle, '/src/page-files.ts').fileName
      // Before the styles, which a script behind them would have to wait for.
      return html.replace('<link rel="stylesheet"', `<script>${script(table, pages, files)}</script>\n    $&`)
    },
  },
}
