import { existsSync } from 'node:fs'
import { setTimeout } from 'node:timers/promises'
import { inject } from 'vitest'
import { serveShop } from '@demo/serve'

/** Serves the app with a demo store of its own, as soon as it is built. */
export async function serveApp() {
  const app = inject('app')
  while (!existsSync(app)) await setTimeout(100)
  return serveShop(app, import.meta.env, { keepsFiles: true })
}
