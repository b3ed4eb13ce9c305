import { resolve } from 'node:path'
import { loadEnv, runnerImport, type Plugin } from 'vite'
import type { StoreEnv } from '../demo/routes.ts'
import type { createDemoStore, DemoStore } from '../demo/store.ts'

const folder = resolve('demo')

/** Puts the demo store behind the app, on the same port, while it is developed or previewed. */
export function demoStore(): Plugin {
  let store: DemoStore

  /** Made anew, and seeded afresh, whenever one of its files changes. */
  async function open({ mode }: { mode: string }) {
    const { module } = await runnerImport<{ createDemoStore: typeof createDemoStore }>(`${folder}/store.ts`)
    const env = loadEnv(mode, process.cwd()) as unknown as StoreEnv
    const { DEMO_DELAY, DEMO_BAD_LINE } = process.env
    store = module.createDemoStore({ env, delay: Number(DEMO_DELAY), badLineSeed: DEMO_BAD_LINE })
  }

  return {
    name: 'demo-store',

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
