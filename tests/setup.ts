import { chromium } from 'playwright-core'
import type { TestProject } from 'vitest/node'
import { buildApp } from '../scripts/build-app.js'
import { findChromium } from '../scripts/chromium.js'

declare module 'vitest' {
  interface ProvidedContext {
    /** Folder of the built app, and the address of the running Chromium. */
    app: string
    chromium: string
  }
}

const app = 'node_modules/.cache/shop-test'

/** Once for all screen tests: the app is built as for a release, and one Chromium started. */
export default async function setup({ provide }: TestProject) {
  const [browser] = await Promise.all([
    chromium.launchServer({ executablePath: findChromium() }),
    buildApp(app, ['index.html', 'workshop/index.html']),
  ])
  provide('app', app)
  provide('chromium', browser.wsEndpoint())
  return () => browser.close()
}
