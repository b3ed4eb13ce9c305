import { resolve } from 'node:path'
import { runnerImport, type Plugin, type ResolvedConfig } from 'vite'
import type { StoreEnv } from '../demo/routes.ts'
import type { createDemoStore, DemoStore } from '../demo/store.ts'

const folder = resolve('demo')

/** Puts the demo store behind the app, on the same port, while it is developed or previewed. */
export function demoStore(): Plugin {
  let store: DemoStore

  /** Made anew, and seeded afresh, whenever one of its files changes. */
  async function open({ env }: ResolvedConfig) {
    const { module } = await runnerImport<{ createDemoStore: typeof createDemoStore }>(`${folder}/store.ts`)
    const { DEMO_DELAY, DEMO_BAD_LINE } = process.env
    store = module.createDemoStore({
      env: env as StoreEnv,
      delay: Number(DEMO_DELAY),
      badLineSeed: DEMO_BAD_LINE,
    })
  }

  return {
    name: 'demo-store',

    /** Only a build has settings of its own. Tests take them from the process, whatever mode they run in. */
    config(_config, { command }) {
      if (command === 'serve') process.loadEnvFile('.env.demo')
    },

    async configureServer({ config, middlewares, watcher }) {
      await open(config)
      watcher.on('all', (_event, file) => file.startsWith(folder) && void open(config))
      middlewares.use((request, response, next) => void store.handle(request, response, next))
    },

    async configurePreviewServer({ config, middlewares }) {
      await open(config)
      middlewares.use((request, response, next) => void store.handle(request, response, next))
    },
  }
}
