import { build, type Plugin, type ResolvedConfig } from 'vite'

const SOURCE = 'src/first-script.ts'
const TAG = `<script type="module" src="/${SOURCE}"></script>`

/**
 * Puts src/first-script.ts into index.html, where it sends the first page's requests before the app's code has loaded.
 * That saves a round trip. If the script fails to build, the app sends all requests itself, later.
 */
export function firstScript(): Plugin {
  let config: ResolvedConfig

  async function bundle() {
    const result = await build({
      configFile: false,
      logLevel: 'silent',
      mode: config.mode,
      resolve: { alias: config.resolve.alias },
      build: {
        write: false,
        target: config.build.target,
        rolldownOptions: { input: SOURCE, output: { format: 'iife' } },
      },
    })
    if (!('output' in result)) throw new Error('no output')
    return result.output[0].code.trim()
  }

  return {
    name: 'first-script',
    apply: 'build',
    configResolved: (resolved) => void (config = resolved),
    transformIndexHtml: {
      order: 'pre',
      async handler(html) {
        if (!html.includes(TAG)) return html
        const code = await bundle().catch((reason: unknown) => {
          this.warn(`${SOURCE} is left out: ${String(reason)}`)
        })
        return html.replace(TAG, () => (code ? `<script>${code}</script>` : ''))
      },
    },
  }
}
