import { existsSync } from 'node:fs'
import { inject, vi } from 'vitest'
import { serveShop } from '@demo/serve'

/** In ms, for the first hook of a file: building takes long on a small machine. */
export const BUILD_TIME = 300_000

/** Serves the app with a demo store of its own, as soon as it is built. */
export async function serveApp() {
  const app = inject('app')
  await vi.waitUntil(() => existsSync(app), { timeout: BUILD_TIME, interval: 100 })
  return serveShop(app, import.meta.env, { keepsFiles: true })
}
