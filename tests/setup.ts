import { spawnSync } from 'node:child_process'
import { renameSync, rmSync } from 'node:fs'
import type { TestProject } from 'vitest/node'
import { buildApp } from '../scripts/build-app.js'

declare module 'vitest' {
  interface ProvidedContext {
    /** Folder of the built app, which is there once the app is ready. */
    app: string
  }
}

const app = 'node_modules/.cache/shop-test'
const unfinished = `${app}-unfinished`

/** Once for all screen tests: the app is built as for a release, while the first tests run that need no browser. */
export default function setup({ provide }: TestProject) {
  // Linux can keep threads from interrupting each other as they wake. That saves the browsers a tenth of their work.
  spawnSync('chrt', ['--all-tasks', '--batch', '--pid', '0', String(process.pid)])
  rmSync(app, { recursive: true, force: true })
  buildApp(unfinished, ['index.html', 'workshop/index.html']).then(
    () => renameSync(unfinished, app),
    (error) => {
      console.error(error)
      process.exit(1)
    },
  )
  provide('app', app)
}
