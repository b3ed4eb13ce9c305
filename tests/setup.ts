import type { TestProject } from 'vitest/node'
import { buildApp } from '../scripts/build-app.js'

declare module 'vitest' {
  interface ProvidedContext {
    /** Folder of the built app. */
    app: string
  }
}

const app = 'node_modules/.cache/shop-test'

/** Once for all screen tests: the app is built as for a release. */
export default async function setup({ provide }: TestProject) {
  await buildApp(app, ['index.html', 'workshop/index.html'])
  provide('app', app)
}
